import { Injectable, inject } from '@angular/core';
import { AppState } from '../state/app-state';
import { PACKAGE_VARIABLES } from '../state/package-variables';
import { readExpression } from './expression-reader';

export type TemplateFn = (context: object) => string;

const unknownName = (name: string) => {
  throw new Error(`${name} is not defined`);
};

/** Texts with placeholders such as `${context.$loginUser.loginName}`. */
@Injectable({ providedIn: 'root' })
export class Expressions {
  readonly templateFnCache = new Map<string, TemplateFn>();

  /** The fixed names of this build and, as `context`, the live application context. */
  readonly evaluationContext = { ...inject(PACKAGE_VARIABLES), context: inject(AppState).context };

  compileTemplateFn(text: string): TemplateFn {
    const known = this.templateFnCache.get(text);
    if (known) return known;
    // Splitting by one group gives plain text and expression in turn.
    const pieces = text
      .split(/\$\{([^}]*)\}/)
      .map((piece, i) => (i % 2 ? readExpression(piece, unknownName) : () => piece));
    const compiled: TemplateFn = context => pieces.map(piece => piece(context) ?? '').join('');
    this.templateFnCache.set(text, compiled);
    return compiled;
  }

  /** Fails when a placeholder names something that the context lacks; what is absent gives no text. */
  interpolate(text: string | null | undefined, context: object = this.evaluationContext): string {
    return this.compileTemplateFn(text ?? '')(context);
  }
}
