import * as paths from "@/data/paths/services";
import { ThingCategoryId, type ServiceTicket } from "@/data/records";
import { customerFor } from "../access";
import { customersSeenBy } from "../customers";
import { refused, serve } from "../serve";
import type { Asset } from "../world/asset";
import { assetsOf } from "../world/assets";
import { now, startedAt } from "../world/clock";
import { random } from "../world/noise";

const serviced: number[] = [ThingCategoryId.generator, ThingCategoryId.compressor];
const DAY = 86_400;
const everyDays = 180;
const everyRunHours = 500;

const changes = new Map<number, Partial<ServiceTicket>>();

/** Each machine is serviced twice a year or every 500 run hours; some are late. */
function maintenanceOf(asset: Asset): ServiceTicket {
  const due_at = startedAt + Math.floor((random(asset.id, 1) * 1.1 - 0.1) * everyDays * DAY);
  const due_hours = Math.round((random(asset.id, 2) * 1.1 - 0.1) * everyRunHours);
  const late = due_at < now() || due_hours < 0;
  return {
    id: asset.id * 10 + 1,
    type: "maintenance",
    title: "Scheduled maintenance",
    status: 0,
    customer_id: asset.customer.id,
    customer_name: asset.customer.name,
    entity_id: asset.id,
    entity_name: asset.name,
    site_id: asset.site_id,
    generated_at: due_at - everyDays * DAY,
    update_time: due_at - everyDays * DAY,
    due_at,
    due_hours,
    alert_stage: late ? "Overdue" : "Due",
    priority: late ? "critical" : "medium",
    ticket_data: {
      maintenance_required_runhour: everyRunHours,
      maintenance_required_timout: everyDays * DAY,
      pre_alert_count: 3,
    },
    ...changes.get(asset.id * 10 + 1),
  };
}

serve(paths.servicesList, ({ user, params, query }) => {
  const customer = customerFor(user, params.customer_id);
  if (!customer) return refused;
  const type = query.get("type");
  const owners = customer.is_vendor ? customersSeenBy(customer.id) : [customer];
  const machines = owners.flatMap(assetsOf).filter((asset) => serviced.includes(asset.category));
  return { status: "success", data: type && type !== "maintenance" ? [] : machines.map(maintenanceOf) };
});

serve(paths.updateService, ({ user, params, body }) => {
  if (!customerFor(user, params.customer_id)) return refused;
  const id = Number(params.service_id);
  changes.set(id, { ...changes.get(id), ...body, update_time: now() });
  return { status: "success" };
});
