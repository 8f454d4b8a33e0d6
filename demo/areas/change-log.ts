import * as paths from "@/data/paths/customers";
import { customerFor } from "../access";
import { entityOf, loggedChanges } from "../change-log/entries";
import { pageOf } from "../replies";
import { refused, serve } from "../serve";

serve(paths.changeLogs, ({ user, params, query }) => {
  const client = customerFor(user, params.client_id);
  if (!client) return refused;
  const isPlatform = query.has("platform");
  const allows = (name: string, value: unknown) =>
    query.get(name)?.split(",").includes(String(value)) ?? true;
  const from = Number(query.get("from_time"));
  const upto = Number(query.get("upto_time")) || Infinity;
  const kept = loggedChanges().filter(
    (change) =>
      (change.customer === client ||
        (isPlatform && (client.id === 1 || change.customer.vendor_id === client.id))) &&
      change.time >= from &&
      change.time <= upto &&
      allows("user_id", change.user.id) &&
      allows("application_id", change.customer.application_id) &&
      allows("entity", entityOf(change)),
  );
  return {
    status: "success",
    total_count: kept.length,
    change_log_data: pageOf(kept, query, 10).map(({ user: doer, deed, customer, activity, time }) => ({
      display_message: `${isPlatform ? `{{${customer.name}}}: ` : ""}{{${doer.name}}} ${deed}.`,
      req_timestamp: time,
      activity,
    })),
  };
});
