import type { PageProps } from "@/data/access";
import { getMissionList } from "@/data/endpoints/data";
import { getClientThingsList } from "@/data/endpoints/things";
import { listOf } from "@/data/lenient";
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
    ResultsPerPage: 1000,
    task_type: 1,
    thing_list: things.map(({ id }) => id),
    GetDetails: true,
  });
  return { category_name, things, range, mission: await replyOf(request) };
}
