import { getClientRentalOrders } from "@/data/endpoints/rental";
import { getClientThingsList } from "@/data/endpoints/things";
import { listOf } from "@/data/lenient";
import { getAllEvents, getAllRuns } from "@/data/live";
import type { Event, RentalOrder, Thing } from "@/data/records";
import type { ClientApplication } from "@/data/requests/endpoint";
import { replyOf } from "@/data/requests/outcome";
import { now, type TimeRange } from "@/data/time";
import { getRentedDays, type RentedDays } from "../rented-days";
import { runFigures } from "./run-figures";
import { requestsOf } from "./windows";

const ORDERS_AT_ONCE = 25;
const MOST_VIOLATIONS = 500;
const VIOLATION = 1;

export interface OrderRow extends RentalOrder {
  id: number;
  serial_no: string;
}

/** The newest first, numbered down from the count of all the client's orders. */
function orderRowsOf(orders: readonly RentalOrder[], firstSerial: number): OrderRow[] {
  return [...orders]
    .sort((one, other) => (other.start_date ?? 0) - (one.start_date ?? 0))
    .map((order, place) => ({ ...order, id: order.order_id, serial_no: `Rental ${firstSerial - place}` }));
}

export async function getClientOrdersList(ids: ClientApplication, page: number, pageSize: number) {
  const askedAt = now();
  const { data } = await replyOf(getClientRentalOrders(ids, { page_no: page, results_per_page: pageSize }));
  const total = data?.total_order_count ?? 0;
  const rows = orderRowsOf(listOf(data?.orders), total - (page - 1) * pageSize);
  return { askedAt, page, pageSize, total, rows };
}

export const rentedDayKeys = ["calculated_runhour", "fuel_consumption"];

export const loadRentedDays = async (ids: ClientApplication, requests: readonly RentedDays[]) =>
  (await Promise.all(requests.map((request) => getRentedDays(ids, request, rentedDayKeys)))).flat();

export async function loadRuns(
  ids: ClientApplication,
  order_id: number,
  requests: readonly Omit<RentedDays, "rented">[],
) {
  const lists = await Promise.all(
    requests.map(({ things, range }) => getAllRuns(ids, things, range, { order_id })),
  );
  return runFigures(lists.flat());
}

/** A renter's orders can only be asked for by the page. */
async function findOrder(ids: ClientApplication, order_id: number, page = 1): Promise<OrderRow | undefined> {
  const { rows, total } = await getClientOrdersList(ids, page, ORDERS_AT_ONCE);
  const found = rows.find(({ id }) => id === order_id);
  const isLast = rows.length === 0 || page * ORDERS_AT_ONCE >= total;
  return found || isLast ? found : findOrder(ids, order_id, page + 1);
}

/** An address can name any time: of that there is only what belongs to the rental. */
export async function loadRentedRun(
  ids: ClientApplication,
  order_id: number,
  thing_id: number,
  named: TimeRange,
) {
  const [{ things }, order] = await Promise.all([
    replyOf(getClientThingsList(ids, { rental: true, order_id })),
    findOrder(ids, order_id),
  ]);
  const thing = things?.find(({ id }) => id === thing_id);
  const range = order && requestsOf(order, thing_id, named)[0]?.range;
  return thing && range && { thing, range };
}

type NamedThing = Pick<Thing, "id" | "name">;

/** What a message says before its time: the machine's name may hold an "at", too, as in "DG at Mill 2". */
function violationText({ message = "" }: Event, { name }: NamedThing): string {
  const start = message.startsWith(name) ? name : "";
  return start + message.slice(start.length).split(" at ")[0];
}

/** A thing's violations are all counted; of very many the newest are listed. */
export function violationsOf(events: readonly Event[], thing: NamedThing) {
  const own = events.filter(
    ({ type, entity_id }) => Number(type) === VIOLATION && Number(entity_id) === thing.id,
  );
  const listed = own
    .sort((one, other) => other.generated_at - one.generated_at)
    .slice(0, MOST_VIOLATIONS)
    .map((event, id) => ({ id, event: violationText(event, thing), generated_at: event.generated_at }));
  return { count: own.length, listed };
}

export async function loadViolations(
  ids: ClientApplication,
  order_id: number,
  thing: NamedThing,
  range: TimeRange,
) {
  return violationsOf(await getAllEvents(ids, range, { order_id }), thing);
}
