import { expect, test } from "vitest";
import { codeIn, contactOf, numberNameOf } from ".";

test.each([
  ["482913", "482913"],
  ["48 29 13", "482913"],
  ["४८२९१३", "482913"],
  ["482913 is your code. It holds for 10 minutes.", "482913"],
])("of the pasted text %j the one-time code is taken", (text, code) => expect(codeIn(text)).toBe(code));

test("a contact is an address, or a number with its plus", () => {
  expect(contactOf("email", "ann@plant.in")).toEqual({ email_id: "ann@plant.in" });
  for (const number of ["919000000001", "+919000000001"]) {
    expect(contactOf("mobile", number)).toEqual({ mobile_no: "+919000000001" });
  }
});

test("numbers are called by the way on which codes come", () => {
  expect([numberNameOf(7, "392"), numberNameOf(7, undefined)]).toEqual(["Mobile", "Whatsapp"]);
});
