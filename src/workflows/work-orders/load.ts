import { uniqBy } from "es-toolkit";
import { viewerOf } from "@/data/access";
import { getClientCustomersList } from "@/data/endpoints/customers";
import { getServicesList } from "@/data/endpoints/services";
import { getClientThingsList, getVendorThingsList } from "@/data/endpoints/things";
import { getClientUsersList } from "@/data/endpoints/users";
import { listOf } from "@/data/lenient";
import { fullNameOf, isActiveIn, type ServiceTicket } from "@/data/records";
import { type Failure, failureIn, outcomeOf, replyOf } from "@/data/requests/outcome";
import type { TimeRange } from "@/data/time";
import { type ListedType, workOrderKinds } from "./kinds";
import type { Viewer } from "./viewer";

export type WorkOrder = ServiceTicket & { type: ListedType; status: number };

/** The types that this user can choose from, in their order. */
export const offeredTypes = (viewer: Viewer): ListedType[] =>
  (Object.keys(workOrderKinds) as ListedType[]).filter((type) => workOrderKinds[type].isOffered(viewer));

export function initialType(viewer: Viewer): ListedType {
  const types = offeredTypes(viewer);
  return types.find((type) => workOrderKinds[type].isFirst) ?? types[0]!;
}

async function fetchOrders(client_id: number, type: ListedType, range?: TimeRange): Promise<WorkOrder[]> {
  const [start_time, end_time] = range ?? [];
  const { data } = await replyOf(getServicesList(client_id, { type, start_time, end_time }));
  return listOf(data).map((order) => ({ ...order, type, status: Number(order.status) || 0 }));
}

export const orderWithId = (orders: readonly WorkOrder[], id: string | undefined) =>
  orders.find((order) => String(order.id) === id);

/**
 * A link names a work order but not its type: where the first type lacks it, the others are tried. Without a
 * range the platform may leave out what is old.
 */
export async function fetchListHolding(
  client_id: number,
  types: readonly ListedType[],
  id?: string,
  range?: TimeRange,
) {
  const listed = async (type: ListedType) => ({ type, orders: await fetchOrders(client_id, type, range) });
  const first = await listed(types[0]!);
  if (!id || orderWithId(first.orders, id)) return first;
  const others = await Promise.all(types.slice(1).map(listed));
  return others.find(({ orders }) => orderWithId(orders, id)) ?? first;
}

export interface Choice {
  title: string;
  value: number;
  customer_id?: number;
  vendor_id?: number;
  /** A user who can't sign in any more. */
  isInactive?: boolean;
}

export interface Choices {
  vendors: Choice[];
  customers: Choice[];
  things: Choice[];
  users: Choice[];
  /** One of the lists could not be loaded; the page works without it. */
  failure?: Failure;
}

export const noChoices: Choices = { vendors: [], customers: [], things: [], users: [] };

export async function loadChoices({ client_id, application_id }: Viewer): Promise<Choices> {
  const isManaging = viewerOf({ application_id }).side !== "customer";
  const [things, customers, users] = await Promise.all([
    outcomeOf(
      isManaging
        ? getVendorThingsList({ vendor_id: client_id, application_id }, { lite: true })
        : getClientThingsList({ client_id, application_id }, { lite: true }),
    ),
    isManaging ? outcomeOf(getClientCustomersList(client_id)) : undefined,
    isManaging ? undefined : outcomeOf(getClientUsersList({ client_id, application_id })),
  ]);
  const clients = listOf(customers?.kind === "done" ? customers.reply.customers : []);
  const choiceOf = ({
    id,
    name,
    customer_id,
    vendor_id,
  }: Partial<Choice> & { id: number; name: string }) => ({
    title: name,
    value: id,
    customer_id,
    vendor_id,
  });
  return {
    vendors: clients.filter(({ is_vendor }) => is_vendor).map(choiceOf),
    customers: clients.filter(({ is_vendor }) => !is_vendor).map(choiceOf),
    things: listOf(things.kind === "done" ? things.reply.things : []).map(choiceOf),
    users: listOf(users?.kind === "done" ? users.reply.user_details : []).map((user) => ({
      title: fullNameOf(user),
      value: user.contact_id,
      isInactive: !isActiveIn(user, application_id),
    })),
    failure: failureIn(things, customers, users),
  };
}

/** The fuel partner delivers to other partners' customers: only its work orders name them. */
export const customersIn = (orders: readonly WorkOrder[]): Choice[] =>
  uniqBy(orders, ({ customer_id }) => customer_id).map(({ customer_id = 0, customer_name = "" }) => ({
    value: customer_id,
    title: customer_name,
  }));
