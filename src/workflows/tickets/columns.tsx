import { Tooltip } from "@/kit/controls/plain";
import { billingCycleLabels } from "@/data/records";
import { formatTime, minuteText } from "@/data/time";
import type { ListColumn } from "@/kit/lists/list-columns";
import { RowCard } from "@/kit/lists/RowCard";
import { AlertStage, AlertUsers, DueTime, isOpen, Priority, StatusBadge } from "./cells";
import { type RenewalLists, siteNameOf } from "./filters";
import { type ColumnKey, type ListedType, ticketKinds } from "./kinds";
import { isCustomerApplication, type Ticket } from "./load";
import { ServiceActions, type TicketHost } from "./ServiceActions";
import { assigneesText, getMaintenanceIntervalText, litresText } from "./texts";

type Column = ListColumn<Ticket>;

const column = <Key extends string>(key: Key, title: string, render: Column["render"]) => ({
  key,
  title,
  render,
});

const dueTime = (ticket: Ticket) => <DueTime ticket={ticket} />;
const alertUsers = {
  ...column("alerted_users", "Alert Users", (ticket) => <AlertUsers ticket={ticket} />),
  width: 176,
};

const titleCell = (ticket: Ticket, open: (ticket: Ticket) => void) => (
  <Tooltip
    title={ticket.type === "maintenance" && `Due at: ${getMaintenanceIntervalText(ticket.ticket_data)}`}
  >
    <button type="button" className="ticket-title" onClick={() => open(ticket)}>
      <strong>{ticket.title || "-"}</strong>
      <span className="ticket-note">Created on: {minuteText(ticket.generated_at)}</span>
    </button>
  </Tooltip>
);

export function ticketColumns(type: ListedType, host: TicketHost, open: (ticket: Ticket) => void): Column[] {
  const isOwnList = isCustomerApplication(host);
  const all: (Column & { key: ColumnKey })[] = [
    { ...column("id", "ID", ({ id }) => <em>#{id}</em>), width: 156 },
    column("customer_name", "Customer", ({ customer_name }) => customer_name),
    { ...column("ticket_data", "Title", (ticket) => titleCell(ticket, open)), width: 212 },
    {
      ...column("entity_name", "Thing", ({ entity_name, site_id }) => (
        <>
          {entity_name}
          {isOwnList && <span className="ticket-note">{siteNameOf(site_id)}</span>}
        </>
      )),
      width: 150,
    },
    column("address", "Address", ({ ticket_data }) => ticket_data?.address || "-"),
    column("due_at", "Due Time", dueTime),
    { ...column("priority", "Priority", (ticket) => <Priority ticket={ticket} />), width: 92 },
    column("assigned_to", "Assigned to", assigneesText),
    column("update_time", "Last Updated", ({ update_time }) => minuteText(update_time)),
    {
      ...column("alert_stage", "Alert Stage", (ticket) =>
        isOpen(ticket) && type !== "issue" ? <AlertStage ticket={ticket} /> : "-",
      ),
      width: type === "issue" ? 64 : 116,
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
      ...column("status", "Status", (ticket) => (
        <ServiceActions ticket={ticket} host={host} plain={isOwnList} />
      )),
      width: type === "issue" ? 130 : 240,
    },
  ];
  const hidden = [...ticketKinds[type].hiddenColumns, isOwnList && "customer_name"];
  return all.filter(({ key }) => !hidden.includes(key));
}

export function renewalColumns(host: TicketHost, thing_types: RenewalLists["thing_types"] = []): Column[] {
  const sorted = (key: string, title: string, textOf: (ticket: Ticket) => string | undefined): Column => ({
    ...column(key, title, textOf),
    sortBy: (ticket) => textOf(ticket) ?? "",
  });
  const countOf = ({ ticket_data }: Ticket) => Number(ticket_data?.thing_count ?? -1);
  return [
    sorted("customer_name", "Payee", ({ customer_name }) => customer_name),
    sorted("entity_name", "Customer", ({ entity_name }) => entity_name),
    sorted(
      "thing_type",
      "Thing Type",
      ({ ticket_data }) => thing_types.find(({ value }) => value === ticket_data?.thing_type)?.name,
    ),
    {
      ...column(
        "thing_count",
        "Quantity",
        (ticket) => Number.isInteger(countOf(ticket)) && countOf(ticket) >= 0 && countOf(ticket),
      ),
      sortBy: countOf,
    },
    sorted(
      "billing_cycle",
      "Billing Frequency",
      ({ ticket_data }) => billingCycleLabels[ticket_data?.billing_cycle ?? ""],
    ),
    column("due_at", "Due in", dueTime),
    column("alert_stage", "Alert Stage", (ticket) => (
      <>
        <AlertStage ticket={ticket} />
        <span className="ticket-note">{minuteText(ticket.generated_at)}</span>
      </>
    )),
    alertUsers,
    { ...column("status", "Status", (ticket) => <ServiceActions ticket={ticket} host={host} />), width: 230 },
  ];
}

/** A renewal has no details to open: its card holds all its columns. */
export function RenewalCard({ ticket, columns }: { ticket: Ticket; columns: readonly Column[] }) {
  const [payee, customer, ...others] = columns;
  return (
    <RowCard
      title={payee?.render(ticket)}
      caption={customer?.render(ticket)}
      facts={others.slice(0, -1).map(({ title, render }) => [String(title), render(ticket)])}
    >
      <div>{others.at(-1)?.render(ticket)}</div>
    </RowCard>
  );
}

export function TicketCard({ ticket, onOpen }: { ticket: Ticket; onOpen(): void }) {
  const { id, type, title, entity_name, generated_at, alert_stage } = ticket;
  const line = [
    entity_name,
    generated_at && `Generated at ${formatTime(generated_at, "HH:mm, DD-MM-YY")}`,
    type === "maintenance" && isOpen(ticket) && alert_stage,
  ];
  return (
    <RowCard
      title={
        <>
          {type === "issue" && <em>#{id} </em>}
          {title || "-"}
        </>
      }
      caption={line.filter(Boolean).join(" | ")}
      corner={<StatusBadge ticket={ticket} />}
      onOpen={onOpen}
    />
  );
}
