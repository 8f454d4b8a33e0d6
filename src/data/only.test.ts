import { expect, test } from "vitest";
import { onlyOf } from "./only";

test("a form begins with the only application there is, and where there are several with none", () => {
  expect([[16], [16, 6], []].map(onlyOf)).toEqual([16, undefined, undefined]);
});
