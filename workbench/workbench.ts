/*
 * Gives browser tests a handle on the running app, through `window.workbench`. Once settings and
 * the remaining services are loaded, a test can call services by node path, register its own, and
 * mount one exhibit at a time on the stage. What an exhibit emits is gathered in `emitted` until
 * the next unmount. Calls, mounting and clearing run through `inZone`, so that change detection
 * follows them.
 */
import {
  Component,
  Injector,
  NgZone,
  ViewContainerRef,
  inject,
  outputBinding,
  reflectComponentType,
  viewChild,
  type OnInit,
} from '@angular/core';
import { firstValueFrom, map, of } from 'rxjs';
import { CommonService } from '@core/common/common-service';
import { AppMessageReceiver } from '@core/events/message-receiver';
import { FlowService } from '@core/flow/flow-service';
import { FlowMessage } from '@core/records/flow-message';
import { ServiceRegistry, registerService } from '@core/registry/service-registry';
import { AppConfig } from '@core/state/app-config';
import { AppState } from '@core/state/app-state';
import { RestOfTerminal } from '@shell/start/rest-of-terminal';
import { SettingsLoad } from '@shell/start/settings-load';
import { exhibits } from './exhibits';
import type { WorkbenchHandle } from './handle';

/** An empty page inside the real terminal, on which browser tests try what no shipped page calls. */
@Component({
  selector: 'workbench-page',
  template: '<ng-container #stage />',
  styles: ':host { display: grid; grid-template: minmax(0, 1fr) / minmax(0, 1fr); height: 100%; }',
})
export class Workbench implements WorkbenchHandle, OnInit {
  readonly common = inject(CommonService);
  readonly receiver = inject(AppMessageReceiver);
  readonly config = inject(AppConfig);
  readonly state = inject(AppState);
  readonly emitted: WorkbenchHandle['emitted'] = [];
  readonly of = of;
  readonly map = map;
  private readonly injector = inject(Injector);
  private readonly zone = inject(NgZone);
  private readonly flows = inject(FlowService);
  private readonly stage = viewChild.required('stage', { read: ViewContainerRef });

  async ngOnInit(): Promise<void> {
    // The three loads run side by side. If one fails, the handle below is never set.
    await Promise.all([
      this.injector.get(SettingsLoad).run(),
      this.injector.get(RestOfTerminal).load(),
      firstValueFrom(this.common.loadPageletSettings()),
    ]);
    // Set last, so its presence tells a test that it may begin.
    window.workbench = this;
  }

  call<T>(nodePath: string, body: object = {}): Promise<T> {
    return this.inZone(() =>
      this.flows.doInvocation<T>(nodePath, new FlowMessage(), body, { runInBackground: true }),
    );
  }

  service<T>(nodePath: string): T {
    return this.injector.get(ServiceRegistry.get(nodePath)!);
  }

  addService(nodePath: string, service: object): void {
    registerService(nodePath, () => service);
  }

  async mount<T>(name: string, inputs: Record<string, unknown> = {}): Promise<T> {
    // Loaded before the old exhibit goes: an unknown name or a failed import rejects and leaves
    // the stage as it was.
    const type = await exhibits[name]();
    this.unmount();
    return this.inZone(() => {
      // Outputs are bound at creation, under their public names, so whatever is emitted during the
      // first rendering is recorded too.
      const bindings = reflectComponentType(type)!.outputs.map(({ templateName: output }) =>
        outputBinding(output, value => this.emitted.push({ output, value })),
      );
      const exhibit = this.stage().createComponent(type, { bindings });
      // Inputs must be set before the first change detection, or a required one would throw when
      // read.
      for (const [input, value] of Object.entries(inputs)) exhibit.setInput(input, value);
      // Renders at once, so the instance returned already has its view.
      exhibit.changeDetectorRef.detectChanges();
      return exhibit.instance as T;
    });
  }

  unmount(): void {
    this.inZone(() => this.stage().clear());
    // Emptied in place, since `emitted` is one array for good and a test may hold on to it. Doing
    // so after the clearing also drops what an exhibit emits while it is destroyed.
    this.emitted.length = 0;
  }

  /**
   * An arrow function keeps `this`, so a test can take it off the handle and call it alone.
   */
  readonly inZone = <T>(work: () => T): T => this.zone.run(work);
}
