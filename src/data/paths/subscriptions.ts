/*
 * Describes the requests for subscriptions and for the templates of a vendor. Lists are read by
 * client, while changes go by owner or vendor.
 */
import { platform, type Reply, type ReplyState } from "../requests/endpoint";
import type { Subscription, SubscriptionsList, SubscriptionTemplate } from "../records";

/**
 * The customer is called `owner_id` here, so a value given as `customer_id` does not match the
 * placeholder.
 */
const owned = "/customers/{owner_id}/subscriptions" as const;
const templates = "/vendors/{vendor_id}/subscription-templates" as const;

export const subscriptionsList = platform
  .get("/clients/{client_id}/subscriptions/list")
  .replies<Reply<SubscriptionsList>>();
export const subscriptionDetails = platform
  .get(`${owned}/{subscription_id}/details`)
  .replies<Reply<{ subscription: Subscription }>>();
export const addSubscription = platform.post(`${owned}/add`).replies<ReplyState>();
export const editSubscription = platform.post(`${owned}/{subscription_id}/edit`).replies<ReplyState>();
export const addSubscriptionDevices = platform
  .post(`${owned}/{subscription_id}/devices/add`)
  .replies<ReplyState>();

export const subscriptionTemplates = platform
  .get("/clients/{client_id}/subscription-templates/list")
  .replies<Reply<{ templates: SubscriptionTemplate[] }>>();
export const addSubscriptionTemplate = platform.post(`${templates}/add`).replies<ReplyState>();
/**
 * A template is addressed by the thing type, not by an id of its own.
 */
export const editSubscriptionTemplate = platform.post(`${templates}/{thing_type}/edit`).replies<ReplyState>();
