import type { FormStore } from "./with-form-store";

/** The form's values when all fields are right; otherwise nothing, and the first wrong field is in view. */
export async function validateForm(form: FormStore): Promise<Record<string, unknown> | undefined> {
  try {
    return await form.validateFields();
  } catch {
    const wrong = form.getFieldsError().find(({ errors }) => errors.length);
    if (wrong) form.scrollToField(wrong.name, { block: "center", focus: true });
    return undefined;
  }
}
