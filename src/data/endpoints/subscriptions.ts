import type { Id } from "../requests/endpoint";
import * as paths from "../paths/subscriptions";
import type { Subscription, SubscriptionTemplate } from "../records";
import { withoutNulls } from "../records/whole-lists";
import { send } from "../requests/send";

export const getSubscriptionsList = (client_id: Id, query: string) =>
  send(paths.subscriptionsList, { client_id }, { query }).then(withoutNulls);

export const getSubscriptionDetails = (owner_id: Id, subscription_id: Id) =>
  send(paths.subscriptionDetails, { owner_id, subscription_id });

export const addSubscription = (owner_id: Id, subscription: Subscription) =>
  send(paths.addSubscription, { owner_id }, { body: subscription });

export const editSubscription = (owner_id: Id, subscription_id: Id, changes: Omit<Subscription, "status">) =>
  send(paths.editSubscription, { owner_id, subscription_id }, { body: changes });

export const addSubscriptionDevices = (
  owner_id: Id,
  subscription_id: Id,
  body: { count: number; time: number },
) => send(paths.addSubscriptionDevices, { owner_id, subscription_id }, { body });

export const getSubscriptionTemplates = (client_id: Id, query: string) =>
  send(paths.subscriptionTemplates, { client_id }, { query });

export const addSubscriptionTemplate = (vendor_id: Id, template: SubscriptionTemplate) =>
  send(paths.addSubscriptionTemplate, { vendor_id }, { body: template });

export const editSubscriptionTemplate = (vendor_id: Id, thing_type: Id, template: SubscriptionTemplate) =>
  send(paths.editSubscriptionTemplate, { vendor_id, thing_type }, { body: template });
