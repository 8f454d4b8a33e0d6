import { act, fireEvent } from "@testing-library/react";
import { formatTime, now } from "@/data/time";
import { textsOf } from "@/kit/fake-user";
import { rest } from "./application";
import { all, click, closeOptions, lastOf, optionsOf, take } from "./page";

/** A form as somebody sees it: each field's name, and what stands in it. */
type Entries = Record<string, string>;

/** A button that stays down is a switch, too. */
const controls =
  "input:not([type=file], [type=hidden]), textarea, [role=switch], [aria-pressed], .ant-tree-checkbox:not([aria-hidden])";

function fieldsIn(form: ParentNode) {
  // Of every field, jsdom would look for its labels in the whole page.
  const labels = new Map([...form.querySelectorAll("label")].map((label) => [label.htmlFor, label]));
  const labelOf = (field: HTMLInputElement) => {
    const branch = field.closest(".ant-tree-treenode")?.querySelector(".ant-tree-title");
    const own = branch ?? field.closest("label") ?? (field.id ? labels.get(field.id) : undefined);
    // Some labels hold their field, too.
    const words = own && [...own.childNodes].filter((part) => !part.contains(field));
    const group = field.closest(".ant-form-item, fieldset, [role=group], [role=radiogroup]");
    const name =
      field.ariaLabel ??
      words?.map((part) => part.textContent).join("") ??
      group?.querySelector("label, legend")?.textContent;
    // Some forms mark what they need.
    return (name || field.placeholder || field.textContent).replace(/\*\s*$/, "").trim();
  };
  const seen = new Map<string, number>();
  return [...form.querySelectorAll<HTMLInputElement>(controls)].map((field) => {
    const label = labelOf(field);
    const count = (seen.get(label) ?? 0) + 1;
    seen.set(label, count);
    return { field, name: count > 1 ? `${label} (${count})` : label };
  });
}

const isTicked = ({ type }: HTMLInputElement) => ["radio", "checkbox"].includes(type);
const isTyped = (field: HTMLInputElement) =>
  field.matches("input, textarea") && !isTicked(field) && !field.closest(".ant-select, .ant-picker");

function entryOf(field: HTMLInputElement) {
  if (!field.matches("input, textarea"))
    return (field.ariaPressed ?? field.ariaChecked) === "true" ? "on" : "off";
  if (isTicked(field)) return field.checked ? "on" : "off";
  const select = field.closest(".ant-select");
  if (!select) return field.value;
  const several = textsOf(".ant-select-selection-item-content", select);
  if (several.length > 0) return several.join();
  return select.querySelector(".ant-select-content-has-value")?.textContent ?? field.value;
}

export const entriesOf = (form: ParentNode): Entries =>
  Object.fromEntries(fieldsIn(form).map(({ field, name }) => [name, entryOf(field)]));

/** Another entry of the same kind: the next digit, one more word. An empty field gets an entry that no other field has. */
function otherThan(value: string, field: HTMLInputElement, place: number) {
  if (/@/.test(value)) return `new.${value}`;
  if (/\d$/.test(value)) return value.slice(0, -1) + ((Number(value.at(-1)) + 1) % 10);
  if (value) return `${value} Two`;
  const kind = field.inputMode || field.type;
  if (kind === "email") return `entry.${place}@new.example`;
  if (kind === "tel") return `98765 4321${place}`;
  return ["decimal", "numeric", "number"].includes(kind) ? `${place}` : `Entry ${place}`;
}

async function chooseAnother(field: HTMLInputElement) {
  const options = await optionsOf(field);
  const other = options.find((option) => !option.closest("[class*=-selected], [class*=-checked]"));
  await (other ? take(other) : closeOptions());
}

/** It follows its leaves. */
const isBranch = (field: HTMLInputElement) =>
  field.closest(".ant-tree-treenode")?.querySelector("[class*=switcher_]");

/** Takes a day to come, and an hour, from the calendar: in each field a later one, as a period ends after its start. */
async function pickDay(field: HTMLInputElement, place: number) {
  await act(async () => void fireEvent.mouseDown(field));
  await click(field);
  const calendar = lastOf(".ant-picker-dropdown");
  const free = ":not([class*=-disabled], [class*=-selected])";
  const parts = [`.ant-picker-cell-in-view${free}`, `.ant-picker-time-panel-cell${free} > div`, ".ant-btn"];
  for (const part of parts) {
    const offered = all(part, calendar).filter(
      ({ title }) => !title || title > formatTime(now(), "YYYY-MM-DD"),
    );
    const chosen = offered[place] ?? offered.at(-1);
    if (chosen) await click(chosen);
  }
}

/** Gives every field of a form another entry, also those that come with another choice. Tells what was typed. */
export async function correctAll(form: () => ParentNode, isLeft: (name: string) => boolean) {
  const seen = new Set<string>();
  const typed: Entries = {};
  const left = () => fieldsIn(form()).filter(({ name }) => !seen.has(name) && !isLeft(name));
  for (let fields = left(); fields.length > 0; fields = left()) {
    for (const { field, name } of fields) {
      // What is drawn anew comes again.
      if (!field.isConnected) continue;
      seen.add(name);
      if (field.matches(":disabled") || isBranch(field)) continue;
      if (field.closest(".ant-select")) await chooseAnother(field);
      else if (field.closest(".ant-picker")) await pickDay(field, seen.size);
      else if (!isTyped(field)) fireEvent.click(field);
      else if (!field.readOnly) {
        typed[name] = otherThan(field.value, field, seen.size);
        fireEvent.change(field, { target: { value: typed[name] } });
      }
    }
    await rest();
  }
  return typed;
}
