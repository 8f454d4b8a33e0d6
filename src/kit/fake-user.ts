import { act, fireEvent, screen } from "@testing-library/react";
import { vi } from "vitest";

/**
 * What somebody does and reads on a page, for tests. Things are found by their label or text: to look for a role and
 * its name among all that a page holds takes seconds. Of several, the last one is meant, which lies on top.
 */

type Name = string | RegExp;

/** Until the page has followed, also where the clock stands still. */
async function answered(deed: () => void) {
  await act(async () => deed());
  if (vi.isFakeTimers()) await act(() => vi.advanceTimersByTimeAsync(100));
}

export const press = (name: Name) =>
  answered(() => {
    const labelled = screen.queryAllByLabelText(name);
    fireEvent.click((labelled.length > 0 ? labelled : screen.getAllByText(name)).at(-1)!);
  });

/** A phone's own Back button. The page has to be one that `watchBack` watches. */
export const pressBack = () =>
  answered(() => void window.dispatchEvent(new MessageEvent("message", { data: { type: "back" } })));

const fieldOf = (label: Name) => screen.getAllByLabelText(label, { selector: "input, textarea" }).at(-1)!;

/** A field that is drawn anew while somebody types loses his cursor. */
export function type(label: Name, value: string) {
  const field = fieldOf(label);
  fireEvent.change(field, { target: { value } });
  if (!field.isConnected) throw new Error(`The cursor leaves "${label}" after a letter.`);
}

/** A picker takes a typed date with Enter. */
export function enterDate(picker: Element, value: string) {
  fireEvent.mouseDown(picker);
  fireEvent.focus(picker);
  fireEvent.change(picker, { target: { value } });
  fireEvent.keyDown(picker, { key: "Enter", code: "Enter" });
}

/** What stands in a form, field by field. */
export const entriesIn = (form: string) =>
  [...document.querySelectorAll(`${form} .ant-form-item`)].map((field) => {
    const typed = [...field.querySelectorAll<HTMLInputElement>("input")].map(({ type, value }) =>
      ["radio", "checkbox", "file"].includes(type) ? "" : value,
    );
    const isRadio = field.querySelector("[type=radio]");
    const chosen = textsOf(isRadio ? ".ant-radio-wrapper-checked" : ".ant-form-item-control", field);
    return `${textsOf("label", field)[0]}: ${[...chosen, ...typed].join("")}`;
  });

/** Opens a select, and takes one of its options. */
export async function choose(select: Name, option: string) {
  await act(async () => void fireEvent.mouseDown(fieldOf(select)));
  await answered(() => void fireEvent.click(screen.getAllByTitle(option).at(-1)!));
}

/** What the select that was opened last offers. */
export const offered = () =>
  textsOf(".ant-select-item-option", [...document.querySelectorAll(".ant-select-dropdown")].at(-1));

/** What stands in a select. */
export const chosenIn = (select: Name) =>
  fieldOf(select).closest(".ant-select")!.querySelector(".ant-select-content")!.textContent;

/** Empties a select. */
export const takeOut = (select: Name) =>
  answered(
    () => void fireEvent.click(fieldOf(select).closest(".ant-select")!.querySelector("[aria-label=Clear]")!),
  );

/** Without a browser the way out of a closed dialog never ends. */
export const isDialogOpen = () => document.querySelector(".ant-modal:not([class*=-leave])") !== null;

export const textsOf = (selector: string, within: ParentNode = document) =>
  [...within.querySelectorAll(selector)].map(({ textContent }) => textContent);
