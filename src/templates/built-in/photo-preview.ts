import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { ImageAddressPipe } from '@dialogs/photos/image-address';
import { StoredComponent } from '../store/stored-template';

/** One photo, as large as its place allows. */
@Component({
  selector: 'photo-preview',
  imports: [ImageAddressPipe, TranslatePipe],
  template: `<img [src]="context().src | imageAddress" [alt]="'Preview' | translate" />`,
  styles: 'img { display: block; width: 100%; max-height: calc(100vh - 160px); object-fit: contain; }',
})
export class PhotoPreview extends StoredComponent {}
