/** A description of a form that the platform sends and the kit's form builder reads. */
export type FormDescription = Record<string, unknown>;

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
