import { expect, test } from "vitest";
import { countries } from "./countries";
import { contactOf, identifierProblem } from "./identifier";

const blank = "Please fill email field!";
const wrong = "Please enter a valid email!";

test.each([
  ["9800000001", "91", { mobile_no: "+919800000001" }],
  ["+919800000001", "91", { mobile_no: "+919800000001" }],
  ["7700900123", "44", { mobile_no: "+447700900123" }],
  ["+447700900123", "91", { mobile_no: "+447700900123" }],
  ["98", "91", { mobile_no: "+9198" }],
  ["90000-00012", "91", { mobile_no: "+919000000012" }],
  ["९००००-०००१२", "91", { mobile_no: "+919000000012" }],
  ["0091(90000)00012", "91", { mobile_no: "+919000000012" }],
  ["919000000012", "91", { mobile_no: "+919000000012" }],
  ["+91(0)9000000012", "91", { mobile_no: "+919000000012" }],
  ["+4407700900123", "91", { mobile_no: "+447700900123" }],
  ["+390612345678", "91", { mobile_no: "+390612345678" }],
  ["0701020304", "225", { mobile_no: "+2250701020304" }],
  ["07700900123", "44", { mobile_no: "+447700900123" }],
  ["447700900123", "44", { mobile_no: "+447700900123" }],
  ["gina.roy@mills.co.in", "91", { email_id: "gina.roy@mills.co.in" }],
  ["gina@demo.example", "91", { email_id: "gina@demo.example" }],
])("%s with dial code %s is sent as %o", (text, dialCode, contact) => {
  expect(identifierProblem(text)).toBeUndefined();
  expect(contactOf(text, dialCode)).toEqual(contact);
});

test.each([
  ["", blank],
  ["  ", blank],
  ["5", wrong],
  ["+", wrong],
  ["98 000", wrong],
  ["gina@demo", wrong],
])("%o is refused: %s", (text, problem) => {
  expect(identifierProblem(text)).toBe(problem);
});

test("every country has a name and a dial code", () => {
  expect(
    countries.filter(({ code, name, dialCode }) => name === code || !/^\d{1,3}$/.test(dialCode)),
  ).toEqual([]);
  expect(new Set(countries.map(({ code }) => code)).size).toBe(countries.length);
});
