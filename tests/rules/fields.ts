import { act, fireEvent } from "@testing-library/react";
import { enterDate, textsOf } from "@/kit/fake-user";
import { rest } from "./application";

/** A form as somebody sees it: each field's name, and what stands in it. */
type Entries = Record<string, string>;

const controls =
  "input:not([type=file], [type=hidden]), textarea, [role=switch], .ant-tree-checkbox:not([aria-hidden])";
const shownOptions = ".ant-select-dropdown:not(.ant-select-dropdown-hidden) .ant-select-item-option";

const labelOf = (field: HTMLElement) => {
  const own = field.getAttribute("aria-label") ?? (field as HTMLInputElement).labels?.[0]?.textContent;
  const group = field.closest(".ant-form-item, fieldset, [role=group], [role=radiogroup]");
  return (
    own || group?.querySelector("label, legend")?.textContent || (field as HTMLInputElement).placeholder || ""
  );
};

const fieldsIn = (form: ParentNode) => {
  const seen = new Map<string, number>();
  return [...form.querySelectorAll<HTMLInputElement>(controls)].map((field) => {
    const label = labelOf(field).trim();
    const count = (seen.get(label) ?? 0) + 1;
    seen.set(label, count);
    return { field, name: count > 1 ? `${label} (${count})` : label };
  });
};

function entryOf(field: HTMLInputElement) {
  if (!("value" in field) || field.role === "switch") return field.ariaChecked === "true" ? "on" : "off";
  if (["radio", "checkbox"].includes(field.type)) return field.checked ? "on" : "off";
  const select = field.closest(".ant-select");
  if (!select) return field.value;
  const several = textsOf(".ant-select-selection-item-content", select);
  if (several.length > 0) return several.join();
  return select.querySelector(".ant-select-content-has-value")?.textContent ?? field.value;
}

export const entriesOf = (form: ParentNode): Entries =>
  Object.fromEntries(fieldsIn(form).map(({ field, name }) => [name, entryOf(field)]));

/** Another entry of the same kind: the next digit, one more word. */
function otherThan(value: string, field: HTMLInputElement) {
  if (/@/.test(value)) return `new.${value}`;
  if (/\d$/.test(value)) return value.slice(0, -1) + ((Number(value.at(-1)) + 1) % 10);
  if (value) return `${value} Two`;
  return field.inputMode === "decimal" || field.inputMode === "numeric" || field.type === "number"
    ? "7"
    : "Entry";
}

async function chooseAnother(field: HTMLInputElement) {
  const before = entryOf(field);
  await act(async () => void fireEvent.mouseDown(field));
  await rest();
  const options = [...document.querySelectorAll<HTMLElement>(shownOptions)];
  const other = options.find(
    (option) => !option.matches("[class*=-selected], [class*=-disabled]") && option.textContent !== before,
  );
  if (other) await act(async () => void fireEvent.click(other));
  await act(async () => {
    fireEvent.keyDown(field, { key: "Escape" });
    fireEvent.blur(field);
  });
  await rest();
}

/** Gives a field another entry, as somebody who corrects it. */
export async function correct(field: HTMLInputElement) {
  if (field.disabled || (field.readOnly && !field.closest(".ant-select"))) return;
  if (field.closest(".ant-select")) return chooseAnother(field);
  if (field.closest(".ant-picker")) return act(async () => enterDate(field, otherThan(field.value, field)));
  const isSwitch =
    !("value" in field) || field.role === "switch" || ["radio", "checkbox"].includes(field.type);
  if (!isSwitch)
    return act(
      async () => void fireEvent.change(field, { target: { value: otherThan(field.value, field) } }),
    );
  if (field.type !== "radio" || !field.checked) await act(async () => void fireEvent.click(field));
  await rest();
}

/** Corrects every field of a form, also those that come with another choice. */
export async function correctAll(form: () => ParentNode, isLeft: (name: string) => boolean = () => false) {
  const done = new Set<string>();
  for (;;) {
    const next = fieldsIn(form()).find(({ name }) => !done.has(name) && !isLeft(name));
    if (!next) return entriesOf(form());
    done.add(next.name);
    await correct(next.field);
  }
}
