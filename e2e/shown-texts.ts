import { readFileSync, readdirSync } from 'node:fs';
import { TimeoutError } from 'rxjs';
import ts from 'typescript';

export interface Shown {
  text: string;
  isFailure?: boolean;
  file?: string;
}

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

/** It tells the operator why something does not work, and is no caption. */
const isFailure = (node: ts.Node): boolean =>
  ts.isThrowStatement(node) ||
  (ts.isPropertyAssignment(node) && /^errors?$/.test(node.name.getText())) ||
  (ts.isCallExpression(node) && /\b(stop|showError)$/.test(node.expression.getText()));

function inSource(file: string, source: string): Shown[] {
  const texts: Shown[] = [];
  const visit = (node: ts.Node): void => {
    if (ts.isTemplateLiteral(node) && node.getText().includes('</'))
      texts.push(...quotedIn(node.getText()).map(text => ({ text })));
    else if (ts.isStringLiteral(node) && !isCode(node) && isWording(node.text))
      texts.push({ text: node.text, isFailure: !!ts.findAncestor(node, isFailure) });
    else node.forEachChild(visit);
  };
  visit(ts.createSourceFile(file, source, ts.ScriptTarget.Latest, true));
  return texts;
}

function inFile(file: string): Shown[] {
  const source = readFileSync(file, 'utf8');
  if (file.endsWith('.ts')) return inSource(file, source);
  const captions = file.endsWith('.html')
    ? quotedIn(source)
    : [...source.matchAll(/"(?:displayName|title|desc)": "(.+?)"/g)]
        .map(([, text]) => text)
        .filter(isWording);
  return captions.map(text => ({ text }));
}

/** Failures that reach the operator in a library's own words. */
const fromLibraries: Shown[] = [{ text: new TimeoutError().message, isFailure: true, file: 'rxjs' }];

/** Every text that the terminal may show, with the file in which it stands. */
export function shownTexts(): Shown[] {
  const files = readdirSync('src', { recursive: true, encoding: 'utf8' })
    .filter(file => /(?<!\.spec)\.ts$|\.html$|(menu|pageletSettings)\.json$/.test(file))
    // A deployment's name is the same in every language.
    .filter(file => !/^(testing|index\.html)|deployment\.ts$/.test(file));
  const own = files.flatMap(file => inFile(`src/${file}`).map(shown => ({ ...shown, file })));
  return [...own, ...fromLibraries];
}
