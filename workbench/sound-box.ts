import { Component, inject } from '@angular/core';
import { SoundService } from '@platform/sound-service';

/** Nothing to look at: it hands a test the sound service. */
@Component({ selector: 'sound-box', template: '' })
export class SoundBox {
  readonly sound = inject(SoundService);
}
