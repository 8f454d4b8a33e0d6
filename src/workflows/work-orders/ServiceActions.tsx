import { useState } from "react";
import CheckOutlined from "@ant-design/icons/CheckOutlined";
import CloseOutlined from "@ant-design/icons/CloseOutlined";
import { viewerOf } from "@/data/access";
import { WorkOrderStatus } from "@/data/records";
import { AntButton } from "@/kit/controls/AntButton";
import { ActionDialog } from "@/kit/dialogs/ActionDialog";
import { ServiceStatusInfo, statusLabelOf } from "./cells";
import { changeOrder, closingOf } from "./changes";
import { workOrderKinds } from "./kinds";
import { LitresField } from "./LitresField";
import type { WorkOrder } from "./load";

type Action = "done" | "dismissed";

/** What the page gives to all that changes a work order. */
export interface WorkOrderHost {
  client_id: number;
  application_id: number;
  /** Asks whether a work order is to be done or dismissed. The row may leave its place meanwhile, the question stays. */
  ask(question: Question): void;
}

/** Whether the work order of this id is to be done or dismissed. */
export interface Question {
  id: number;
  action: Action;
}

function questionOf(order: WorkOrder, word: string) {
  const { type, title, entity_name, customer_name } = order;
  const { isDelivery, isRenewal } = workOrderKinds[type];
  return isRenewal ? (
    <p>
      Are you sure to <em>{word} Subscription</em> for {entity_name}?
    </p>
  ) : (
    <p>
      Are you sure to {word.toLowerCase()} - <em>{title}</em> for {entity_name}
      {isDelivery && ` of ${customer_name}`}?
    </p>
  );
}

interface ConfirmationProps {
  order: WorkOrder;
  action: Action;
  /** Whose page it is. */
  client_id: number;
  reload(): void;
  onDone(): void;
  onClose(): void;
}

export function Confirmation({ order, action, client_id, reload, onDone, onClose }: ConfirmationProps) {
  const [litres, setLitres] = useState<number | null>(null);
  const { entity_name = "", customer_name = "", customer_id } = order;
  const { actions, isDelivery } = workOrderKinds[order.type];
  const submit = () =>
    changeOrder(
      order,
      closingOf(order, WorkOrderStatus[action], litres),
      reload,
      isDelivery ? client_id : customer_id,
    );
  return (
    <ActionDialog
      title="Confirmation"
      about={customer_id === client_id ? entity_name : [customer_name, entity_name]}
      okText={isDelivery ? "Confirm" : "Yes"}
      className="work-order-dialog"
      noticePlace="toast"
      submit={submit}
      onDone={onDone}
      onClose={onClose}
    >
      {questionOf(order, actions[action])}
      {isDelivery && action === "done" && (
        <LitresField label="Enter Fuel Filled in (Litres)" value={litres} onChange={setLitres} />
      )}
    </ActionDialog>
  );
}

interface Props {
  order: WorkOrder;
  host: WorkOrderHost;
  plain?: boolean;
}

/** A work order's status or, while it waits for somebody, what can be done with it. */
export function ServiceActions({ order, host, plain }: Props) {
  if (statusLabelOf(order)) return <ServiceStatusInfo order={order} />;
  const { actions, isRenewal } = workOrderKinds[order.type];
  const mayDismiss = !isRenewal || viewerOf(host).side === "owner";
  const ask = (action: Action) => host.ask({ id: order.id, action });
  return (
    <div className="work-order-actions">
      {mayDismiss && (
        <AntButton icon={!plain && <CloseOutlined aria-hidden />} onClick={() => ask("dismissed")}>
          {actions.dismissed}
        </AntButton>
      )}
      <AntButton
        color="primary"
        variant="outlined"
        icon={!plain && <CheckOutlined aria-hidden />}
        onClick={() => ask("done")}
      >
        {actions.done}
      </AntButton>
    </div>
  );
}
