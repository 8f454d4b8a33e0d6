import { getClientRentalOrders, getClientThingsList, getEventsList, getMissionList } from "@/data/endpoints";
import { listOf } from "@/data/lenient";
import { getThingRows } from "@/data/live";
import { AggregationPeriod, type Event, type RentalOrder } from "@/data/records";
import type { ClientApplication } from "@/data/requests/endpoint";
import { replyOf } from "@/data/requests/outcome";
import { startOf, type TimeRange, toIsoTime } from "@/data/time";
import { runFigures } from "./run-figures";

export const RUNS_AT_ONCE = 50;
const MOST_VIOLATIONS = 500;
const VIOLATION = 1;

export interface OrderRow extends RentalOrder {
  id: number;
  serial_no: string;
}

/** The newest first, numbered down from the count of all the client's orders. */
export function orderRowsOf(orders: readonly RentalOrder[], firstSerial: number): OrderRow[] {
  return [...orders]
    .sort((one, other) => (other.start_date ?? 0) - (one.start_date ?? 0))
    .map((order, place) => ({ ...order, id: order.order_id, serial_no: `Rental ${firstSerial - place}` }));
}

export async function getClientOrdersList(ids: ClientApplication, page: number, pageSize: number) {
  const { data } = await replyOf(getClientRentalOrders({ ...ids, page, pageSize }));
  const total = data?.total_order_count ?? 0;
  return { page, pageSize, total, rows: orderRowsOf(listOf(data?.orders), total - (page - 1) * pageSize) };
}

type Requests = readonly { things: number[]; range: TimeRange }[];

export const dailyKeys = ["calculated_runhour", "fuel_consumption"];

/** A day's row bears the time of that day's start. */
export async function getThingDailyAggrData(ids: ClientApplication, requests: Requests) {
  const replies = requests.map(({ things, range: [from, upto] }) =>
    getThingRows(ids, things, [startOf("day", from), upto], AggregationPeriod.day, dailyKeys, ["sum"]),
  );
  return (await Promise.all(replies)).flat();
}

export async function loadRuns(ids: ClientApplication, order_id: number, requests: Requests) {
  const replies = requests.map(async ({ things, range: [from, upto] }) => {
    const request = getMissionList(
      {
        ...ids,
        OrderBy: "desc",
        StartAfter: toIsoTime(from),
        StartBefore: toIsoTime(upto),
        thing_list: things,
        ResultsPerPage: RUNS_AT_ONCE,
        task_type: 1,
        GetDetails: true,
      },
      `?order_id=${order_id}`,
    );
    return listOf((await replyOf(request)).Missions);
  });
  const lists = await Promise.all(replies);
  return { runs: runFigures(lists.flat()), isCut: lists.some(({ length }) => length >= RUNS_AT_ONCE) };
}

export async function loadRentedThing(ids: ClientApplication, order_id: number, thing_id: number) {
  const { things } = await replyOf(getClientThingsList(ids, `?rental=true&order_id=${order_id}`));
  return things?.find(({ id }) => id === thing_id);
}

export const getActivityData = (events: readonly Event[], thing_id: number) =>
  events
    .filter(({ type, entity_id }) => Number(type) === VIOLATION && Number(entity_id) === thing_id)
    .sort((one, other) => other.generated_at - one.generated_at)
    .slice(0, MOST_VIOLATIONS)
    .map(({ message = "", generated_at }, id) => ({ id, event: message.split(" at ")[0], generated_at }));

export async function loadViolations(
  ids: ClientApplication,
  order_id: number,
  thing_id: number,
  [from, upto]: TimeRange,
) {
  const query = `?get_details=true&generated_after=${from}&generated_before=${upto}&order_id=${order_id}`;
  return getActivityData(listOf((await replyOf(getEventsList(ids, query))).events), thing_id);
}
