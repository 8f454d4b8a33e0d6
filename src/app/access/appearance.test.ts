import { expect, test } from "vitest";
import { applyLanguage } from "./appearance";

test.each([
  [undefined, "notranslate"],
  [null, "notranslate"],
  ["en", "notranslate"],
  ["hi", "translate"],
])("the page of a user whose language is %s is marked %s", (language, mark) => {
  applyLanguage(language);
  expect(document.body.className).toBe(mark);
});
