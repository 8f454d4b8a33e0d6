import CheckCircleFilled from "@ant-design/icons/CheckCircleFilled";
import { Tag, Tooltip } from "@/kit/controls/plain";
import { listOf } from "@/data/lenient";
import { getTicketDueText, isOverdue } from "@/data/maintenance";
import { StateTag, type Tone } from "@/kit/text/StateTag";
import { statusTones, ticketKinds, TicketStatus } from "./kinds";
import type { Ticket } from "./load";
import { closingText, getAlertStageClass, getIssueDueInfo, priorityText } from "./texts";

interface Props {
  ticket: Ticket;
}

export const isOpen = ({ status }: Ticket) => status === TicketStatus.open;

export const statusLabelOf = ({ type, status }: Ticket) => ticketKinds[type].statusLabels[status];

export const StatusBadge = ({ ticket }: Props) => (
  <StateTag tone={statusTones[ticket.status]}>
    {ticket.status === TicketStatus.done && <CheckCircleFilled aria-hidden />}
    {statusLabelOf(ticket) ?? "Pending"}
  </StateTag>
);

export const ServiceStatusInfo = ({ ticket }: Props) => (
  <>
    <StatusBadge ticket={ticket} />
    <span className="ticket-note">{closingText(ticket)}</span>
  </>
);

export function DueTime({ ticket, inLine }: Props & { inLine?: boolean }) {
  if (!isOpen(ticket)) return "-";
  if (ticket.type !== "issue") {
    const text = getTicketDueText(ticket) || "-";
    return isOverdue(ticket) ? <em className="ticket-overdue">Overdue since {text}</em> : text;
  }
  const due = getIssueDueInfo(ticket.due_at);
  if (!due) return "-";
  const distance = <em className={due.isLate ? "ticket-overdue" : undefined}>{due.distance}</em>;
  return (
    <>
      {due.time} {inLine ? <>({distance})</> : <span className="ticket-note">{distance}</span>}
    </>
  );
}

export const AlertStage = ({ ticket }: Props) =>
  ticket.alert_stage ? <StateTag className={getAlertStageClass(ticket)}>{ticket.alert_stage}</StateTag> : "-";

const priorities: Record<string, Tone | undefined> = { none: "good", medium: "warning", critical: "bad" };

export const Priority = ({ ticket }: Props) =>
  ticket.priority ? <StateTag tone={priorities[ticket.priority]}>{priorityText(ticket)}</StateTag> : "-";

export function AlertUsers({ ticket }: Props) {
  const names = listOf(ticket.alerted_users);
  const others = names.slice(3);
  return (
    <>
      {names.slice(0, 3).join(", ") || "-"}{" "}
      {others.length > 0 && (
        <Tooltip title={others.join(", ")}>
          <Tag>+{others.length} more</Tag>
        </Tooltip>
      )}
    </>
  );
}
