import { FormsModule } from '@angular/forms';
import { MatButton, MatIconButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatIcon } from '@angular/material/icon';
import { TranslatePipe } from '@ngx-translate/core';
import { DebounceDirective } from '@core/widgets/debounce';
import { EntryField } from '@pagelets/entry/entry-field';
import { FieldGrid } from '@pagelets/entry/field-grid';

/** What the template of the capture needs, for goods that arrive and for goods that leave. */
export const CAPTURE_IMPORTS = [
  DebounceDirective,
  EntryField,
  FieldGrid,
  FormsModule,
  MatButton,
  MatCheckbox,
  MatIcon,
  MatIconButton,
  TranslatePipe,
];
