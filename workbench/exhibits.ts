import type { Type } from '@angular/core';

/** What a browser test can mount by name: a widget itself, or a small component around one. */
export const exhibits: Record<string, () => Promise<Type<unknown>>> = {
  SoundBox: async () => (await import('./sound-box')).SoundBox,
  SafeHtml: async () => (await import('@dialogs/safe-html-container')).SafeHtmlContainer,
};
