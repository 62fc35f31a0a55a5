import { FormsModule } from '@angular/forms';
import { MatButton, MatIconButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatIcon } from '@angular/material/icon';
import { MatInput } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { DebounceDirective } from '@core/widgets/debounce';
import { FieldGrid } from '@pagelets/entry/field-grid';

/** What the template of the capture needs, for goods that arrive and for goods that leave. */
export const CAPTURE_IMPORTS = [
  DebounceDirective,
  FieldGrid,
  FormsModule,
  MatButton,
  MatCheckbox,
  MatFormFieldModule,
  MatIcon,
  MatIconButton,
  MatInput,
  TranslatePipe,
];
