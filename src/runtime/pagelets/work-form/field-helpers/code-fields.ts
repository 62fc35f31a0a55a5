import type { FieldOwner } from './field-owner';

/** What shows the text of a code field. */
interface CodeControl {
  text?: string | null;
}

/** Fields that are edited as code. One of the type "object" shows as JSON, any other as it is. */
export class CodeFields {
  readonly #form: FieldOwner;
  readonly #controls = new Map<string, { control: CodeControl; type: string }>();

  constructor(form: FieldOwner) {
    this.#form = form;
  }

  /** From now on the control shows what the field is given. */
  linkCodeControl(control: CodeControl, field: string, type: string): string | undefined {
    this.#controls.set(field, { control, type });
    return this.getCode(field, type);
  }

  initCodeControls(): void {
    for (const [field, { control, type }] of this.#controls) control.text = this.getCode(field, type);
  }

  forgetCodeControls(): void {
    this.#controls.clear();
  }

  getCode(field: string, type: string): string | undefined {
    const { holder } = this.#form;
    return type === 'object' ? holder.getJsonLike(field) : holder[field];
  }

  /** A text that is no JSON changes nothing, and so the control goes on showing what the field holds. */
  setCode(field: string, type: string, text: string): void {
    const { holder } = this.#form;
    if (type === 'object') holder.setJsonLike(field, text);
    else holder[field] = text;
    const linked = this.#controls.get(field);
    if (linked) linked.control.text = this.getCode(field, type);
  }

  async editCode(event: Event, field: string, type: string, mode: string, theme = 'monokai'): Promise<void> {
    event.preventDefault();
    event.stopPropagation();
    const text = await this.#form.showCodeEditor('Edit code', this.getCode(field, type), mode, false, theme);
    if (text != null) this.setCode(field, type, text);
  }
}
