import { expect, test } from "vitest";
import { namedApart } from "./options";

test("only choices whose names look alike show their ids", () => {
  const records = ["Dairy", "Mill", "dairy "].map((name, id) => ({ id, name }));
  expect(namedApart(records).map(({ label }) => label)).toEqual(["Dairy #0", "Mill", "dairy  #2"]);
});
