/** One widget of a form that the platform or a page describes. It carries names, never code. */
export interface FormWidget {
  /** Its kind: "Select", "Form.Item", "div", ... */
  compo?: string;
  props?: Record<string, unknown>;
  /** The widgets inside, drawn in the order of their keys, or a text. */
  child?: Record<string, FormWidget> | string;
  /** On the topmost widget only: the state that the form starts with. */
  state?: Record<string, unknown>;
}

/** A description of a form that the platform sends and the kit's form renderer reads. */
export type FormDescription = { Form: FormWidget };

/** The older form descriptions list their items in sections. */
export interface FormSection {
  title?: string;
  form_items?: {
    name?: string;
    type?: string;
    data?: { id?: string | number; key?: string; value?: string | number; name?: string }[];
    [setting: string]: unknown;
  }[];
  [setting: string]: unknown;
}
