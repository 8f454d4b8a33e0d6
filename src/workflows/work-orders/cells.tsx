import CheckCircleFilled from "@ant-design/icons/CheckCircleFilled";
import { listOf } from "@/data/lenient";
import { getWorkOrderDueText, isOverdue } from "@/data/maintenance";
import { WorkOrderStatus } from "@/data/records";
import { AntTag } from "@/kit/controls/AntTag";
import { AntTooltip } from "@/kit/controls/AntTooltip";
import { StateTag, type Tone } from "@/kit/text/StateTag";
import { statusTones, workOrderKinds } from "./kinds";
import type { WorkOrder } from "./load";
import { closingText, getAlertStageClass, getIssueDueInfo, priorityText } from "./texts";

interface Props {
  order: WorkOrder;
}

export const isOpen = ({ status }: WorkOrder) => status === WorkOrderStatus.open;

export const statusLabelOf = ({ type, status }: WorkOrder) => workOrderKinds[type].statusLabels[status];

export const StatusBadge = ({ order }: Props) => (
  <StateTag tone={statusTones[order.status]}>
    {order.status === WorkOrderStatus.done && <CheckCircleFilled aria-hidden />}
    {statusLabelOf(order) ?? "Pending"}
  </StateTag>
);

export const ServiceStatusInfo = ({ order }: Props) => (
  <>
    <StatusBadge order={order} />
    <span className="work-order-note">{closingText(order)}</span>
  </>
);

export function DueTime({ order, inLine }: Props & { inLine?: boolean }) {
  if (!isOpen(order)) return "-";
  if (!workOrderKinds[order.type].isReported) {
    const text = getWorkOrderDueText(order) || "-";
    return isOverdue(order) ? <em className="work-order-overdue">Overdue since {text}</em> : text;
  }
  const due = getIssueDueInfo(order.due_at);
  if (!due) return "-";
  const distance = <em className={due.isLate ? "work-order-overdue" : undefined}>{due.distance}</em>;
  return (
    <>
      {due.time} {inLine ? <>({distance})</> : <span className="work-order-note">{distance}</span>}
    </>
  );
}

export const AlertStage = ({ order }: Props) =>
  order.alert_stage ? <StateTag className={getAlertStageClass(order)}>{order.alert_stage}</StateTag> : "-";

const priorities: Record<string, Tone | undefined> = { none: "good", medium: "warning", critical: "bad" };

export const Priority = ({ order }: Props) =>
  order.priority ? <StateTag tone={priorities[order.priority]}>{priorityText(order)}</StateTag> : "-";

export function AlertUsers({ order }: Props) {
  const names = listOf(order.alerted_users);
  const others = names.slice(3);
  return (
    <>
      {names.slice(0, 3).join(", ") || "-"}{" "}
      {others.length > 0 && (
        <AntTooltip title={others.join(", ")}>
          <AntTag>+{others.length} more</AntTag>
        </AntTooltip>
      )}
    </>
  );
}
