import { expect, test } from "vitest";
import { type CategoryPages, type MapIcons, type ThingCategory, ThingCategoryId } from "../records";
import { baseThingCategories, buildThingCategories, isPellmoraThing, isPellmoraVendor } from "./index";

test("every category that the application gives a meaning to is described once", () => {
  for (const isPellmora of [false, true]) {
    const ids = buildThingCategories(isPellmora).map((category) => category.id);
    expect(ids.sort()).toEqual(Object.values(ThingCategoryId).sort());
  }
});

test("air-quality stations are on the map with their readings for the Pellmora brand alone", () => {
  const stationOf = (isPellmora: boolean) => buildThingCategories(isPellmora).find(({ id }) => id === 22);
  const shared = { id: 22, name: "AAQMS", parent_id: 0, status_options: ["Online", "Offline"] };
  const keys = ["temp", "humid", "pm2.5", "pm10", "no2", "so2", "co2", "tvoc"];
  expect(stationOf(true)).toEqual({
    ...shared,
    param_configs: [],
    pages: { map: {}, real_time: false, panel: { real_time_parameters: keys.map((key) => ({ key })) } },
  });
  expect(stationOf(false)).toEqual({
    ...shared,
    ...{ threshold: true, is_data_availability: true, is_thing_details: false, no_location: true },
    pages: { map: false, real_time: false, panel: { real_time_parameters: [] }, detailed_view: {} },
  });
});

test("which kinds run or move, and which are started and locked in lists", () => {
  const namesWhere = (isOne: (category: ThingCategory) => unknown) =>
    buildThingCategories(false)
      .filter(isOne)
      .map(({ name }) => name);
  const machines = ["DG Set", "Compressor", "Electrical Machine", "Fuel Dispenser"];
  const vehicles = ["Vehicle", "Electric Vehicle", "Tanker Truck"];
  expect(namesWhere(({ status_options }) => status_options?.includes("Running"))).toEqual(machines);
  expect(namesWhere(({ status_options }) => status_options?.includes("Moving"))).toEqual(vehicles);
  const canStop = namesWhere(({ status_options }) => status_options?.includes("Stopped"));
  expect(canStop.sort()).toEqual([...machines, ...vehicles].sort());
  expect(namesWhere(({ show_switch, show_lock }) => show_switch && show_lock)).toEqual(["DG Set"]);
});

const pagesOf = (kind: number) => buildThingCategories(false).find(({ id }) => id === kind)!.pages!;

test("on the map running, stopped and silent machines differ in colour and sign, and what can't be stopped never looks so", () => {
  const pinsOf = (kind: number) => {
    const { map_icons } = pagesOf(kind).map as { map_icons: MapIcons };
    return [map_icons.online, map_icons.switch_off, map_icons.offline].map((pin) => decodeURIComponent(pin!));
  };
  const coloursOf = (pins: string[]) => pins.map((pin) => /fill="(#\w{6})" stroke/.exec(pin)![1]);
  const signsOf = (pins: string[]) => pins.map((pin) => pin.replaceAll(/#\w{6}/g, ""));
  const pins = pinsOf(ThingCategoryId.generator);
  const [running, , silent] = coloursOf(pins);
  expect(new Set(coloursOf(pins)).size).toBe(3);
  expect(new Set(signsOf(pins)).size).toBe(3);
  expect(coloursOf(pinsOf(ThingCategoryId.beacon))).toEqual([running, running, silent]);
});

test("whatever a kind's card and dials tell has a trend in its details, and so has each chamber of a tanker", () => {
  const trendsOf = ({ detailed_view }: CategoryPages) =>
    (detailed_view as { parameter_trend?: { parameters?: string[] } }).parameter_trend?.parameters;
  const lacking = buildThingCategories(false).flatMap(({ name, pages }) => {
    const { panel, real_time } = pages!;
    const told = [...((panel && panel.real_time_parameters) || []), ...(real_time || [])];
    const trends = trendsOf(pages!);
    return told.flatMap(({ key }) => (trends && !trends.includes(key) ? [`${name}: ${key}`] : []));
  });
  // Direct current has no power factor, whatever its card would tell.
  expect(lacking.filter((one) => one !== "DC Energy Meter: mt_pf")).toEqual([]);
  const chambers = ["fuel_c1", "fuel_c2", "fuel_c3", "fuel_c4"];
  expect(trendsOf(pagesOf(ThingCategoryId.tankerTruck))).toEqual(expect.arrayContaining(chambers));
});

test("a meter of several channels has a trend of each value, of the whole and of every channel", () => {
  const meter = buildThingCategories(false).find(({ id }) => id === ThingCategoryId.dcEnergyMeter)!;
  const { parameters } = (meter.pages!.detailed_view as { parameter_trend: { parameters: string[] } })
    .parameter_trend;
  expect(parameters.slice(0, 5)).toEqual(["volt", "curr", "watt", "enrg", "calculated_energy"]);
  expect(parameters.slice(5, 10)).toEqual(["volt1", "curr1", "watt1", "enrg1", "calculated_energy_1"]);
  expect([parameters.length, parameters.at(-1)]).toEqual([9 * 5, "calculated_energy_8"]);
});

test("changing a built list changes neither the next one nor the base", () => {
  const first = buildThingCategories(false);
  first[0]!.name = "Mine";
  first[0]!.pages!.map = false;
  first.push({ id: 1, name: "New" });
  expect(buildThingCategories(false)[0]).toEqual(baseThingCategories[0]);
  expect(baseThingCategories[0]!.name).not.toBe("Mine");
});

test("things of the Pellmora brand are known by their kind or their partner", () => {
  expect(["1819", 1819, 1820, undefined, ""].map(isPellmoraVendor)).toEqual([
    true,
    true,
    false,
    false,
    false,
  ]);
  expect(isPellmoraThing(22, 1000)).toBe(false);
  expect(isPellmoraThing(22, "1819")).toBe(true);
  expect(isPellmoraThing(89, 1000)).toBe(true);
});
