import { escape } from 'es-toolkit/string';
import { readExpression } from './expression-reader';

/** A text with its gaps filled from a record. */
export type TextTemplate = (data: object) => string;

const asText = (value: unknown) => (value === undefined || value === null ? '' : String(value));

/**
 * Compiles a template once for many uses. `<%- path %>` inserts a value as it stands, `<%= path %>` safe for
 * HTML; an absent value inserts nothing. Statements (`<% if … %>`) are refused, since no text runs as code.
 */
export function compileTextTemplate(text: string): TextTemplate {
  // Splitting by two groups gives plain text, kind of insertion and expression in turn.
  const parts = text.split(/<%([-=])([\s\S]*?)%>/);
  const pieces = parts.flatMap((part, i): (string | TextTemplate)[] => {
    if (i % 3 === 1) return [];
    if (i % 3 === 2) {
      const value = readExpression(part);
      return [parts[i - 1] === '=' ? data => escape(asText(value(data))) : data => asText(value(data))];
    }
    if (part.includes('<%')) throw new Error(`Unreadable template: ${part.slice(part.indexOf('<%'))}`);
    return [part];
  });
  return data => pieces.map(piece => (typeof piece === 'string' ? piece : piece(data))).join('');
}
