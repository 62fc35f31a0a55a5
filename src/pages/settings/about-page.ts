/*
 * Shows which build is installed and lets the operator fetch a newer one. A press passes through a
 * throttle to doCheckUpdate, which either shows the progress of an install already under way or
 * starts a new upgrade. An upgrade asks for the newer package, then asks the operator, then starts
 * the install under a fresh correlation id. That id is kept in Installation, a root service, so a
 * press after leaving and coming back still finds the running install.
 */
import { Component, DestroyRef, ElementRef, inject, viewChild } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { TranslatePipe } from '@ngx-translate/core';
import { Throttles } from '@core/common/throttles';
import { Dialogs } from '@core/dialogs/dialogs';
import type { AppPackageMetadata } from '@core/files/app-files';
import { FlowService } from '@core/flow/flow-service';
import { Cursor } from '@core/input/cursor';
import type { InvocationOptions } from '@core/pages/helper-base';
import { RuntimeMixin } from '@core/pages/runtime-mixin';
import { PageInfo } from '@core/registry/markers';
import { AppConfig } from '@core/state/app-config';
import { GeneratedPage, PageFrame, type PageView } from '../family';
import { INSTALL_PROGRESS, Installation } from './installation';

/** Names the build, and has the phone shell install a newer one. */
@PageInfo('Runtime', 'pub.page:AboutPage')
@RuntimeMixin
@Component({
  selector: 'about-page',
  imports: [MatButton, MatIcon, PageFrame, TranslatePipe],
  templateUrl: './about-page.html',
  styleUrl: './about-page.scss',
})
export class AboutPage extends GeneratedPage {
  readonly view: PageView = { title: 'About', accessor: '', content: { projected: true } };
  protected readonly appConfig = inject(AppConfig);
  private readonly flowService = inject(FlowService);
  private readonly dialogs = inject(Dialogs);
  private readonly installation = inject(Installation);
  private readonly checks = inject(Throttles).createThrottle(this.doCheckUpdate, this);
  private readonly updateButton = viewChild('updateButton', { read: ElementRef });

  constructor() {
    super();
    // The subscription is held by the throttle and not by the template, so it has to be ended by
    // hand together with the page.
    inject(DestroyRef).onDestroy(() => this.checks.subscription.unsubscribe());
    inject(Cursor).moveTo(() => this.updateButton()?.nativeElement);
  }

  checkUpdate(event: Event): void {
    event.stopPropagation();
    this.checks.subject.next();
  }

  async doCheckUpdate(): Promise<void> {
    // This is undefined when nothing is being installed, so the press starts an upgrade; during an
    // install it is the correlation id, and the spinner joins that same install.
    const { running } = this.installation;
    // A failure has been told by then.
    if (running) await this.dialogs.showProgressSpinner(running, INSTALL_PROGRESS).catch(() => undefined);
    else await this.upgrade().catch(failure => void this.showError(failure));
  }

  private async upgrade(): Promise<void> {
    const appMetaData = await this.call<AppPackageMetadata | null>('util.service:checkUpdate');
    // Besides the case without a newer package, the page may have been left during the check, and
    // the question would then appear over another page.
    if (!appMetaData || this.isGone) return;
    const isWanted = await this.call<boolean>('art.service:showBasicConfirm', {
      title: 'Whether to confirm',
      text: 'Do you want to upgrade to latest version {{version}}?',
      data: { OKText: 'Yes', CancelText: 'No' },
      interpolateParams: { version: appMetaData.version },
    });
    if (!isWanted) return;
    const correlationId = await this.call<string>('util.service:uuid');
    // The call goes in as a function because follow first subscribes to the progress of this id
    // and then starts the install, so no early report is missed.
    await this.installation.follow(correlationId, () =>
      this.call(
        'crossplatform.network.service:installApp',
        { correlationId, appMetaData },
        { progressOptions: INSTALL_PROGRESS },
      ),
    );
  }

  private call<T>(method: string, body: object = {}, options?: InvocationOptions): Promise<T> {
    return this.flowService.doInvocation<T>(`Runtime.pub.${method}`, this.message, body, options);
  }
}
