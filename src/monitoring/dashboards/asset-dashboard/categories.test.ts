import { expect, test } from "vitest";
import type { Thing } from "@/data/records";
import { assetCategoriesOf } from "./categories";

const thing = (id: number, category: number): Thing => ({ id, name: `Thing ${id}`, category });

test("only kinds that the customer has are offered, and nobody needs to be told of their own assets", () => {
  const things = [thing(1, 86), thing(2, 18), thing(3, 86), thing(4, 45)];
  const offered = (isOwn: boolean) =>
    assetCategoriesOf(things, 1100, isOwn).map(({ id, buttons }) => [id, buttons.map(({ key }) => key)]);
  expect(offered(false)).toEqual([
    [18, []],
    [86, ["insights", "asset_info"]],
  ]);
  expect(offered(true)).toEqual([
    [18, []],
    [86, ["insights"]],
  ]);
  expect(assetCategoriesOf([thing(4, 45)], 1100, false)).toEqual([]);
});
