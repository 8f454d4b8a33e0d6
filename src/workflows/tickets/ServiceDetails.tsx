import type { ReactNode } from "react";
import ArrowLeftOutlined from "@ant-design/icons/ArrowLeftOutlined";
import { isAdminOrManager } from "@/data/access";
import type { Failure } from "@/data/requests/outcome";
import { isDesk } from "@/data/screen";
import { minuteText } from "@/data/time";
import { AntDrawer } from "@/kit/controls/AntDrawer";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { MapsOpener } from "@/kit/figures/MapsOpener";
import { type Fact, Facts } from "@/kit/text/Facts";
import { AlertStage, AlertUsers, DueTime, isOpen, ServiceStatusInfo, statusLabelOf } from "./cells";
import { FuelFill } from "./FuelFill";
import { type DetailKey, ticketKinds, TicketStatus } from "./kinds";
import type { Choice, Ticket } from "./load";
import { ServiceActions, type TicketHost } from "./ServiceActions";
import { assigneesText, fuelLevelText, getMaintenanceIntervalText, priorityText } from "./texts";

interface Props {
  /** Missing while the list loads, and when it lacks the ticket. */
  ticket?: Ticket;
  pageLoading: boolean;
  failure?: Failure;
  host: TicketHost;
  usersList: readonly Choice[];
  logged_in_user_role_type?: number;
  reload(): void;
  goBackToList(): void;
}

function factsOf(ticket: Ticket, host: TicketHost): (Fact | false)[] {
  const { details, category = "-" } = ticketKinds[ticket.type];
  const row = (key: DetailKey, label: string, value: ReactNode, width?: Fact[2]) =>
    details.includes(key) && ([label, value, width] as const);
  const { address, lat, long, tank_capacity, fuel_contact_name, fuel_contact_number } =
    ticket.ticket_data ?? {};
  const isDecided = ticket.status === TicketStatus.done || ticket.status === TicketStatus.dismissed;
  return [
    row("status", "Status:", <ServiceStatusInfo ticket={ticket} />),
    isDecided && row("remarks", "Remarks:", ticket.notes?.note || "-"),
    row("customer_name", "Customer Name:", ticket.customer_name),
    ["Thing Name:", ticket.entity_name],
    row("due_at_maintenance", "Due at:", getMaintenanceIntervalText(ticket.ticket_data)),
    row("due_time", "Due Time:", <DueTime inLine ticket={ticket} />),
    row("priority", "Priority:", priorityText(ticket)),
    row("assigned_to", "Assigned to:", assigneesText(ticket)),
    row("alert_users", "Alert Users:", <AlertUsers ticket={ticket} />),
    row(
      "alert_stage",
      "Alert Stage:",
      isOpen(ticket) ? (
        <>
          <AlertStage ticket={ticket} />
          <span className="ticket-note">{minuteText(ticket.generated_at)}</span>
        </>
      ) : (
        "-"
      ),
    ),
    row(
      "address",
      "Address:",
      <>
        <p>{address || "-"}</p>
        <MapsOpener lat={lat} lng={long} />
      </>,
    ),
    row("fuel_level", "Current fuel Level:", fuelLevelText(ticket.ticket_data)),
    row("tank_capacity", "Tank capacity:", tank_capacity ? `${tank_capacity} L` : "-"),
    row(
      "contact_person",
      "Contact Person:",
      (fuel_contact_name || "-") + (fuel_contact_number ? ` (${fuel_contact_number})` : ""),
    ),
    ["Created On", minuteText(ticket.generated_at)],
    ["Category", category],
    row(
      "actions",
      ticket.type === "issue" ? "Status:" : "Actions:",
      <ServiceActions ticket={ticket} host={host} />,
      !statusLabelOf(ticket) && "wide",
    ),
  ];
}

function Body({ ticket, pageLoading, failure, host, usersList, logged_in_user_role_type, reload }: Props) {
  if (pageLoading) return <SkeletonRows count={4} />;
  if (failure) return <FailedNotice message={failure.message} onRetry={reload} />;
  if (!ticket) return <NoDataComponent height="100%" text="Invalid service id !" />;
  const facts = <Facts facts={factsOf(ticket, host)} />;
  if (ticket.type !== "fuel_management") return facts;
  const isManager = isAdminOrManager({ logged_in_user_role_type });
  return (
    <FuelFill key={ticket.id} ticket={ticket} usersList={usersList} isManager={isManager} onChanged={reload}>
      {facts}
    </FuelFill>
  );
}

export function ServiceDetails(props: Props) {
  const { ticket, goBackToList } = props;
  const isWide = isDesk();
  return (
    <AntDrawer
      visible
      width={isWide ? 800 : "100%"}
      closable={isWide ? { placement: "end" } : { "aria-label": "Back" }}
      closeIcon={isWide ? undefined : <ArrowLeftOutlined />}
      title={ticket ? `#${ticket.id} ${ticket.title ?? ""}` : "Work Order"}
      onClose={goBackToList}
    >
      <div id="service_details_id">
        <Body {...props} />
      </div>
    </AntDrawer>
  );
}
