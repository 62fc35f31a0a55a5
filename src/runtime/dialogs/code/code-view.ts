import { defaultKeymap, history, historyKeymap } from '@codemirror/commands';
import { javascript } from '@codemirror/lang-javascript';
import { json } from '@codemirror/lang-json';
import { HighlightStyle, bracketMatching, indentOnInput, syntaxHighlighting } from '@codemirror/language';
import { EditorState, type Extension } from '@codemirror/state';
import { EditorView, keymap, lineNumbers } from '@codemirror/view';
import { tags } from '@lezer/highlight';

const languages: Record<string, () => Extension> = { json, javascript };

/** Ink and paper as everywhere, and every colour at 7:1 or more on its ground. */
const themes = {
  monokai: { ground: '#111a1c', text: '#fff', name: '#8fdcf0', value: '#b6e87c', word: '#d5b8ff' },
  tomorrow: { ground: '#fff', text: '#111a1c', name: '#1d4b8f', value: '#2f5d00', word: '#6a2c91' },
};

function themeOf(name?: string): Extension {
  const colours = name === 'tomorrow' ? themes.tomorrow : themes.monokai;
  const frame = {
    '&': { height: '100%', background: colours.ground, color: colours.text, fontSize: '16px' },
    '&.cm-focused': { outline: 'none' },
    '.cm-content': { caretColor: colours.text },
    '.cm-gutters': { border: 'none', background: 'none', color: 'inherit' },
  };
  const highlights = HighlightStyle.define([
    { tag: tags.propertyName, color: colours.name },
    { tag: tags.string, color: colours.value },
    { tag: [tags.keyword, tags.number, tags.bool, tags.null], color: colours.word },
    { tag: tags.comment, fontStyle: 'italic' },
  ]);
  return [EditorView.theme(frame, { dark: colours === themes.monokai }), syntaxHighlighting(highlights)];
}

interface CodeSettings {
  text: string;
  mode?: string;
  theme?: string;
  readonly: boolean;
}

/** All that knows the editor library. Import this file on first use only. */
export class CodeView {
  private readonly view: EditorView;

  constructor(parent: HTMLElement, settings: CodeSettings, onChange: (text: string) => void) {
    const { text, mode = '', theme, readonly } = settings;
    const extensions = [
      Object.hasOwn(languages, mode) ? languages[mode]() : [],
      themeOf(theme),
      lineNumbers(),
      history(),
      indentOnInput(),
      bracketMatching(),
      keymap.of([...defaultKeymap, ...historyKeymap]),
      EditorView.lineWrapping,
      EditorView.editable.of(!readonly),
      EditorState.readOnly.of(readonly),
      EditorView.updateListener.of(({ docChanged, state }) => docChanged && onChange(state.doc.toString())),
    ];
    this.view = new EditorView({ parent, doc: text, extensions });
  }

  /** What is typed in. */
  get element(): HTMLElement {
    return this.view.contentDOM;
  }

  show(text: string): void {
    this.view.dispatch({ changes: { from: 0, to: this.view.state.doc.length, insert: text } });
  }

  destroy(): void {
    this.view.destroy();
  }
}
