import { sumBy } from "es-toolkit";
import type { PageProps } from "@/data/access";
import { getMissionList } from "@/data/endpoints/data";
import { getClientThingsList } from "@/data/endpoints/things";
import { listOf, numberOf } from "@/data/lenient";
import { getAllRuns } from "@/data/live";
import { filterDgInIotThingsByProps } from "@/data/page-paths";
import { ThingCategoryId as Category, type MissionsReply, type Thing } from "@/data/records";
import { replyOf } from "@/data/requests/outcome";
import { toIsoTime, type TimeRange } from "@/data/time";

export type DeliveryKind = "fuel_dispenser" | "beacon";

export interface DeliveryData {
  category_name: DeliveryKind;
  things: Thing[];
  range: TimeRange;
  mission: NonNullable<MissionsReply["response"]>;
  /** Of all transactions of the period, where `mission` holds only the newest. */
  count?: number;
}

const kinds: Record<number, DeliveryKind | undefined> = {
  [Category.fuelDispenser]: "fuel_dispenser",
  [Category.beacon]: "beacon",
};

export const kindOf = ([first]: readonly Thing[]) => first && kinds[first.category];

/** Dispensers or beacons, whichever the list names first. */
export async function getCategoryThings(page: PageProps): Promise<Thing[]> {
  const { client_id, application_id } = page;
  const reply = await replyOf(getClientThingsList({ client_id, application_id }));
  const things = listOf(filterDgInIotThingsByProps(reply, page, "reports").things);
  const first = things.find(({ category }) => kinds[category]);
  return things.filter(({ category }) => category === first?.category);
}

const MOST_AT_ONCE = 1000;

/** The newest thousand transactions of the period, with the platform's sums. */
export async function fetchDeliveryData(
  { client_id, application_id }: PageProps,
  category_name: DeliveryKind,
  things: Thing[],
  range: TimeRange,
): Promise<DeliveryData> {
  const request = getMissionList({
    OrderBy: "desc",
    client_id,
    application_id,
    StartAfter: toIsoTime(range[0]),
    StartBefore: toIsoTime(range[1]),
    ResultsPerPage: MOST_AT_ONCE,
    task_type: 1,
    thing_list: things.map(({ id }) => id),
    GetDetails: true,
  });
  const mission = await replyOf(request);
  const sent = listOf(mission.Missions).length;
  const counted = sumBy(listOf(mission.trend), (day) => numberOf(day.parameter_values?.task_count) || 0);
  const count = sent >= MOST_AT_ONCE && counted > sent ? counted : undefined;
  return { category_name, things, range, mission, count };
}

/** The same with every transaction, for a file. */
export async function fetchWholeDeliveryData(...asked: Parameters<typeof fetchDeliveryData>) {
  const { count, ...data } = await fetchDeliveryData(...asked);
  if (!count) return data;
  const [{ client_id, application_id }, , things, range] = asked;
  const thing_ids = things.map(({ id }) => id);
  const Missions = await getAllRuns({ client_id, application_id }, thing_ids, range);
  return { ...data, mission: { ...data.mission, Missions } };
}
