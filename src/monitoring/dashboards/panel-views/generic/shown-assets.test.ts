import { expect, test } from "vitest";
import type { LatestRow } from "@/data/live";
import type { Thing, ThingCategory } from "@/data/records";
import { shownAssets } from "./shown-assets";
import type { PanelViewFilters } from "../../../pieces/assets/filters";

const categories: ThingCategory[] = [
  { id: 18, name: "DG Set", status_options: ["Online", "Offline", "Running", "Stopped"] },
  { id: 86, name: "Flow Meter", status_options: ["Online", "Offline"] },
];
const trip = [{ key: "f_trip", name: "Trip", type: "fault" }];
const world: [name: string, category: number, status: string, fault: number][] = [
  ["Runs", 18, "1", 0],
  ["Silent", 18, "2", 0],
  ["Rests", 18, "0", 0],
  ["Tripped", 18, "0", 1],
  ["Meter", 86, "1", 0],
];
const things = world.map(([name, category], id): Thing => ({
  id,
  name,
  category,
  site_id: 1 + (id % 2),
  parameters: trip,
}));
const rows = world.map(([, , OnOffStatus, f_trip], thing_id): LatestRow => ({
  thing_id,
  time: 1,
  data: { f_trip },
  OnOffStatus,
}));

test.each<[Partial<PanelViewFilters>, string[]]>([
  [{}, ["Tripped", "Silent", "Runs", "Rests", "Meter"]],
  [{ on_off_status: "Stopped" }, ["Tripped", "Rests"]],
  [{ on_off_status: "Running" }, ["Runs"]],
  [{ on_off_status: "Online" }, ["Tripped", "Runs", "Rests", "Meter"]],
  [{ category: 86 }, ["Meter"]],
  [{ site: 2 }, ["Tripped", "Silent"]],
  [{ search: "Ṙ" }, ["Tripped", "Runs", "Rests", "Meter"]],
])("%j", (chosen, names) => {
  const filters = { site: "all", category: "all", on_off_status: "", search: "", ...chosen };
  const shown = shownAssets(things, categories, rows, filters as PanelViewFilters);
  expect(shown.map(({ thing }) => thing.name)).toEqual(names);
});
