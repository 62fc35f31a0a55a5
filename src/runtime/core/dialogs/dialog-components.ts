import { InjectionToken, type Type } from '@angular/core';

/** The dialogs, overlays and sheets that core opens by name. */
export type DialogName =
  | 'BasicConfirmDialog'
  | 'BasicConfirmModalDialog'
  | 'LoadingOverlay'
  | 'ProgressSpinner'
  | 'SelectionConfirmDialog'
  | 'TemplateBottomSheet'
  | 'Toast';

/** Loads each component on first use. */
export type DialogComponents = Readonly<Record<DialogName, () => Promise<Type<unknown>>>>;

/** Provided by the room of the dialogs, which lies above this one. */
export const DIALOG_COMPONENTS = new InjectionToken<DialogComponents>('app.dialogComponents');
