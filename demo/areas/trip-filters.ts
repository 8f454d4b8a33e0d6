/*
 * Turns the trip view's query into filters for things and for trips. `thingTests` and `tripTests`
 * map query keys to tests, and `filterBy` applies those whose key has a value; a subject has to
 * pass them all. Many tests end in `numberPasses` or `textPasses`, which read an operator and a
 * value out of the filter text. The tags, purpose and figures of a trip are worked out here as
 * well, so that what is filtered and what is shown agree.
 */
import { CustomerSpecificIds } from "@/data/access";
import type { ParameterAttribute } from "@/data/records";
import type { Asset } from "../world/asset";
import { dayOf, HOUR, startOfDay } from "../world/calendar";
import { now } from "../world/clock";
import { type Make, makeNames } from "../world/makes";
import { type AssetRun, figureOf } from "../world/missions";

export const tagOptions = [
  { tag_id: 1, tag_name: "Night", tag_color: "geekblue" },
  { tag_id: 2, tag_name: "Long", tag_color: "purple" },
];

export function tagsOf({ asset, run }: AssetRun): number[] {
  // Hours count from midnight in the customer's time zone. A trip that begins at 22:30 gives 22.5
  // and so tag 1; if it has lasted 5 hours it gets tag 2 as well. Exactly 4 hours aren't long yet.
  const midnight = startOfDay(asset.customer.timezone, dayOf(asset.customer.timezone, run.start));
  const hour = (run.start - midnight) / HOUR;
  return [...(hour < 6 || hour >= 21 ? [1] : []), ...(endOf(run) - run.start > 4 * HOUR ? [2] : [])];
}

/**
 * The minute of the start picks one, so a trip keeps its purpose from call to call. A start at 600
 * seconds is minute 10, and 10 % 3 = 1 gives `sales_demo`.
 */
const purposes = ["customer_test_drive", "sales_demo", "internal_use"];

/** Only test drives have one. */
export const purposeOf = ({ asset, run }: AssetRun) =>
  CustomerSpecificIds.testDriveVendors.some((id) => id === asset.customer.vendor_id)
    ? purposes[Math.floor(run.start / 60) % purposes.length]
    : undefined;

/** A trip that still goes on counts as far as it has come. */
export const endOf = (run: AssetRun["run"]) => Math.min(run.end, now());

/**
 * A figure that isn't there counts as 0, so the filter `empty` finds such trips.
 */
export const valueOf = ({ asset, run }: AssetRun, key: string, attribute: ParameterAttribute) =>
  Number(figureOf(asset, key, run.start, endOf(run), [attribute])[attribute] ?? 0);

function split(filter: string): [operator: string, given: string] {
  // Only the first underscore separates: "contains_a_b" gives "contains" and "a_b".
  const [operator = "", ...given] = filter.split("_");
  return [operator, given.join("_")];
}

/** A filter such as ">=_12" or "between_3,7". */
function numberPasses(known: unknown, filter: string): boolean {
  // What is missing or no number counts as 0, and so as empty.
  const value = Number(known) || 0;
  const [operator, given] = split(filter);
  // A single number serves as both ends, so "between_5" means exactly 5. With "between_3,7", both
  // 3 and 7 still pass.
  const [first = 0, second = first] = given.split(",").map(Number);
  if (filter === "empty") return value === 0;
  if (filter === "notEmpty") return value !== 0;
  if (operator === "between") return value >= first && value <= second;
  if (operator === ">=") return value >= first;
  if (operator === "<=") return value <= first;
  if (operator === ">") return value > first;
  // Whatever operator isn't named above means equality.
  return operator === "<" ? value < first : value === first;
}

/** A filter such as "contains_hal", against all the names that a value has. */
function textPasses(names: (string | undefined)[], filter: string): boolean {
  const texts = names.flatMap((name) => (name ? [name.toLowerCase()] : []));
  // The filter is put in lower case like the names, which is why `notEmpty` is looked for as
  // `notempty`.
  const [operator, given] = split(filter.toLowerCase());
  if (operator === "empty" || operator === "notempty") return (texts.length === 0) === (operator === "empty");
  // Operators that begin with `is` want a whole name, the others a part of one: "contains_hal"
  // finds "Challenger", "is_hal" doesn't.
  const isFound = texts.some((text) => (operator.startsWith("is") ? text === given : text.includes(given)));
  // `not` in the operator turns the result round, so then none of the names may match.
  return isFound !== operator.includes("not");
}

type Tests<Subject> = Record<string, (subject: Subject, filter: string) => boolean>;

const detail = (key: string) => (asset: Asset, filter: string) => numberPasses(asset.details()[key], filter);

const thingTests: Tests<Asset> = {
  // This test and the next take a bare id, without an operator.
  category_id: ({ category }, id) => category === Number(id),
  vendor_id: ({ customer }, id) => customer.vendor_id === Number(id),
  thing_make(asset, filter) {
    const { make } = asset.details();
    // The stored key and the readable name both count, so a filter may use either.
    return textPasses([make, makeNames[make as Make]], filter);
  },
  thing_model: (asset, filter) => textPasses([asset.details().model], filter),
  thing_kva: detail("kva"),
  thing_tankCapacity: detail("capacity"),
  thing_power_factor: detail("power_factor"),
  // The whole filter is compared: a phase of 3 passes for "is_3" and for nothing else.
  dg_phase: (asset, filter) => filter === `is_${String(asset.details()["dg_phase"])}`,
  // Sums from commissioning until now and compares in hours. A thing that can't sum counts as 0.
  lifetime_runhour: ({ behaviour, commissioned }, filter) =>
    numberPasses((behaviour.sum?.("calculated_runhour", commissioned, now()) ?? 0) / HOUR, filter),
};

/**
 * The figure is divided by `unit` before it is compared. With HOUR, 7200 seconds become 2 and pass
 * ">=_2".
 */
const figure =
  (key: string, attribute: ParameterAttribute, unit = 1) =>
  (trip: AssetRun, filter: string) =>
    numberPasses(valueOf(trip, key, attribute) / unit, filter);

const tripTests: Tests<AssetRun> = {
  order_purpose: (trip, purpose) => purposeOf(trip) === purpose,
  tags(trip, filter) {
    // Each number in the filter is a wanted tag, and one match is enough: "1,2" passes a trip that
    // has only tag 2.
    const wanted = filter.match(/\d+/g)?.map(Number) ?? [];
    return filter === "empty" ? tagsOf(trip).length === 0 : tagsOf(trip).some((id) => wanted.includes(id));
  },
  calculated_runhour: figure("calculated_runhour", "sum", HOUR),
  fuel_filled: figure("fuel_filled", "sum"),
  fuel_theft: figure("fuel_theft", "sum"),
  fuel_consumption: figure("fuel_consumption", "sum"),
  calculated_energy: figure("calculated_energy", "sum"),
  load_percentage: figure("load_percentage", "avg"),
  peak_load: figure("load_percentage", "max"),
};

const filterBy =
  <Subject>(tests: Tests<Subject>) =>
  (subjects: Subject[], query: URLSearchParams) => {
    // Only keys of the table are looked at, so paging and sorting keys in the same query do no
    // harm. An absent or empty value sets no condition.
    const asked = Object.entries(tests).filter(([name]) => query.get(name));
    return subjects.filter((subject) => asked.every(([name, passes]) => passes(subject, query.get(name)!)));
  };

/** What the trip view's filters leave of some things, and of their trips. */
export const filterThings = filterBy(thingTests);
export const filterTrips = filterBy(tripTests);
