import type { DialogComponents } from '@core/dialogs/dialog-components';

/** Where each dialog lives. None of them is part of the start. */
export const dialogComponents: DialogComponents = {
  BasicConfirmDialog: async () => (await import('./basic-confirm-dialog')).BasicConfirmDialog,
  BasicConfirmModalDialog: async () => (await import('./basic-confirm-modal-dialog')).BasicConfirmModalDialog,
  LoadingOverlay: async () => (await import('./loading-overlay')).LoadingOverlay,
  ProgressSpinner: async () => (await import('./progress-spinner')).ProgressSpinner,
  SelectionConfirmDialog: async () => (await import('./selection-confirm-dialog')).SelectionConfirmDialog,
  TemplateBottomSheet: async () => (await import('./template-bottom-sheet')).TemplateBottomSheet,
  Toast: async () => (await import('./toast')).Toast,
};
