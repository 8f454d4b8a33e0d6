import { useState } from "react";
import CheckOutlined from "@ant-design/icons/CheckOutlined";
import CloseOutlined from "@ant-design/icons/CloseOutlined";
import { viewerOf } from "@/data/access";
import { WorkOrderStatus } from "@/data/records";
import { AntButton } from "@/kit/controls/AntButton";
import { CommonModal } from "@/kit/dialogs/CommonModal";
import { ServiceStatusInfo, statusLabelOf } from "./cells";
import { closingOf } from "./changes";
import { workOrderKinds } from "./kinds";
import { LitresField } from "./LitresField";
import type { WorkOrder } from "./load";
import { useSending } from "./use-sending";

/** What the page gives to all that changes a work order. */
export interface WorkOrderHost {
  client_id: number;
  application_id: number;
  /** A work order was done or dismissed. */
  onClosed(): void;
}

interface Props {
  order: WorkOrder;
  host: WorkOrderHost;
  plain?: boolean;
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

function Confirmation({
  order,
  host,
  action,
  onClose,
}: Props & { action: "done" | "dismissed"; onClose(): void }) {
  const [litres, setLitres] = useState<number | null>(null);
  const { actions, isDelivery } = workOrderKinds[order.type];
  const customer_id = isDelivery ? host.client_id : order.customer_id!;
  const { running, send } = useSending({ customer_id, service_id: order.id }, () => {
    onClose();
    host.onClosed();
  });
  return (
    <CommonModal
      isVisible
      noIcon
      closable={false}
      modalTitle="Confirmation"
      cancelTitle="Cancel"
      okTitle={isDelivery ? "Confirm" : "Yes"}
      closeLoading={Boolean(running)}
      custom_body_className="work-order-dialog"
      customBody={
        isDelivery && action === "done" ? (
          <LitresField label="Enter Fuel Filled in (Litres)" value={litres} onChange={setLitres} />
        ) : (
          questionOf(order, actions[action])
        )
      }
      onOk={() => send(closingOf(order, WorkOrderStatus[action], litres))}
      onCancel={onClose}
    />
  );
}

/** A work order's status or, while it waits for somebody, what can be done with it. */
export function ServiceActions({ order, host, plain }: Props) {
  const [action, setAction] = useState<"done" | "dismissed">();
  if (statusLabelOf(order)) return <ServiceStatusInfo order={order} />;
  const { actions, isRenewal } = workOrderKinds[order.type];
  const mayDismiss = !isRenewal || viewerOf(host).side === "owner";
  return (
    <div className="work-order-actions">
      {mayDismiss && (
        <AntButton icon={!plain && <CloseOutlined aria-hidden />} onClick={() => setAction("dismissed")}>
          {actions.dismissed}
        </AntButton>
      )}
      <AntButton
        color="primary"
        variant="outlined"
        icon={!plain && <CheckOutlined aria-hidden />}
        onClick={() => setAction("done")}
      >
        {actions.done}
      </AntButton>
      {action && (
        <Confirmation order={order} host={host} action={action} onClose={() => setAction(undefined)} />
      )}
    </div>
  );
}
