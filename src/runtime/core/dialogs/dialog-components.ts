import { InjectionToken, type Type } from '@angular/core';

/** No work on the floor waits for these: they load on use, all others before the sign-in. */
export const rareDialogs = [
  'CodeEditorDialog',
  'DynamicFormComponentDialog',
  'DynamicListComponentDialog',
  'PageletComponentDialog',
  'QuickFindComponentDialog',
  'QuickFindQueryDialog',
  'SelectionInputOverlay',
  'SelectionSearchInputOverlay',
  'Widget.pub.component:CameraComponent',
] as const;

export type RareDialog = (typeof rareDialogs)[number];

/** The dialogs, overlays and sheets that core opens by name. */
export type DialogName =
  | RareDialog
  | 'BasicConfirmDialog'
  | 'BasicConfirmModalDialog'
  | 'FilterPopover'
  | 'LoadingOverlay'
  | 'ProgressSpinner'
  | 'SelectionConfirmDialog'
  | 'TemplateBottomSheet'
  | 'Toast'
  | 'Widget.pub.component:GalleryComponent';

/** Loads each component on first use. */
export type DialogComponents = Readonly<Record<DialogName, () => Promise<Type<unknown>>>>;

/** Provided by the room of the dialogs, which lies above this one. */
export const DIALOG_COMPONENTS = new InjectionToken<DialogComponents>('app.dialogComponents');
