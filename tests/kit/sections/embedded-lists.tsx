import type { PageProps } from "@/data/access";
import type { Customer } from "@/data/records";
import { now } from "@/data/time";
import { ChangeLogView } from "@/customers/change-log/ChangeLogView";
import { ServiceModule } from "@/workflows/work-orders/ServiceModule";
import { Piece, Pieces } from "../Piece";

/* Two lists in the form that other pages can embed, and no route shows. */

const DAY = 86_400;

const renewals = [
  { id: 1, status: 0, alert_stage: "Due", days: 12, billing_cycle: "annual", thing_count: 24 },
  { id: 2, status: 0, alert_stage: "Overdue", days: -3, billing_cycle: "monthly", thing_count: 3 },
  { id: 3, status: 1, alert_stage: "Due", days: 40, billing_cycle: "half_yearly", thing_count: -1 },
].map(({ days, billing_cycle, thing_count, ...order }) => ({
  ...order,
  title: "Renewal",
  customer_id: 1,
  customer_name: "Northfield Rentals",
  entity_id: 2 + (order.id % 2),
  entity_name: order.id % 2 ? "Skyline Towers" : "Millbrook Hospitals",
  generated_at: now() - 20 * DAY,
  due_at: now() + days * DAY,
  update_by: "Olive Hart",
  update_time: now() - DAY,
  alerted_users: ["Paul", "Asha", "Noel", "Gina"].slice(0, order.id + 1),
  ticket_data: { thing_type: 18, thing_count, billing_cycle },
}));

const change_log_data = [
  { activity: "addUser", display_message: "{{Paul}} added the user {{Asha}}." },
  { activity: "assignDevice", display_message: "{{Paul}} assigned {{2}} devices." },
  { activity: "addTerritory", display_message: "{{Asha}} added the territory <West>." },
].map((entry, age) => ({ ...entry, req_timestamp: now() - age * DAY }));

/** They ask the platform themselves, and none stands behind this page. */
function replyTo(address: string, body: unknown): object | undefined {
  if (address.includes("/change-logs/")) return { change_log_data, total_count: change_log_data.length };
  if (address.includes("/services/list")) return { data: renewals };
  const changed = renewals.find(({ id }) => address.includes(`/services/${id}/`));
  return changed && Object.assign(changed, JSON.parse(String(body))) && {};
}

const network = window.fetch;
window.fetch = async (address, options) => {
  const reply = typeof address === "string" && replyTo(address, options?.body);
  return reply ? Response.json({ status: "success", ...reply }) : network(address, options);
};

const page = {
  client_id: 1,
  application_id: 12,
  location: { pathname: "/", search: "" },
  match: { params: {} },
} as PageProps;

const customer_list = ["Northfield Rentals", "Millbrook Hospitals", "Skyline Towers"].map(
  (name, place) => ({ id: place + 1, name, is_vendor: place ? 0 : 1 }) as Customer,
);

export default function EmbeddedLists() {
  return (
    <Pieces>
      <Piece name="ServiceModule, subscription mode" wide>
        <ServiceModule
          {...page}
          type="subscription"
          customer_list={customer_list}
          thing_types={[{ value: 18, name: "DG Set" }]}
        />
      </Piece>
      <Piece name="ChangeLogView, only_recent" wide>
        <ChangeLogView {...page} only_recent />
      </Piece>
    </Pieces>
  );
}
