/** One field of a form description. */
export const item = (name: string, label: string, compo: string, props = {}) => ({
  compo: "Form.Item",
  props: { name, label },
  child: { field: { compo, props } },
});
