import type { Id, Ids } from "../requests/endpoint";
import * as paths from "../paths/subscriptions";
import type { Subscription, SubscriptionTemplate } from "../records";
import { withoutNulls } from "../records/whole-lists";
import { type QueryValues, send, unread } from "../requests/send";

type OwnSubscription = Ids<"owner_id" | "subscription_id">;

export const getSubscriptionsList = (client_id: Id, query: QueryValues) =>
  send(paths.subscriptionsList, { client_id }, { query }).then(unread(withoutNulls));

export const getSubscriptionDetails = (ids: OwnSubscription) => send(paths.subscriptionDetails, ids);

export const addSubscription = (owner_id: Id, subscription: Subscription) =>
  send(paths.addSubscription, { owner_id }, { body: subscription });

export const editSubscription = (ids: OwnSubscription, changes: Omit<Subscription, "status">) =>
  send(paths.editSubscription, ids, { body: changes });

export const addSubscriptionDevices = (ids: OwnSubscription, body: { count: number; time: number }) =>
  send(paths.addSubscriptionDevices, ids, { body });

export const getSubscriptionTemplates = (client_id: Id, query: QueryValues) =>
  send(paths.subscriptionTemplates, { client_id }, { query });

export const addSubscriptionTemplate = (vendor_id: Id, template: SubscriptionTemplate) =>
  send(paths.addSubscriptionTemplate, { vendor_id }, { body: template });

export const editSubscriptionTemplate = (
  ids: Ids<"vendor_id" | "thing_type">,
  template: SubscriptionTemplate,
) => send(paths.editSubscriptionTemplate, ids, { body: template });
