import { Injectable } from '@angular/core';

/** Reserved for the designer: it has no operations. */
@Injectable({ providedIn: 'root' })
export class AppDesignService {}
