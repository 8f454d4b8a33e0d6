import { act, fireEvent } from "@testing-library/react";
import { vi } from "vitest";
import { formatTime, now } from "@/data/time";
import { textsOf } from "@/kit/fake-user";
import { rest, told } from "./application";

/** Until the form has followed. */
const answered = async (deed: () => void) => {
  await act(async () => deed());
  await act(() => vi.advanceTimersByTimeAsync(100));
};

const pressed = "button, a, tr, [role=button], [role=menuitem], [role=tab], .ant-tree-title, [type=checkbox]";

/** What can be pressed and has this name, or one that begins so. Of several, the last one lies on top. */
export const buttonOf = (name: string | RegExp, within: ParentNode = document) =>
  [...within.querySelectorAll<HTMLElement>(pressed)].findLast(({ ariaLabel, textContent }) => {
    const words = ariaLabel ?? textContent;
    return typeof name === "string" ? words.startsWith(name) : name.test(words);
  });

export async function press(name: string | RegExp, within?: ParentNode) {
  const button = buttonOf(name, within);
  if (!button) throw new Error(`There is no "${name}" to press in: ${told().join(" ")}`);
  fireEvent.click(button);
  await rest();
}

/** Presses one after the other. */
export const pressing =
  (...names: (string | RegExp)[]) =>
  async () => {
    for (const name of names) await press(name);
  };

/** Presses a button in the first row with this text, and then what that leads to. */
export const inRow =
  (text: string, button: string, ...more: string[]) =>
  async () => {
    const row = [...document.querySelectorAll("tr")].find(({ textContent }) => textContent.includes(text));
    if (!row) throw new Error(`There is no row with "${text}" in: ${told().join(" ")}`);
    await press(button, row);
    await pressing(...more)();
  };

/** A form as somebody sees it: each field's name, and what stands in it. */
type Entries = Record<string, string>;

const controls =
  "input:not([type=file], [type=hidden]), textarea, [role=switch], [aria-pressed], .ant-tree-checkbox:not([aria-hidden])";
const optionsOf =
  ".ant-select-item-option, .ant-select-tree-treenode:not([aria-hidden]) .ant-select-tree-node-content-wrapper";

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
/** A button that stays down is a switch, too. */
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

/** Without a browser a list that was closed stays, and the last one is that of this field. */
const lastOf = (lists: string) => [...document.querySelectorAll(lists)].at(-1);

function chooseAnother(field: HTMLInputElement) {
  fireEvent.mouseDown(field);
  const options = [...(lastOf(".ant-select-dropdown")?.querySelectorAll<HTMLElement>(optionsOf) ?? [])];
  const other = options.find(
    (option) => !option.closest("[class*=-selected], [class*=-disabled], [class*=-checked]"),
  );
  if (other) fireEvent.click(other);
  // It would close the dialog around a list that has closed.
  else fireEvent.keyDown(field, { key: "Escape" });
  fireEvent.blur(field);
}

/** It follows its leaves. */
const isBranch = (field: HTMLInputElement) =>
  field.closest(".ant-tree-treenode")?.querySelector("[class*=switcher_]");

/** Takes a day to come, and an hour, from the calendar: in each field a later one, as a period ends after its start. */
async function pickDay(field: HTMLInputElement, place: number) {
  await answered(() => {
    fireEvent.mouseDown(field);
    fireEvent.click(field);
  });
  const calendar = lastOf(".ant-picker-dropdown");
  const free = ":not([class*=-disabled], [class*=-selected])";
  const parts = [`.ant-picker-cell-in-view${free}`, `.ant-picker-time-panel-cell${free} > div`, ".ant-btn"];
  for (const part of parts) {
    const offered = [...(calendar?.querySelectorAll<HTMLElement>(part) ?? [])].filter(
      ({ title }) => !title || title > formatTime(now(), "YYYY-MM-DD"),
    );
    const chosen = offered[place] ?? offered.at(-1);
    if (chosen) await answered(() => chosen.click());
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
      if (field.closest(".ant-select")) chooseAnother(field);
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
