import { Component, input } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { TranslatePipe } from '@ngx-translate/core';
import { ButtonArrows } from './button-arrows';

/** One button of a dialog. */
export interface DialogAction {
  icon: string;
  /** Translated on display. */
  label: string;
  run: () => void;
  disabled?: () => boolean;
}

/** The two buttons of most dialogs. */
export const okAndCancel = (ok: () => void, cancel: () => void): DialogAction[] => [
  { icon: 'check', label: 'OK', run: ok },
  { icon: 'close', label: 'Cancel', run: cancel },
];

export const submitAndCancel = (submit: () => void, cancel: () => void): DialogAction[] => [
  { icon: 'check', label: 'Submit', run: submit },
  { icon: 'cancel', label: 'Cancel', run: cancel },
];

/**
 * The frame of every dialog: head, content and, below a rule, the buttons from right to left. The first
 * action is the main one. Anything marked `dialogControl` joins the buttons at the left end, anything
 * marked `dialogTools` the title. With the class `wide` it has the width of a page.
 */
@Component({
  selector: 'dialog-frame',
  imports: [ButtonArrows, MatIcon, TranslatePipe],
  templateUrl: './dialog-frame.html',
  styleUrl: './dialog-frame.scss',
})
export class DialogFrame {
  readonly title = input.required<string>();
  readonly actions = input.required<readonly DialogAction[]>();
}
