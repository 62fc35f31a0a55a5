import { Pipe, type PipeTransform } from '@angular/core';

/** The address of a photo as an image takes it: unchanged, and empty for an empty slot. */
@Pipe({ name: 'imageAddress' })
export class ImageAddressPipe implements PipeTransform {
  transform(src: string | null | undefined): string {
    return src ?? '';
  }
}
