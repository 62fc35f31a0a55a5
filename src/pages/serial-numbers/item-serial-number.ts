import { Component } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatButton, MatIconButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatIcon } from '@angular/material/icon';
import { MatInput } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { DebounceDirective } from '@core/widgets/debounce';
import { FieldGrid } from '@pagelets/entry/field-grid';
import { SerialNumberCapture } from './serial-number-capture';

/** The serial numbers of goods that arrive: the server names those that it refuses. */
@Component({
  selector: 'item-serial-number',
  imports: [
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
  ],
  templateUrl: './serial-number-capture.html',
  styleUrl: './serial-number-capture.scss',
})
export class ItemSerialNumberComponent extends SerialNumberCapture {
  protected readonly checkNodePath = 'VelkorNextBase.KVR.service:checkSerialNumberWhenRec';

  protected refused(_numbers: string[], reply: string[] | null | undefined): string[] {
    return reply ?? [];
  }

  protected takes(reply: string[] | null | undefined): boolean {
    return !reply?.length;
  }
}
