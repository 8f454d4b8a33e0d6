/*
 * Answers the trip view with one page of trips and, if asked, a summary and a graph. `answerTrips`
 * filters the things, collects their runs in a time window, filters those and then sorts and cuts
 * the page. Count, summary and graph take all the runs that pass, while only those on the page
 * become missions.
 */
import { groupBy, sumBy } from "es-toolkit";
import type { Mission, MissionsReply, ParameterAttribute } from "@/data/records";
import { pageOf } from "../replies";
import type { Asset } from "../world/asset";
import { DAY, dayOf, startOfDay } from "../world/calendar";
import { missionOf, runsBegunIn, type AssetRun } from "../world/missions";
import { endOf, filterThings, filterTrips, purposeOf, tagOptions, tagsOf, valueOf } from "./trip-filters";

function sorted(runs: AssetRun[], query: URLSearchParams): AssetRun[] {
  // The key may carry an attribute, as in "fuel_consumption,sum". Apart from the end time, a key
  // without one sorts by the start, as does a missing key. The order is descending unless `asc` is
  // given.
  const [key = "", attribute] = (query.get("order_key") ?? "").split(",");
  const direction = query.get("order_by") === "asc" ? 1 : -1;
  const rank = (entry: AssetRun) => {
    if (key === "tsk_actual_end_time") return entry.run.end;
    return attribute ? valueOf(entry, key, attribute as ParameterAttribute) : entry.run.start;
  };
  // The rank is worked out once for each run and not again at each comparison.
  return runs
    .map((entry) => ({ entry, rank: rank(entry) }))
    .toSorted((a, b) => direction * (a.rank - b.rank))
    .map(({ entry }) => entry);
}

/**
 * A trip still going on is summed up to now, and a thing that can't sum adds 0.
 */
const total = (runs: AssetRun[], key: string) =>
  sumBy(runs, ({ asset, run }) => asset.behaviour.sum?.(key, run.start, endOf(run)) ?? 0);

function summaryOf(runs: AssetRun[]) {
  const runtime = total(runs, "calculated_runhour");
  const fuel = total(runs, "fuel_consumption");
  const energy = total(runs, "calculated_energy");
  const distance = total(runs, "distance_travelled");
  // The runtime is in seconds: 7200 makes 2 hours, and with 10 of fuel `fuel_cons_per_hr` is 5.
  const hours = runtime / 3600;
  // A set without an energy meter burns fuel, too.
  const ofMetered = total(
    runs.filter(({ asset }) => asset.behaviour.parameters.some(({ key }) => key === "calculated_energy")),
    "fuel_consumption",
  );
  // Nothing to divide by gives undefined, not Infinity or NaN. Energy is set against metered fuel
  // only: 240 of energy with 80 of 100 fuel metered gives 3, where all the fuel would give 2.4.
  const per = (over: number, under: number) => (under > 0 ? over / under : undefined);
  // `top_speed` reads at most the first 200 runs, whereas the sums take them all.
  return {
    total_trips: runs.length,
    total_runhour: runtime,
    total_fuel_consumed: fuel,
    total_energy: energy,
    fuel_cons_per_hr: per(fuel, hours),
    fuel_cons_per_kwh: per(ofMetered, energy),
    energy_gen_per_litre: per(energy, ofMetered),
    total_distance: distance,
    // Spelled so by the platform.
    avarage_speed: per(distance, hours),
    top_speed: runs.slice(0, 200).reduce((top, entry) => Math.max(top, valueOf(entry, "speed", "max")), 0),
    avg_trip_distance: per(distance, runs.length),
  };
}

function graphOf(runs: AssetRun[]) {
  // A run belongs to the local day on which it began, even if it goes on past midnight. The first
  // run of a group supplies the time zone for the start of that day.
  const days = groupBy(runs, ({ asset, run }) => dayOf(asset.customer.timezone, run.start));
  // Whole numbers as keys come in ascending order.
  return Object.entries(days).map(([day, ofDay]) => ({
    time: startOfDay(ofDay[0]!.asset.customer.timezone, Number(day)),
    runhour: total(ofDay, "calculated_runhour"),
    fuel_consumed: total(ofDay, "fuel_consumption"),
    distance_travelled: total(ofDay, "distance_travelled"),
  }));
}

/**
 * `Date.parse` gives milliseconds, while runs are timed in seconds: 60000 becomes 60.
 */
const secondsOf = (text: string | null, otherwise: number) => (text ? Date.parse(text) / 1000 : otherwise);

/** A page of the trips of some things that pass the trip view's filters. */
export function answerTrips(assets: Asset[], query: URLSearchParams, now: number): MissionsReply {
  const upto = secondsOf(query.get("start_before"), now);
  // The default window reaches back 30 days from its own end, which needn't be now.
  const from = secondsOf(query.get("start_after"), upto - 30 * DAY);
  // A partial trip began before the window and reaches into it.
  const earliest = query.get("partial_trip") === "true" ? from - DAY : from;
  // Things are filtered first, so runs are looked up only for those that remain.
  const begun = runsBegunIn(filterThings(assets, query), earliest, upto);
  // Drops runs that were over when the window opened. If it opens on day 10 and partial trips are
  // wanted, a run from 9.8 to 10.1 stays and one from 9.5 to 9.7 goes.
  const runs = filterTrips(
    begun.filter(({ run }) => run.end > from),
    query,
  );

  // Sorting has to come before paging, or each page would be in order only within itself.
  const missions: Mission[] = pageOf(sorted(runs, query), query, 25).map((entry) => ({
    ...missionOf(entry.asset, entry.run, true),
    Devices: [entry.asset.id],
    tags: tagsOf(entry),
    order_purpose: purposeOf(entry),
  }));
  // Spreading `false` adds nothing, so the last two fields are absent unless asked for.
  // `summary_parameters` need only be present, but `trip_graph` has to be `true`.
  return {
    response: {
      Status: "Success",
      Missions: missions,
      total_mission_count: runs.length,
      tag_options: tagOptions,
      ...(query.has("summary_parameters") && { trip_summary: summaryOf(runs) }),
      ...(query.get("trip_graph") === "true" && { graph_data: graphOf(runs) }),
    },
  };
}
