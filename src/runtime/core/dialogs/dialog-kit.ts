import { Overlay } from '@angular/cdk/overlay';
import type { Injector } from '@angular/core';
import { MatBottomSheet } from '@angular/material/bottom-sheet';
import { MatDialog } from '@angular/material/dialog';
import { MatSnackBar } from '@angular/material/snack-bar';

/** The services behind dialogs, toasts and sheets. Import this file on first use only: the start does without. */
export const dialogKit = (injector: Injector) => ({
  dialog: injector.get(MatDialog),
  snackBar: injector.get(MatSnackBar),
  bottomSheet: injector.get(MatBottomSheet),
  overlay: injector.get(Overlay),
});

export type DialogKit = ReturnType<typeof dialogKit>;
