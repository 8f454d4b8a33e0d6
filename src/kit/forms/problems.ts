/** What is wrong with a form, by the names of its fields and in their order. */
export type Problems = Partial<Record<string, string | false>>;

export const firstProblem = (problems: Problems = {}) => Object.values(problems).find(Boolean) || undefined;

/** Leads to the first field that says it is wrong, or to the words about a group. */
export function showFirstProblem(form: Element | null) {
  const wrong = form?.querySelector('.ant-form-item-has-error, [class*="status-error"], .form-problem');
  const field = wrong?.matches(".ant-form-item") ? wrong : wrong?.parentElement;
  // Of several controls in a group, the first empty one is what is missing.
  const empty = field?.querySelector<HTMLElement>(":enabled:placeholder-shown");
  const control = empty ?? field?.querySelector<HTMLElement>('input:not([type="file"]), textarea');
  wrong?.scrollIntoView({ block: "center" });
  (control ?? field?.querySelector("button"))?.focus({ preventScroll: true });
}
