import { expect, test } from "vitest";
import type { UserAccess } from "@/data/access";
import { themeValue } from "@/kit/theme/brand";
import { applyAppearance } from "./appearance";

test.each([
  [undefined, "notranslate"],
  [null, "notranslate"],
  ["en", "notranslate"],
  ["hi", "translate"],
])("the page of a user whose language is %s is marked %s", (language, mark) => {
  applyAppearance({ user_preferences: { language } } as UserAccess, false);
  expect(document.body.className).toBe(mark);
});

test.each([
  ["everybody's", {}, "KELVRA", "./favicon.svg"],
  [
    "a partner's own",
    { is_white_label: true, customizations: { portal_name: "Mills &amp; Sons", favicon: "mills.png" } },
    "Mills & Sons",
    "mills.png",
  ],
  ["a partner's without a name", { is_white_label: true }, "\uFEFF", "./white-label.svg"],
])("the browser's tab of %s platform", (_name, record, title, icon) => {
  document.head.innerHTML = '<link id="favicon">';
  applyAppearance(record, false);
  expect([document.title, document.querySelector("#favicon")!.getAttribute("href")]).toEqual([title, icon]);
});

test("customers of the air-quality brand have its colour, and all others the product's", () => {
  const colours = [true, false].map((isPellmora) => {
    applyAppearance({}, isPellmora);
    return themeValue("--defaultColor");
  });
  expect(colours).toEqual(["#2497aa", "#ff8500"]);
});
