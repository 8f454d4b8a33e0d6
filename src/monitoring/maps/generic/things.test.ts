import { expect, test } from "vitest";
import { CustomerSpecificIds } from "@/data/access";
import { buildThingCategories } from "@/data/categories";
import { colourPin } from "@/kit/maps/pictures";
import { passes } from "../../pieces/assets/assets";
import { assetsOf, iconOf } from "./things";

const listed = (...kinds: [category: number, status: string][]) =>
  assetsOf(
    kinds.map(([category], id) => ({ id, name: "", category })),
    buildThingCategories(true),
    kinds.map(([, OnOffStatus], thing_id) => ({ thing_id, time: 1, type: "raw", data: {}, OnOffStatus })),
  );

test("a thing of an unknown kind stays", () => {
  const assets = listed([18, "0"], [999, "2"], [67, "1"]);
  const offline = passes({ site: "all", category: "all", on_off_status: "Offline", search: "" });
  expect(assets.map(({ thing }) => thing.category)).toEqual([18, 999, 67]);
  expect(assets.filter(offline).map(({ thing }) => thing.category)).toEqual([999]);
});

test.each([
  ["a moving vehicle", 67, "1", undefined, colourPin("1CB89E", 67, "running")],
  ["a silent flow meter", 86, "2", undefined, colourPin("858787", 86, "notConnected")],
  ["a beacon, which can't be stopped", 84, "0", undefined, colourPin("1CB89E", 84, "running")],
  ["a thing of an unknown kind", 999, "1", undefined, colourPin("1CB89E", "dot", "running")],
  ["a station in good air", 22, "1", 30, colourPin("00B050", 22)],
  ["a station without an index", 22, "1", undefined, colourPin("858787", 22)],
  ["a silent station", 22, "2", 30, colourPin("858787", 22, "notConnected")],
])("the pin of %s", (_name, category, status, aqi, icon) => {
  expect(iconOf(listed([category, status])[0]!, CustomerSpecificIds.pellmoraVendor, { 0: aqi })).toBe(icon);
});

test("a category's own pins go before those of its kind", () => {
  const [asset] = listed([18, "0"]);
  const category = { ...asset!.category, pages: { map: { map_icons: { switch_off: "own.svg" } } } };
  expect(iconOf({ ...asset!, category }, undefined, {})).toBe("own.svg");
});
