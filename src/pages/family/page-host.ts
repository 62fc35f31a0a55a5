import { inject } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { Dialogs } from '@core/dialogs/dialogs';

/** Whoever shows a page: the step of a flow, or a dialog over another page. */
export interface PageHost {
  /** What the host calls the page, beside the page's own title. */
  title?: string;
  /** Takes the page's result. */
  report(result: unknown): void;
  /** Lets the operator leave without a result. */
  back(): void;
}

/** The dialog in which the page under construction stands, if it stands in one; its data is the page's body. */
export function injectDialogHost(): (PageHost & { body: object }) | undefined {
  const dialog = inject(MatDialogRef, { optional: true });
  if (!dialog) return undefined;
  const dialogs = inject(Dialogs);
  const body = inject<{ title?: string }>(MAT_DIALOG_DATA);
  return {
    body,
    title: body.title,
    report: result => {
      dialogs.dismissToast();
      dialog.close(result);
    },
    // A question that the page has asked goes with it.
    back: () => dialogs.letGo(),
  };
}
