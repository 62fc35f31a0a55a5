/*
 * Sets up ESLint and adds two rules of this project's own: imports between the folders of `src`
 * run one way, and the cursor is moved from one place in the code. Both are written as small
 * tables that are mapped to config objects and spread in at the end of the exported list. Order
 * counts there, because where two objects set the same rule for a file, the later one replaces the
 * options of the earlier.
 */
import js from '@eslint/js';
import angular from 'angular-eslint';
import ts from 'typescript-eslint';

/** The rooms of the house from the ground up: a room may import only from those named before it. */
const rooms = [
  ['@core', 'src/runtime/core'],
  ['@platform', 'src/runtime/platform'],
  ['@pagelets', 'src/runtime/pagelets'],
  ['@dialogs', 'src/runtime/dialogs'],
  ['@projects', 'src/projects'],
  ['@templates', 'src/templates'],
  ['@pages', 'src/pages'],
  ['@shell', 'src/shell'],
];

const importsRunOneWay = rooms.map(([, folder], floor) => ({
  files: [`${folder}/**/*.ts`],
  ignores: ['**/*.spec.ts'],
  rules: {
    'no-restricted-imports': [
      'error',
      {
        patterns: [
          ...(floor < rooms.length - 1
            ? [
                {
                  group: rooms.slice(floor + 1).map(([alias]) => `${alias}/**`),
                  message: 'Imports run downwards only.',
                },
              ]
            : []),
          {
            regex: '^(\\.\\./)+(runtime|projects|templates|shell|demo)/',
            message: 'Use the alias of the room.',
          },
        ],
      },
    ],
  },
}));

const ASK_THE_CURSOR = 'The cursor has one owner: ask `Cursor` in @core/input/cursor.';

/**
 * Stands as an ancestor in a selector, so a call is found at any depth inside the timer's
 * callback. `moveTo`, `selectText` and `open` are thereby refused only when a timer delays them.
 */
const TIMER = 'CallExpression[callee.name=/^(later|setTimeout|requestAnimationFrame)$/]';

/** Without arguments, `select()` is that of a field and not that of a selection model. */
const MOVES_IN_CODE = [
  "CallExpression[callee.property.name='focus']:not([callee.object.type='ThisExpression'])",
  "CallExpression[callee.property.name='select'][arguments.length=0]:not([callee.object.type='ThisExpression'])",
  'CallExpression[callee.property.name=/^(setSelectionRange|focusVia|focus(Initial|FirstTabbable|LastTabbable)Element.*)$/]',
  `${TIMER} CallExpression[callee.property.name=/^(moveTo|selectText|focus|open)$/]`,
];

/**
 * Takes names joined by `|` and matches them whole, whether the attribute is written plainly or
 * bound in brackets.
 */
const attribute = names => `:matches(TextAttribute, BoundAttribute)[name=/^(${names})$/]`;
const MOVES_IN_MARKUP = ['Call[receiver.name=/^(focus|select)$/][args.length=0]', attribute('autofocus')];

/** Only what opens over the page, a list in a dialog included, marks where its first key belongs. */
const STARTS_OF_COVERS = attribute('cdkFocusInitial|cdkTrapFocusAutoCapture');

/**
 * The third row covers files that the second covers too. Being later, its shorter list replaces
 * the longer one, which is what lets dialogs and the list table mark where the first key belongs.
 * Placed before the second row, it would have no effect.
 */
const cursorHasOneOwner = [
  [['src/**/*.ts'], MOVES_IN_CODE],
  [['src/**/*.html'], [...MOVES_IN_MARKUP, STARTS_OF_COVERS]],
  [['src/runtime/dialogs/**/*.html', 'src/templates/lists/list-table.html'], MOVES_IN_MARKUP],
].map(([files, selectors]) => ({
  files,
  ignores: ['src/runtime/core/input/**', 'src/testing/**', '**/*.spec.ts'],
  rules: {
    'no-restricted-syntax': ['error', ...selectors.map(selector => ({ selector, message: ASK_THE_CURSOR }))],
  },
}));

export default ts.config(
  { ignores: ['dist/', '.angular/', 'node_modules/', 'test-results/', 'playwright-report/'] },
  js.configs.recommended,
  ...ts.configs.recommended,
  {
    files: ['src/**/*.ts'],
    extends: [...angular.configs.tsRecommended],
    processor: angular.processInlineTemplates,
    rules: {
      // Inputs and outputs keep the names that flows, templates and pages already use.
      '@angular-eslint/no-output-on-prefix': 'off',
      '@angular-eslint/component-selector': 'off',
      '@angular-eslint/directive-selector': 'off',
    },
  },
  {
    files: ['src/**/*.html'],
    extends: [...angular.configs.templateRecommended],
    rules: { '@angular-eslint/template/no-any': 'error' },
  },
  {
    files: ['**/*.ts'],
    rules: {
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', varsIgnorePattern: '^_' }],
    },
  },
  ...importsRunOneWay,
  ...cursorHasOneOwner,
);
