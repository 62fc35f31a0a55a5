import { Component, DestroyRef, ElementRef, Input, inject, output, type OnInit } from '@angular/core';
import { Dialogs } from '@core/dialogs/dialogs';
import { loadLate } from '@core/http/load-late';
import { Cursor } from '@core/input/cursor';
import type { CodeView } from './code-view';

const loadView = () => import('./code-view');

/** Shows a text as code and lets the operator edit it. The editor behind it loads when one is first drawn. */
@Component({
  selector: 'code-editor',
  template: '',
  styles: ':host { display: block; height: 420px; min-height: 0; }',
})
export class CodeEditor implements OnInit {
  /** "json" or "javascript"; any other language is shown as plain text. */
  @Input() mode?: string;
  /** "tomorrow" is light; "monokai" and any other dark. */
  @Input() theme?: string;
  @Input() readonly = false;
  /** Takes the cursor as soon as it is there. */
  @Input() autoFocus = false;
  readonly textChange = output<string>();
  private readonly element: HTMLElement = inject(ElementRef).nativeElement;
  private readonly destroyRef = inject(DestroyRef);
  private readonly dialogs = inject(Dialogs);
  private readonly cursor = inject(Cursor);
  private shown = '';
  private view?: CodeView;

  get text(): string {
    return this.shown;
  }

  @Input() set text(text: string | null | undefined) {
    if ((text ?? '') === this.shown) return;
    this.shown = text ?? '';
    this.view?.show(this.shown);
  }

  ngOnInit(): void {
    this.draw().catch(failure => this.dialogs.showError(failure));
  }

  private async draw(): Promise<void> {
    const { CodeView } = await loadLate(loadView);
    if (this.destroyRef.destroyed) return;
    const view = (this.view = new CodeView(this.element, this, text => this.take(text)));
    this.destroyRef.onDestroy(() => view.destroy());
    if (this.autoFocus) this.cursor.moveTo(() => view.element);
  }

  private take(text: string): void {
    if (text !== this.shown) this.textChange.emit((this.shown = text));
  }
}
