import { textsOf } from "@/kit/fake-user";

const chosen = ".ant-select-selection-item-content";
const texts = `.thing-field-value, ${chosen}, .ant-select-content:not(:has(${chosen}, .ant-select-placeholder)), a`;

/**
 * What the fields of a part of the page hold, for tests: alike while they are shown and while they are edited. Those
 * that hold nothing are left out.
 */
export const shownFields = (part: ParentNode = document) =>
  [...part.querySelectorAll(".thing-field, .ant-form-item")].flatMap((field) => {
    const [label = ""] = textsOf(".thing-field-label, label", field);
    const isOn = field.querySelector("[role=switch]")?.getAttribute("aria-checked");
    const switched = isOn && (isOn === "true" ? "Enabled" : "Disabled");
    const typed = [...field.querySelectorAll("input")].map(({ value }) => value);
    const held = [switched, ...textsOf(texts, field), ...typed].flatMap((text) => text?.trim() || []);
    return held.length === 0 || held[0] === "-" ? [] : `${label.replace(/[:\s*]+$/, "")}: ${held.join()}`;
  });

/** What can be ticked of the open device's parameters. */
export const shownTicks = () =>
  [...document.querySelectorAll<HTMLInputElement>(".asset-boxes input")].map(
    ({ checked, disabled, labels }) =>
      `${labels![0]!.textContent}: ${checked ? "ticked" : disabled ? "another's" : "free"}`,
  );
