import { DestroyRef, ElementRef, inject } from '@angular/core';
import { MAT_BOTTOM_SHEET_DATA, MatBottomSheetRef } from '@angular/material/bottom-sheet';
import { Cursor } from '@core/input/cursor';
import { startOf } from '@core/input/cursor-target';
import { InputGate } from '@core/input/input-gate';
import { bodyKeysOf } from '@core/pages/body-keys';

/** What a sheet gives back; nothing when it was closed by a tap beside it. */
export enum FormAction {
  SUBMIT = 'SUBMIT',
  RESET = 'RESET',
  CANCEL = 'CANCEL',
}

/** A sheet from the foot of the screen. Its template finds the fields of the data record on it. */
export abstract class Sheet {
  readonly #sheet = inject(MatBottomSheetRef);

  constructor() {
    bodyKeysOf(this, [])(inject(MAT_BOTTOM_SHEET_DATA, { optional: true }) ?? {});
    // The next key belongs to the sheet, also while it still slides in.
    const element: HTMLElement = inject(ElementRef).nativeElement;
    inject(Cursor).moveTo(() => startOf(element));
    const gate = inject(InputGate);
    gate.noteNewScreen();
    inject(DestroyRef).onDestroy(() => gate.noteNewScreen());
  }

  onCancel(event?: Event): void {
    this.leave(FormAction.CANCEL, event);
  }

  protected leave(result: unknown, event?: Event): void {
    event?.preventDefault();
    this.#sheet.dismiss(result);
  }
}
