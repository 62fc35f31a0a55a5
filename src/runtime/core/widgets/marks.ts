import { Directive, input } from '@angular/core';

/**
 * What a page draws, and the terminal has to know again there. Whoever draws it without the mark's import is told by the
 * compiler.
 */

/** A button that stays usable while the terminal works, since no request has a time-out. */
@Directive({ selector: '[leadsAway]', host: { '[attr.leads-away]': 'leadsAway()' } })
export class LeadsAway {
  readonly leadsAway = input.required<'back' | 'home' | 'exit'>();
}

/** A code that is only read. Whoever scans it has not counted anything. */
@Directive({ selector: '[shownCode]', host: { '[attr.shown-code]': 'shownCode()' } })
export class ShownCode {
  readonly shownCode = input.required<string | undefined>();
}
