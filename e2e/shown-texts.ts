import { readFileSync, readdirSync } from 'node:fs';
import { TimeoutError } from 'rxjs';
import ts from 'typescript';

/** Reads as words for a person: "Receipt Id", "No matching record found"; not "ReceiptIdForm" or "Exit_App". */
const isWording = (text: string): boolean => /^([A-Z][a-z]+\.?$|([A-Z][a-z]*|LPN)[ :,].*[a-z]{2})/.test(text);

const quotedIn = (template: string): string[] =>
  [...template.matchAll(/'([^'\n]+)'/g)].map(([, text]) => text).filter(isWording);

/** What is compared, imported or named in a type never reaches the screen. */
const isCode = ({ parent }: ts.Node): boolean =>
  ts.isLiteralTypeNode(parent) ||
  ts.isImportDeclaration(parent) ||
  ts.isCaseClause(parent) ||
  ts.isEnumMember(parent) ||
  (ts.isBinaryExpression(parent) && /^[=!]==$/.test(parent.operatorToken.getText())) ||
  (ts.isCallExpression(parent) && /logger\??\.\w+$/i.test(parent.expression.getText()));

function inSource(file: string, source: string): string[] {
  const texts: string[] = [];
  const visit = (node: ts.Node): void => {
    if (ts.isTemplateLiteral(node) && node.getText().includes('</')) texts.push(...quotedIn(node.getText()));
    else if (ts.isStringLiteral(node) && !isCode(node) && isWording(node.text)) texts.push(node.text);
    else node.forEachChild(visit);
  };
  visit(ts.createSourceFile(file, source, ts.ScriptTarget.Latest, true));
  return texts;
}

function inFile(file: string): string[] {
  const source = readFileSync(file, 'utf8');
  if (file.endsWith('.ts')) return inSource(file, source);
  if (file.endsWith('.html')) return quotedIn(source);
  return [...source.matchAll(/"(?:displayName|title|desc)": "(.+?)"/g)]
    .map(([, text]) => text)
    .filter(isWording);
}

/** Failures that reach the operator in a library's own words. */
const fromLibraries: [text: string, origin: string][] = [[new TimeoutError().message, 'rxjs']];

/** Every text that the terminal may show, with a file in which it stands. */
export function shownTexts(): Map<string, string> {
  const files = readdirSync('src', { recursive: true, encoding: 'utf8' })
    .filter(file => /(?<!\.spec)\.ts$|\.html$|(menu|pageletSettings)\.json$/.test(file))
    // A deployment's name is the same in every language.
    .filter(file => !/^(testing|index\.html)|deployment\.ts$/.test(file));
  const own = files.flatMap(file => inFile(`src/${file}`).map((text): [string, string] => [text, file]));
  return new Map([...own, ...fromLibraries]);
}
