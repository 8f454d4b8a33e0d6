import { expect, it } from "vitest";
import type { Thing } from "@/data/records";
import { firstTrendOf, listedTrends, siteTrends } from "./trends";
import { btsParamFunc, mainsParamFunc, panelDataFunc } from "./values";

const siteWith = (...keys: string[]): Thing => ({
  id: 7,
  name: "Tower",
  category: 18,
  parameters: keys.map((key) => ({ key, name: key, unit: "V" })),
});

it.each([
  ["mvol", 230, "230.00 V", "230.00 V"],
  ["mvol", "0", "0.00 V", "NA"],
  ["mt_pf", -0.8, "-0.80 V", "NA"],
  ["mvol", "", "NA", "NA"],
  ["mrun_hr", "123.25", "123:15 Hrs", "123:15 Hrs"],
  ["mrun_hr", 0, "00:00 Hrs", "00:00 Hrs"],
  ["mrun_hr", "", "NA", "NA"],
])("mains %s of %j reads %s on its tile and %s in the list", (key, value, onTile, inList) => {
  const { tiles, rows } = mainsParamFunc(siteWith(key), { [key]: value });
  expect(tiles.find((tile) => tile.key === key)?.value).toBe(onTile);
  expect(rows.map((row) => row.value)).toEqual([inList]);
});

it.each([
  ["mc_st", "0", "Off"],
  ["mc_st", 1, "Running"],
  ["mc_st", "", "NA"],
  ["ser_due_hr", 10.6, "10.60 Hrs"],
])("the generator's %s of %j reads %s", (key, value, text) => {
  const site: Thing = { id: 7, name: "Tower", category: 18, parameters: [{ key, name: key }] };
  expect(panelDataFunc(site, { [key]: value }).rows.map((row) => row.value)).toEqual([text]);
});

it("the cabin tells of its batteries first, and of nothing that it doesn't measure", () => {
  const figures = btsParamFunc(siteWith("rm_temp", "bts_vbat1", "vbat"), { bts_vbat1: 48, fan_cur: 1 });
  expect(figures.map(({ key, value }) => `${key} ${value}`)).toEqual(["bts_vbat1 48.00 V", "rm_temp NA"]);
});

it("each phase of mains and generator is told, and can be drawn", () => {
  const ofMains = `mvol mvol_r mvol_y mvol_b mvol_ry mvol_yb mvol_br
    mt_power mpow_r mpow_y mpow_b ma_power mapow_r mapow_y mapow_b
    mr_power mrpow_r mrpow_y mrpow_b mt_pf mpf_r mpf_y mpf_b`;
  const ofGenerator = `volt gvol_r gvol_y gvol_b gvol_ry gvol_yb gvol_br
    watt gpow_r gpow_y gpow_b apow gapow_r gapow_y gapow_b
    rpow grpow_r grpow_y grpow_b pf gpf_r gpf_y gpf_b curr cur_ir cur_iy cur_ib`;
  const keys = `${ofMains} ${ofGenerator}`.split(/\s+/);
  const site = siteWith(...keys);
  const told = [mainsParamFunc(site, {}), panelDataFunc(site, {})].flatMap(({ rows }) => rows);
  expect(told.map(({ key }) => key)).toEqual(keys);
  expect(siteTrends(site).map(({ key }) => key)).toEqual(keys);
});

it("a parameter stays chosen on another site only where that has it, and brings its kind along", () => {
  const trends = siteTrends(siteWith("mc_st", "bts_vbat1", "vbat", "calculated_runhour", "mvol"));
  expect(listedTrends(trends, 2).map(({ key }) => key)).toEqual(["vbat"]);
  expect(firstTrendOf(trends, "bts_vbat1", false)).toMatchObject({ key: "bts_vbat1", type: 3 });
  expect(firstTrendOf(trends, "fan_cur", false)).toMatchObject({ key: "mvol", type: 1 });
  expect(firstTrendOf(trends, "fan_cur", true)).toBeUndefined();
});

it("of energy and run times each day's sum is drawn, of everything else its mean", () => {
  const keys = ["mvol", "mt_energy", "mrun_hr", "enrg", "calculated_runhour", "fuel"];
  const summed = siteTrends(siteWith(...keys)).filter(({ isSummed }) => isSummed);
  expect(summed.map(({ key }) => key).sort()).toEqual(["calculated_runhour", "enrg", "mrun_hr", "mt_energy"]);
});
