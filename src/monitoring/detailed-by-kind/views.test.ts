import { pickBy } from "es-toolkit";
import { describe, expect, it } from "vitest";
import { defaultDgPlanDescription, type PageProps, type PlanDetails } from "@/data/access";
import type { Event, Thing } from "@/data/records";
import { generatorOptionsOf, type OptionsOf } from "../pieces/generator-view/options";
import { namedRunFigures, type RunFigure } from "../pieces/generator-view/run-figures";
import { compressorView, fuelTankView, template17View, template24View } from "./views";

const thingWith = (keys: string[], dg_parameter_type?: "mechanical"): Thing => ({
  id: 7,
  name: "DG",
  category: 18,
  parameters: keys.map((key) => ({ key, name: key, allowed_visualizations: key === "rpm" ? [] : ["raw"] })),
  thing_details: { dg_parameter_type },
});
const pageWith = (plan_description?: PlanDetails, client_id = 5) =>
  ({ client_id, plan_description, user_preferences: { time_format: "12_hr" } }) as PageProps;

const fullPlan: PlanDetails = {
  estimated_runhour: true,
  detailed_view_section: {
    today_section: ["enrg", "unknown", "fuel_consumption", "rnhr"],
    last_dg_run_details: true,
    critical_trend_kpi: true,
  },
};

describe("generators of the default template", () => {
  it.each([
    ["with all sensors", thingWith(["fuel"]), "enrg,fuel_consumption,rnhr", "tank,readings,trends,faults"],
    ["without a fuel sensor", thingWith(["rpm"]), "enrg,rnhr", "readings,trends,faults"],
    ["mechanical, with a sensor", thingWith(["fuel"], "mechanical"), "fuel_consumption,rnhr", "tank"],
    ["mechanical", thingWith(["rpm"], "mechanical"), "rnhr", ""],
  ])("%s: the plan's day in its order, as far as the set measures it", (_name, thing, day, sections) => {
    const view = template17View(thing, pageWith(fullPlan));
    expect([view.today?.figures.join(), view.today?.charts.join()]).toEqual([day, day]);
    const present = (["tank", "readings", "trends", "faults"] as const).filter((key) => view[key]);
    expect(present.join()).toBe(sections);
  });

  it.each([
    [fullPlan, "estimate,today,lastRun,critical"],
    [defaultDgPlanDescription, "estimate,today,lastRun,critical"],
    [{ estimated_runhour: true }, "estimate"],
    [{ detailed_view_section: { today_section: ["rnhr"] } }, "today"],
    [{ detailed_view_section: { last_dg_run_details: true } }, "lastRun"],
    [{ detailed_view_section: { today_section: [], critical_trend_kpi: true } }, "critical"],
    [undefined, ""],
  ])("estimate, day, last run and KPIs are the plan's to give, each alone: %#", (plan, given) => {
    const { tank, today, lastRun, critical } = template17View(
      thingWith(["fuel"]),
      pageWith(plan as PlanDetails),
    );
    const parts = { estimate: tank?.estimate, today, lastRun, critical };
    expect(Object.keys(pickBy(parts, Boolean)).join()).toBe(given);
  });

  it("the customer who chooses its days has them whatever plan and kind, and no events", () => {
    const { today, activity } = template17View(thingWith(["rpm"], "mechanical"), pageWith(undefined, 1129));
    expect([today?.figures.length, today?.charts.length, activity]).toEqual([3, 2, undefined]);
  });

  it("the value axes of the day have decimals in the generic view alone", () => {
    const labels = [template17View, generatorOptionsOf].map(
      (viewOf) => viewOf(thingWith(["fuel"]), pageWith(fullPlan)).today?.valueLabel,
    );
    expect(labels).toEqual([undefined, "{value:.2f}"]);
  });

  it("one maker's run hours are SMU here, and in no other view", () => {
    const page = { ...pageWith(fullPlan), vendor_id: 1062 };
    const views = [template17View, template24View, compressorView, fuelTankView, generatorOptionsOf];
    const units = views.map((viewOf) => viewOf(thingWith(["fuel"]), page).hoursUnit ?? "Hrs");
    expect(units).toEqual(["SMU", "Hrs", "Hrs", "Hrs", "Hrs"]);
  });
});

it.each<[string, OptionsOf, object]>([
  [
    "variant",
    template24View,
    {
      now: {
        vbat: "Battery Voltage",
        temp: "Coolant Temperature",
        press: "Lube Oil Pressure",
        hz: "Frequency",
        volt: "Voltage",
        rpm: "Engine Speed",
      },
      day: ["rnhr,enrg", "rnhr,fuel_consumption,enrg"],
      "Last DG Run Details": [
        "Total Runhour 01 : 30 Hrs",
        "Total Energy Generated 48.00 kWh",
        "Load % 50.00 %",
      ],
      critical: ["Total Runhour 01 : 30 Hrs", "Total Energy Generated 48.00 kWh", "Load % 50.00 %"],
      event: "Tank is full",
    },
  ],
  [
    "compressor",
    compressorView,
    {
      now: {
        vbat: "Battery Voltage",
        temp: "Coolant Temperature",
        press: "Engine Oil Pressure",
        ain_press: "Air Inlet pressure",
        oil_temp: "Engine Oil Temperature",
        rpm: "Engine RPM",
      },
      day: ["rnhr,fuel_consumption", "rnhr"],
      "Last Run Details": ["Total Runhour 01 : 30 Hrs", "Average RPM 1490.00 RPM", "Fuel Consumed 12.00 L"],
      critical: ["Total Runhour 01 : 30 Hrs", "Fuel Consumed 12.00 L"],
      event: "Tank is full",
    },
  ],
  [
    "tank",
    fuelTankView,
    {
      now: undefined,
      day: ["rnhr,fuel_consumption", "rnhr,fuel_consumption"],
      "Last DG Run": ["Total Runhour 01 : 30 Hrs", "Fuel Consumed 12.00 L"],
      critical: ["Total Runhour 01 : 30 Hrs", "Fuel Consumed 12.00 L"],
      event: "Fuel Filled - 25.50 L",
    },
  ],
])("what the %s view tells of a machine", (_name, viewOf, expected) => {
  const thing = { ...thingWith(["fuel"]), name: "DG 1" };
  const { today, readings, lastRun, critical, activity } = viewOf(thing, pageWith());
  const details = { rule_template_name: "Tank is full" };
  const event = { tags: ["Fuel", "Fuel Filled"], message: "DG 1 - 25.5 L", details } as Event;
  const units = { hours: "Hrs", fuel: "L", energy: "kWh", rpm: "RPM" };
  const sum = { seconds: 5400, fuel: 12, energy: 48, load: 50, rpm: 1490 };
  const textsOf = (figures: readonly RunFigure[]) =>
    namedRunFigures(figures, sum, units).map(({ name, value }) => `${name} ${value}`);
  expect({
    now: readings,
    day: [today!.figures.join(), today!.charts.join()],
    [lastRun!.title]: textsOf(lastRun!.figures),
    critical: textsOf(critical!.figures),
    event: activity!.textOf(event, thing),
  }).toEqual(expected);
});

it.each([
  ["default", template17View, "sum of enrg (Meter),fuel,sum of fuel_consumption"],
  ["variant", template24View, "sum of enrg (Meter),fuel,fuel_consume"],
  ["compressor", compressorView, "rpm,enrg,sum of fuel_consume,sum of calculated_runhour"],
])("the trends of the %s view, and which show sums of a day", (_name, viewOf, expected) => {
  const keys = ["mc_st", "rpm", "enrg", "fuel", "fuel_consume", "fuel_consumption", "calculated_runhour"];
  const { trends } = viewOf(thingWith(keys), pageWith());
  const titles = trends?.map(({ title, name, isSummed }) => (isSummed ? "sum of " : "") + (title ?? name));
  expect(titles?.join()).toBe(expected);
});

it.each([
  [["Fuel", "Fuel Filled"], "DG 1 - 25.5 L", "Fuel Filled - 25.50 L"],
  [["Fuel", "Fuel Filled"], "Mill - 2 - 25.5 L", "Fuel Filled - 25.50 L"],
  [["Fuel", "DG Status"], "DG 1 - 25", " - 25.00"],
  [["DG Status", "", "DG On"], "DG 1 - started now", "DG On"],
  [["Offline"], "Gone", "Offline"],
])("a tank's event with the tags %j and the message %j", (tags, message, expected) => {
  const thing = { ...thingWith([]), name: "Mill - 2" };
  const { activity } = fuelTankView(thing, pageWith());
  expect(activity?.textOf({ tags, message } as Event, thing)).toBe(expected);
});

it.each([
  ["default", template17View],
  ["variant", template24View],
  ["compressor", compressorView],
])("the %s view lists active faults alone, or all, as the user last chose", (_name, viewOf) => {
  const page = { ...pageWith(fullPlan), user_id: 3 };
  const faults = () => viewOf(thingWith(["fuel"]), page).faults!;
  const begins = [false, true, false].map((onlyActive) => {
    faults().onSwitch!(page, onlyActive);
    return faults().onlyActive!(page);
  });
  expect(begins).toEqual([false, true, false]);
});
