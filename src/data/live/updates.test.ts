/*
 * Checks how live messages are worked into data that a page has already loaded: the newest values
 * of things, their details and fillings, daily rows, chart points and the list of activity. Most
 * cases load a small state, send one or more messages and compare the outcome.
 * `realTimeDrawerFunc` changes its rows in place and is judged by them, while the functions for
 * details, chart series and activity events hand back the very same object when a message changes
 * nothing, which `toBe` checks. The user's zone is set once for all tests, since days and hours
 * are cut by it.
 */
import { beforeAll, describe, expect, it } from "vitest";
import { lastFillOf } from "../generator-figures";
import type { DetailsUpdate, Event, LatestDataRecord, Thing, ThingDataRow } from "../records";
import type { SeriesByThing } from "../series";
import { setUserZone } from "../time";
import { getActivityData } from "./activity";
import { findByThing, renewList } from "./lookup";
import type { LatestRow } from "./run-state";
import { ofLastDay, payloadAggrDataFunc, payloadRawDataFunc } from "./series";
import {
  addLiveEvents,
  noteFillings,
  realTimeDrawerFunc,
  replaceDailyRows,
  updateEntityDetails,
} from "./updates";

// Half an hour off, so that neither UTC's days nor its hours would do.
beforeAll(() => setUserZone("Asia/Kolkata"));
/**
 * Seconds since the epoch for a wall-clock time in the zone set above. Midnight of "2024-01-12" is
 * therefore 18:30 UTC on the 11th. The offset here and the zone must agree, or the expected days
 * and hours shift.
 */
const at = (text: string) => Date.parse(`${text}+05:30`) / 1000;

/**
 * The two differ in kind and in the one parameter each lists. Merging lets in only listed
 * parameters, apart from the fuel rule, so these lists decide which sent values arrive below.
 */
const things: Thing[] = [
  { id: 1, name: "Generator", category: 18, parameters: [{ key: "vbat", name: "vbat" }] },
  { id: 2, name: "Tank", category: 71, parameters: [{ key: "fuel", name: "fuel" }] },
];
const message = (thing_id: number, data: LatestDataRecord["data"], time = 9): LatestDataRecord => ({
  thing_id,
  time,
  type: "raw",
  data,
});

describe("values of a thing", () => {
  const sent = { vbat: 13, fuel: 40, fuel_raw: 38, other: 1 };
  const old = { vbat: 12, temp: 80 };
  // Replacing takes the whole message, while merging keeps `temp` and drops the unlisted `other`.
  // With "generators", thing 1 gets `fuel` 38 from `fuel_raw` although it lists no fuel, and the
  // tank keeps to the plain 40. With "always", the tank takes 38 as well.
  it.each([
    [1, "replace", undefined, sent],
    [1, "merge", "never", { vbat: 13, temp: 80 }],
    [1, "merge", "generators", { vbat: 13, temp: 80, fuel: 38 }],
    [2, "merge", "generators", { vbat: 12, temp: 80, fuel: 40 }],
    [2, "merge", "always", { vbat: 12, temp: 80, fuel: 38 }],
  ] as const)("thing %s takes them by %s, fuel %s", (id, mode, fuel, data) => {
    const rows: LatestRow[] = [1, 2].map((thing_id) => ({ thing_id, time: 1, data: { ...old } }));
    // Thing 99 has no row, so its message must neither add one nor touch the others.
    realTimeDrawerFunc(rows, [message(id, sent), message(99, sent)], things, { mode, fuel });
    expect(findByThing(rows, id)).toEqual({ thing_id: id, time: 9, data });
    // With ids 1 and 2, `3 - id` is the other thing, whose row has to stay as it was.
    expect(findByThing(rows, 3 - id)).toMatchObject({ time: 1, data: old });
  });

  it("the last start of a vehicle is known as long as it tells of one", () => {
    const rows: LatestRow[] = [{ thing_id: 1, time: 1, data: old }];
    const movement = { start_time: 5, status_changes: { mc_st: { old: 0, new: 1 } } };
    const hear = (more: Partial<LatestDataRecord>) =>
      realTimeDrawerFunc(rows, [{ ...message(1, sent), ...more }], things, { mode: "merge" });
    hear(movement);
    expect(rows[0]).toMatchObject(movement);
    // A message without these fields clears them, even when merging: an earlier start must not
    // outlive the message that told of it.
    hear({});
    expect(rows[0]).toMatchObject({ start_time: undefined, status_changes: undefined });
  });

  // Times are compared in whole seconds. 99 after 100 is dropped, but a second message at 100 is
  // taken, as one second may bring several. A row at 2 ** 33 seconds lies centuries ahead; if it
  // were compared like the rest, it would block each real reading, so 100 replaces it.
  it.each([
    ["an older reading changes nothing", 100, 99, false],
    ["another of the same second counts", 100, 100, true],
    ["a row from the future gives way", 2 ** 33, 100, true],
  ])("%s", (_, shown, time, isNews) => {
    const rows: LatestRow[] = [{ thing_id: 1, time: shown, data: old }];
    const late = message(1, { vbat: 9 }, time);
    // The return value holds just the messages that were taken, so a caller can tell news from
    // late arrivals.
    expect(realTimeDrawerFunc(rows, [late], things, { mode: "replace" })).toEqual(isNews ? [late] : []);
    expect(rows[0]).toMatchObject(isNews ? { time, data: { vbat: 9 } } : { time: shown, data: old });
  });

  it("never gives another thing's entry, also when a list was cut or sorted in place", () => {
    const list = [...things, { id: 3, name: "Third", category: 18 }];
    expect(findByThing(list, "3")?.name).toBe("Third");
    const renewed = renewList(list);
    // The lookups before and after this cut use the same array. Thing 2 moves from place 1 to
    // place 0, so a place remembered from before would give the wrong entry. `renewed` still finds
    // thing 1, as it is a list of its own.
    list.splice(0, 1);
    expect(findByThing(list, 2)?.name).toBe("Tank");
    expect(findByThing(list, 1)).toBeUndefined();
    expect(findByThing(renewed, 1)?.name).toBe("Generator");
    renewed.reverse();
    expect([1, 2, 3].map((id) => findByThing(renewed, id)?.name)).toEqual(["Generator", "Tank", "Third"]);
  });
});

// The known filling is 10 litres at time 5. The event at 8 takes its place with 20 litres; the one
// at 4 is older and leaves 10 at 5. The event names its thing by the text "1", which has to match
// the numeric id.
it.each([
  ["a filling is the last one", { generated_at: 8 }, 20, 8],
  ["an older one isn't", { generated_at: 4 }, 10, 5],
  ["that of another thing isn't", { entity_id: 2 }, 10, 5],
  ["another event isn't", { tags: ["Fuel", "Fuel Drained"] }, 10, 5],
])("%s", (_name, more, litres, at) => {
  const latest_events = { tags: { "Fuel Filled": { data: { fuel_filled: 10, fuel: 30 }, event_time: 5 } } };
  const event = {
    entity_type: "thing",
    entity_id: "1",
    generated_at: 8,
    tags: ["Fuel", "Fuel Filled"],
    details: { data: { fuel_filled: 20 } },
    ...more,
  };
  const noted = noteFillings({ status: "success", things: [{ ...things[0]!, latest_events }, things[1]!] }, [
    event,
  ]);
  expect(lastFillOf(noted.things![0])).toMatchObject({ litres, at });
});

it("a filled chamber of a tanker is noted beside the truck's own tank", () => {
  const known = { "Fuel Filled": { data: { fuel_filled: 10 }, event_time: 5 } };
  const event = { entity_type: "thing", entity_id: 1, generated_at: 8, tags: ["Fuel", "Fuel Filled C2"] };
  const data = { fuel_filled_c2: 1500 };
  const noted = noteFillings({ things: [{ ...things[0]!, latest_events: { tags: known } }] }, [
    { ...event, details: { data } },
  ]);
  // Fillings are kept by tag, so the chamber's entry joins the tank's instead of replacing it. Its
  // `event_time` is the event's `generated_at`.
  expect(noted.things![0]!.latest_events).toEqual({
    tags: { ...known, "Fuel Filled C2": { data, event_time: 8 } },
  });
});

it("changed details reach only their thing and keep the rest of it", () => {
  const commands = { dg_start: { status: "allowed" }, dg_stop: { status: "disallowed" } } as const;
  const totalData = {
    things: [{ ...things[0]!, commands, thing_details: { make: "A", kva: 20 } }, things[1]!],
  };
  const details = {
    commands: { dg_start: { status: "in_process" } },
    thing_details: { kva: 25 },
  } as const satisfies DetailsUpdate["details"];
  // Nested groups are merged by key: `dg_start` changes while `dg_stop` stays, and `kva` becomes
  // 25 beside the old `make`. The other thing remains the same object, and the data passed in
  // isn't altered.
  const changed = updateEntityDetails(totalData, { entity_type: "thing", entity_id: "1", details });
  expect(changed.things[0]).toMatchObject({
    name: "Generator",
    commands: { dg_start: { status: "in_process" }, dg_stop: { status: "disallowed" } },
    thing_details: { make: "A", kva: 25 },
  });
  expect(changed.things[1]).toBe(things[1]);
  expect(totalData.things[0]!.commands).toBe(commands);
  // Nobody takes its name or kind from a thing.
  const empty = { name: "", category: null } as never;
  const kept = updateEntityDetails(totalData, { entity_type: "thing", entity_id: 1, details: empty });
  expect(kept.things[0]).toEqual(totalData.things[0]);

  // Each of these has nothing to apply: no update at all, an id that is no number, another kind of
  // entity, a thing that isn't loaded, and an update without details.
  for (const ignored of [
    undefined,
    { entity_type: "thing", entity_id: "abc", details },
    { entity_type: "service", entity_id: 1, details },
    { entity_type: "thing", entity_id: 99, details },
    { entity_type: "thing", entity_id: 1 },
  ]) {
    expect(updateEntityDetails(totalData, ignored)).toBe(totalData);
  }
});

const battery = { key: "vbat", name: "Battery" };
const stop = { key: "stop", name: "Stop", type: "fault" };
const oil = { key: "oil", name: "Oil" };

// Entries are merged, not swapped: `stop` gains a value and keeps its name and type. An entry
// without a key is matched by its position, so `{ value: 5 }` at place 0 goes to the battery. Only
// `isWhole` lets a missing entry remove a known one.
it.each<[string, object[], object[], Partial<DetailsUpdate>?]>([
  ["an entry changes the one of its key", [{ key: "stop", value: 1 }], [battery, { ...stop, value: 1 }]],
  ["a nameless one changes the one in its place", [{ value: 5 }], [{ ...battery, value: 5 }, stop]],
  ["a new one comes last", [oil], [battery, stop, oil]],
  ["what a list loaded anew lacks is gone", [stop], [stop], { isWhole: true }],
])("in the lists of changed details, %s", (_name, parameters, expected, more) => {
  const totalData = { things: [{ ...things[0]!, parameters: [battery, stop] }] };
  const details = { parameters } as DetailsUpdate["details"];
  const changed = updateEntityDetails(totalData, { entity_type: "thing", entity_id: 1, details, ...more });
  expect(changed.things[0]!.parameters).toEqual(expected);
});

it("a thing that came without a list gets its first entries", () => {
  const details = { parameters: [oil] } as DetailsUpdate["details"];
  const totalData = { things: [{ id: 1, name: "New", category: 18 }] };
  const changed = updateEntityDetails(totalData, { entity_type: "thing", entity_id: 1, details });
  expect(changed.things[0]).toMatchObject({ name: "New", parameters: [oil] });
});

it("daily values replace the row of their thing's day, within the window shown", () => {
  const row = (thing_id: number, time: number, sum: number): ThingDataRow => ({
    thing_id,
    time,
    parameter_values: { enrg: { sum } },
  });
  const daily = (thing_id: number, time: number, sum: number) => ({
    thing_id,
    time,
    data: { enrg: { sum } },
  });
  const rows = [row(1, at("2024-01-12T00:00"), 1), row(2, at("2024-01-12T00:00"), 2)];
  const [from, upto] = [at("2024-01-12T00:00"), at("2024-01-13T23:59")];
  // The message of 23:50 falls on the 12th and replaces thing 1's row where it stands, taking over
  // the message's time. The one of 00:10 opens the 13th and is added at the end; the one of the
  // 14th lies past `upto` and is left out. By UTC days, the first two would share the 12th, and
  // the loaded rows would belong to the 11th.
  const changed = replaceDailyRows(
    rows,
    [
      daily(1, at("2024-01-12T23:50"), 3),
      daily(1, at("2024-01-13T00:10"), 4),
      daily(2, at("2024-01-14T00:10"), 5),
    ],
    from,
    upto,
  );
  expect(changed).toEqual([row(1, at("2024-01-12T23:50"), 3), rows[1], row(1, at("2024-01-13T00:10"), 4)]);
  // Rows that haven't loaded stay `undefined`; a live value doesn't start a list that would pass
  // for the full one.
  expect(replaceDailyRows(undefined, [daily(1, from, 3)], from, upto)).toBeUndefined();
  // Hours are told apart, and what a message doesn't tell may stay.
  const rnhr = { sum: 5 };
  const hourly = ["T00:20", "T01:10"].map((time) => ({
    thing_id: 1,
    time: at(`2024-01-12${time}`),
    data: { rnhr },
  }));
  // 00:20 lies in the hour of thing 1's row at 00:00, so `rnhr` joins its `enrg`; without merging,
  // `enrg` would be lost. 01:10 is in the next hour and gets a row of its own.
  expect(replaceDailyRows(rows, hourly, from, upto, { unit: "hour", isMerged: true })).toEqual([
    { thing_id: 1, time: at("2024-01-12T00:20"), parameter_values: { enrg: { sum: 1 }, rnhr } },
    rows[1],
    { thing_id: 1, time: at("2024-01-12T01:10"), parameter_values: { rnhr } },
  ]);
});

describe("chart points", () => {
  const minutes = (...times: number[]) => times.map((time) => [time * 1000, 1] as [number, number]);
  it("a live reading takes its place in time, once", () => {
    // The last point has no value and stands at 900 seconds, later than the readings below. A
    // reading must be placed before it, so simply appending would break the order of time.
    const end: [number, null] = [900_000, null];
    const series: SeriesByThing = { 1: { fuel: [...minutes(60, 180), end], mc_st: [], vbat: minutes(60) } };
    const add = (time: number, data: LatestDataRecord["data"], zeroCounts = false) =>
      payloadRawDataFunc(series, message(1, data, time), 1, ["fuel", "mc_st"], { fuel: true, zeroCounts });
    // 240 goes between 180 and 900, with 38 from `fuel_raw`. `vbat` was sent and is loaded too,
    // but it isn't among the keys asked for, so its points stay.
    expect(add(240, { fuel: 40, fuel_raw: 38, vbat: 2 })).toEqual({
      1: { fuel: [...minutes(60, 180), [240_000, 38], end], mc_st: [], vbat: minutes(60) },
    });
    expect(add(120, { fuel: "41" })![1]!["fuel"]).toEqual([
      ...minutes(60),
      [120_000, 41],
      ...minutes(180),
      end,
    ]);
    // 180 is already there, so its point is replaced and the length stays at three.
    expect(add(180, { fuel: 2 })![1]!["fuel"]).toEqual([...minutes(60), [180_000, 2], end]);
    // Without `zeroCounts`, neither the empty text nor 0 is a reading. Nothing changes, and the
    // same series object is returned.
    expect(add(240, { fuel: "", mc_st: 0 })).toBe(series);
    expect(add(240, { mc_st: 0 }, true)![1]!["mc_st"]).toEqual([[240_000, 0]]);
    expect(add(240, { temp: 2 }, true)).toBe(series);
    expect(payloadRawDataFunc(series, message(2, { fuel: 1 }), 1, ["fuel"])).toBe(series);
  });

  it("a chart of the last day lets go of what is older than a day before its newest reading", () => {
    const day = 86_400;
    const points = minutes(0, 60, 120, day + 60);
    // The newest point is at a day and 60 seconds, so the limit is 60: the point at 0 goes and the
    // one exactly at the limit stays.
    expect(ofLastDay(points)).toEqual(minutes(60, 120, day + 60));
    expect(ofLastDay(minutes(0, day))).toEqual(minutes(0, day));
    expect(ofLastDay([])).toEqual([]);
  });

  // 14:20 updates the point of 14:00 at place 1, while 15:05 finds no point in its hour and goes
  // in before 16:00. For the day, all three points belong to the 12th, and the first of them is
  // the one updated. 00:05 begins the 13th and comes last.
  it.each([
    ["hour", "2024-01-12T14:20", 1],
    ["hour", "2024-01-12T15:05", 2],
    ["day", "2024-01-12T23:59", 0],
    ["day", "2024-01-13T00:05", 3],
  ] as const)("a value of the %s at %s stands at place %s", (unit, time, place) => {
    const starts = ["2024-01-12T00:00", "2024-01-12T14:00", "2024-01-12T16:00"].map((text) => at(text));
    const series: SeriesByThing = { 1: { enrg: minutes(...starts) } };
    const live = { thing_id: 1, time: at(time), data: { enrg: { sum: 7, avg: 3 } } };
    const pointsOf = (attribute: "sum" | "avg") =>
      payloadAggrDataFunc(series, live, 1, "enrg", attribute, unit)![1]!["enrg"]!;
    const points = pointsOf("sum");
    // The updated point carries the time of the message, not the start of its hour or day.
    expect([points[place], pointsOf("avg")[place]]).toEqual([
      [at(time) * 1000, 7],
      [at(time) * 1000, 3],
    ]);
    // Places 2 and 3 are the cases where a point was added; the other two replace one.
    expect(points).toHaveLength(place === 2 || place === 3 ? 4 : 3);
  });
});

it("the activity of things is newest first and of each thing limited; live events come in front", () => {
  const event = (entity_id: number | string, generated_at: number, ...tags: string[]): Event => ({
    entity_id,
    entity_type: "thing",
    generated_at,
    tags,
    details: { rule_template_name: `rule ${generated_at}` },
  });
  // Sites are numbered like things.
  const ofSite = { ...event(1, 3), entity_type: "site" };
  const loaded = [event(1, 1), event(2, 2), event(2, 3, "Fuel"), event(1, 0), event(9, 2), ofSite];
  const list = addLiveEvents({ events: loaded, event_types: [] }, [
    event("1", 4),
    { ...event("1", 5), type: "1" },
  ]);
  const { events } = list;
  expect(events[0]!.type).toBe(1);
  // A list that was on its way when they came may hold them already.
  expect(addLiveEvents(list, [{ ...event("1", 5), type: 1 }])).toBe(list);
  // The same happens again, or to another one at the same time.
  for (const news of [{ generated_at: 6 }, { entity_id: 2 }, { type: 2 }]) {
    const another = { ...events[0]!, ...news };
    expect(addLiveEvents(list, [another]).events).toEqual([another, ...events]);
  }
  // Live events are put in front with the newest first, 5 before 4, and the loaded ones keep the
  // order they came in. Sorting by time is left to `getActivityData`.
  expect(events.map(({ generated_at }) => generated_at)).toEqual([5, 4, 1, 2, 3, 0, 2, 3]);
  const items = getActivityData(events, [1, 2], things, {
    formatDate: (time) => `at ${time}`,
    keep: ({ tags }, thing) => thing?.category !== 71 || tags!.includes("Fuel"),
    limit: 3,
  });
  // Thing 1 has events at 5, 4, 1 and 0, and the limit of 3 drops the last. The tank keeps only
  // its event tagged "Fuel". Thing 9 wasn't asked for, and the site's event must not pass for
  // thing 1's, though both have the id 1.
  expect(items).toEqual([
    { name: "Generator", event: "rule 5", type: 1, tags: [], unixDate: 5, date: "at 5" },
    { name: "Generator", event: "rule 4", tags: [], unixDate: 4, date: "at 4" },
    { name: "Tank", event: "rule 3", tags: ["Fuel"], unixDate: 3, date: "at 3" },
    { name: "Generator", event: "rule 1", tags: [], unixDate: 1, date: "at 1" },
  ]);
  // Without a limit given, a hundred events of one thing all come through.
  const busyDay = Array.from({ length: 100 }, (_, minute) => event(1, minute));
  expect(getActivityData(busyDay, [1, 2], things, { formatDate: String })).toHaveLength(100);
});
