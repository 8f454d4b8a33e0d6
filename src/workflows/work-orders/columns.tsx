import { billingCycleLabels } from "@/data/records";
import { formatTime, minuteText } from "@/data/time";
import { AntTooltip } from "@/kit/controls/AntTooltip";
import type { ListColumn } from "@/kit/lists/list-columns";
import { RowCard } from "@/kit/lists/RowCard";
import { AlertStage, AlertUsers, DueTime, isOpen, Priority, StatusBadge } from "./cells";
import { type RenewalLists, siteNameOf } from "./filters";
import { type ColumnKey, type ListedType, workOrderKinds } from "./kinds";
import type { WorkOrder } from "./load";
import { ServiceActions, type WorkOrderHost } from "./ServiceActions";
import { assigneesText, getMaintenanceIntervalText, litresText } from "./texts";
import { isCustomerApplication } from "./viewer";

type Column = ListColumn<WorkOrder>;

const column = <Key extends string>(key: Key, title: string, render: Column["render"]) => ({
  key,
  title,
  render,
});

const dueTime = (order: WorkOrder) => <DueTime order={order} />;
const alertUsers = {
  ...column("alerted_users", "Alert Users", (order) => <AlertUsers order={order} />),
  width: 176,
};

const titleCell = (order: WorkOrder, open: (order: WorkOrder) => void) => (
  <AntTooltip
    title={
      workOrderKinds[order.type].hasPreAlerts && `Due at: ${getMaintenanceIntervalText(order.ticket_data)}`
    }
  >
    <button type="button" className="work-order-title" onClick={() => open(order)}>
      <strong>{order.title || "-"}</strong>
      <span className="work-order-note">Created on: {minuteText(order.generated_at)}</span>
    </button>
  </AntTooltip>
);

export function workOrderColumns(
  type: ListedType,
  host: WorkOrderHost,
  open: (order: WorkOrder) => void,
): Column[] {
  const isOwnList = isCustomerApplication(host);
  const { hasPreAlerts, hiddenColumns, widths = {} } = workOrderKinds[type];
  const all: (Column & { key: ColumnKey })[] = [
    { ...column("id", "ID", ({ id }) => <em>#{id}</em>), width: 156 },
    column("customer_name", "Customer", ({ customer_name }) => customer_name),
    { ...column("ticket_data", "Title", (order) => titleCell(order, open)), width: 212 },
    {
      ...column("entity_name", "Thing", ({ entity_name, site_id }) => (
        <>
          {entity_name}
          {isOwnList && <span className="work-order-note">{siteNameOf(site_id)}</span>}
        </>
      )),
      width: 150,
    },
    column("address", "Address", ({ ticket_data }) => ticket_data?.address || "-"),
    column("due_at", "Due Time", dueTime),
    { ...column("priority", "Priority", (order) => <Priority order={order} />), width: 92 },
    column("assigned_to", "Assigned to", assigneesText),
    column("update_time", "Last Updated", ({ update_time }) => minuteText(update_time)),
    {
      ...column("alert_stage", "Alert Stage", (order) =>
        isOpen(order) && hasPreAlerts ? <AlertStage order={order} /> : "-",
      ),
      width: 116,
    },
    alertUsers,
    column(
      "system_filled",
      "System Filled",
      ({ ticket_data }) => litresText(ticket_data?.system_fuel_filled, 2) ?? "-",
    ),
    column(
      "technician_filled",
      "Technician Filled",
      ({ ticket_data }) => litresText(ticket_data?.fuel_filled) ?? "-",
    ),
    {
      ...column("status", "Status", (order) => (
        <ServiceActions order={order} host={host} plain={isOwnList} />
      )),
      width: 240,
    },
  ];
  const hidden = [...hiddenColumns, isOwnList && "customer_name"];
  return all
    .filter(({ key }) => !hidden.includes(key))
    .map((one) => ({ ...one, width: widths[one.key] ?? one.width }));
}

export function renewalColumns(host: WorkOrderHost, thing_types: RenewalLists["thing_types"] = []): Column[] {
  const sorted = (key: string, title: string, textOf: (order: WorkOrder) => string | undefined): Column => ({
    ...column(key, title, textOf),
    sortBy: textOf,
  });
  const countOf = ({ ticket_data }: WorkOrder) => {
    const count = Number(ticket_data?.thing_count ?? -1);
    return Number.isInteger(count) && count >= 0 ? count : undefined;
  };
  return [
    sorted("customer_name", "Payee", ({ customer_name }) => customer_name),
    sorted("entity_name", "Customer", ({ entity_name }) => entity_name),
    sorted(
      "thing_type",
      "Thing Type",
      ({ ticket_data }) => thing_types.find(({ value }) => value === ticket_data?.thing_type)?.name,
    ),
    { ...column("thing_count", "Quantity", countOf), sortBy: countOf },
    sorted(
      "billing_cycle",
      "Billing Frequency",
      ({ ticket_data }) => billingCycleLabels[ticket_data?.billing_cycle ?? ""],
    ),
    column("due_at", "Due in", dueTime),
    column("alert_stage", "Alert Stage", (order) => (
      <>
        <AlertStage order={order} />
        <span className="work-order-note">{minuteText(order.generated_at)}</span>
      </>
    )),
    alertUsers,
    { ...column("status", "Status", (order) => <ServiceActions order={order} host={host} />), width: 230 },
  ];
}

/** A renewal has no details to open: its card holds all its columns. */
export function RenewalCard({ order, columns }: { order: WorkOrder; columns: readonly Column[] }) {
  const [payee, customer, ...others] = columns;
  return (
    <RowCard
      title={payee?.render(order)}
      caption={customer?.render(order)}
      facts={others.slice(0, -1).map(({ title, render }) => [String(title), render(order)])}
    >
      <div>{others.at(-1)?.render(order)}</div>
    </RowCard>
  );
}

export function WorkOrderCard({ order, onOpen }: { order: WorkOrder; onOpen(): void }) {
  const { id, type, title, entity_name, generated_at, alert_stage } = order;
  const { hasPreAlerts, isReported } = workOrderKinds[type];
  return (
    <RowCard
      title={
        <>
          {isReported && <em>#{id} </em>}
          {title || "-"}
        </>
      }
      caption={
        <>
          <span className="work-order-thing">{entity_name}</span>
          {Boolean(generated_at) && (
            <>
              {" | "}
              <span className="work-order-generated">
                Generated at {formatTime(generated_at, "HH:mm, DD-MM-YY")}
              </span>{" "}
            </>
          )}
          {hasPreAlerts && isOpen(order) && alert_stage && <AlertStage order={order} />}
        </>
      }
      corner={<StatusBadge order={order} />}
      onOpen={onOpen}
    />
  );
}
