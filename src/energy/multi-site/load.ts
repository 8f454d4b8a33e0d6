/*
 * Fetches what the dashboard shows: the things that stand at a site, the work orders, and daily
 * values of sites and generators. Replies pass through replyOf and listOf before other code sees
 * them. The things come first, since the requests for generator and asset days take their ids from
 * them; the days of the sites need only siteIds.
 */
import { getSitesParameterData } from "@/data/endpoints/data";
import { getServicesList } from "@/data/endpoints/services";
import { getClientThingsList } from "@/data/endpoints/things";
import { listOf } from "@/data/lenient";
import { getThingRows, inUserDays } from "@/data/live";
import { AggregationPeriod, type Thing } from "@/data/records";
import type { ClientApplication } from "@/data/requests/endpoint";
import { replyOf } from "@/data/requests/outcome";
import type { QueryValues } from "@/data/requests/send";
import { current, type TimeRange } from "@/data/time";
import type { Metrics } from "./breakup";
import { getSiteThingCategories, idsOf, isEnergyAsset, isGenerator } from "./site-things";
import { ENERGY, FUEL, MAINS_ENERGY, RUN_TIME } from "./sums";
import { siteIds } from "./territories";

/** Milliseconds until things and work orders are asked for again, and until the sums of days are. */
export const LISTS_EVERY = 60_000;
/**
 * One hour, as 60 * 60 * 1000; SiteAssetKpiWidget hands it to Asking.
 */
export const FIGURES_EVERY = 3_600_000;

/** A thing that stands at no site counts nowhere. */
export async function loadSiteThings(ids: ClientApplication) {
  // The site id is turned into a number because the counts compare it with siteIds by ===. A
  // missing id becomes NaN and an id of 0 stays 0, and the filter drops both.
  const reply = await replyOf(getClientThingsList(ids));
  const things = listOf(reply.things)
    .map((thing) => ({ ...thing, site_id: Number(thing.site_id) }))
    .filter(({ site_id }) => site_id);
  // Only categories that one of the remaining things belongs to are kept.
  return { things, categories: getSiteThingCategories(listOf(reply.things_categories), things) };
}

export type SiteThings = Awaited<ReturnType<typeof loadSiteThings>>;

async function loadIssues({ client_id }: ClientApplication, which: QueryValues) {
  return listOf(
    (
      await replyOf(
        getServicesList(client_id, { lite: true, type: "issue", associated_with: "site", ...which }),
      )
    ).data,
  );
}

export const loadOpenOrders = (ids: ClientApplication) => loadIssues(ids, { status: "open" });

/**
 * No status is given here, so the orders of the range are not limited to open ones.
 */
export const loadOrders = (ids: ClientApplication, [from, upto]: TimeRange) =>
  loadIssues(ids, { start_time: from, end_time: upto });

export const loadSiteDays = ({ client_id, application_id }: ClientApplication, range: TimeRange) =>
  inUserDays(range, async ([from_time, upto_time]) => {
    const request = getSitesParameterData(
      { client_id, application_id },
      {
        data_type: "aggregate",
        aggregation_period: AggregationPeriod.day,
        parameters: [MAINS_ENERGY],
        parameter_attributes: ["sum"],
        from_time,
        upto_time,
        sites: siteIds,
      },
    );
    return listOf((await replyOf(request)).data);
  });

/**
 * Both attributes are asked for, as the load is read as an average and the other parameters as
 * sums. Without keys there is nothing to ask, and the answer is an empty list.
 */
export const loadGeneratorDays = async (
  ids: ClientApplication,
  generators: readonly Thing[],
  range: TimeRange,
  keys: string[],
) =>
  keys.length > 0
    ? getThingRows(ids, idsOf(generators), range, AggregationPeriod.day, keys, ["sum", "avg"])
    : [];

/**
 * All three lists cover the same current month and are requested side by side; if one request
 * fails, the whole call fails.
 */
export async function getDgMetricsData(ids: ClientApplication, things: readonly Thing[]): Promise<Metrics> {
  const month = current("month");
  const daysOf = (some: readonly Thing[], keys: string[]) =>
    getThingRows(ids, idsOf(some), month, AggregationPeriod.day, keys, ["sum"]);
  const [dg, energy, sites] = await Promise.all([
    daysOf(things.filter(isGenerator), [RUN_TIME, ENERGY, FUEL]),
    daysOf(things.filter(isEnergyAsset), [ENERGY]),
    loadSiteDays(ids, month),
  ]);
  return { dg, energy, sites };
}
