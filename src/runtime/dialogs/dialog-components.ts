import type { DialogComponents } from '@core/dialogs/dialog-components';

/** Where each dialog lives. None of them is part of the start. */
export const dialogComponents: DialogComponents = {
  BasicConfirmDialog: async () => (await import('./basic-confirm-dialog')).BasicConfirmDialog,
  BasicConfirmModalDialog: async () =>
    (await import('./hosts/basic-confirm-modal-dialog')).BasicConfirmModalDialog,
  FilterPopover: async () => (await import('./filter-popover')).FilterPopover,
  LoadingOverlay: async () => (await import('./loading-overlay')).LoadingOverlay,
  ProgressSpinner: async () => (await import('./progress-spinner')).ProgressSpinner,
  SelectionConfirmDialog: async () => (await import('./selection-confirm-dialog')).SelectionConfirmDialog,
  TemplateBottomSheet: async () => (await import('./template-bottom-sheet')).TemplateBottomSheet,
  Toast: async () => (await import('./toast')).Toast,
  'Widget.pub.component:GalleryComponent': async () => (await import('./photos/gallery')).GalleryComponent,

  CodeEditorDialog: async () => (await import('./code/code-editor-dialog')).CodeEditorDialog,
  DynamicFormComponentDialog: async () =>
    (await import('./dynamic/dynamic-form-component-dialog')).DynamicFormComponentDialog,
  DynamicListComponentDialog: async () =>
    (await import('./dynamic/dynamic-list-component-dialog')).DynamicListComponentDialog,
  PageletComponentDialog: async () =>
    (await import('./hosts/pagelet-component-dialog')).PageletComponentDialog,
  QuickFindComponentDialog: async () =>
    (await import('./hosts/quickfind-component-dialog')).QuickFindComponentDialog,
  QuickFindQueryDialog: async () => (await import('./selection/quickfind-query-dialog')).QuickFindQueryDialog,
  SelectionInputOverlay: async () =>
    (await import('./selection/selection-input-overlay')).SelectionInputOverlay,
  SelectionSearchInputOverlay: async () =>
    (await import('./selection/selection-search-input-overlay')).SelectionSearchInputOverlay,
  'Widget.pub.component:CameraComponent': async () => (await import('./photos/camera')).CameraComponent,
};
