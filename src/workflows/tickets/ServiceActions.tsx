import { useState } from "react";
import CheckOutlined from "@ant-design/icons/CheckOutlined";
import CloseOutlined from "@ant-design/icons/CloseOutlined";
import { Button } from "@/kit/controls/plain";
import { inOwnerApplication } from "@/data/access";
import { AntInputNumber } from "@/kit/controls/AntInputNumber";
import { CommonModal } from "@/kit/dialogs/CommonModal";
import { Field } from "@/kit/forms/Field";
import { ServiceStatusInfo, statusLabelOf } from "./cells";
import { closingOf } from "./changes";
import { TicketStatus } from "./kinds";
import type { Ticket } from "./load";
import { useSending } from "./use-sending";

/** What the page gives to all that changes a ticket. */
export interface TicketHost {
  client_id: number;
  application_id: number;
  /** A ticket was done or dismissed. */
  onClosed(): void;
}

interface Props {
  ticket: Ticket;
  host: TicketHost;
  plain?: boolean;
}

const wordsOf = ({ type }: Ticket) =>
  type === "subscription"
    ? { done: "Renew", dismissed: "Cancel" }
    : { done: "Complete", dismissed: "Ignore" };

function questionOf(ticket: Ticket, word: string) {
  const { type, title, entity_name, customer_name } = ticket;
  return type === "subscription" ? (
    <p>
      Are you sure to <em>{word} Subscription</em> for {entity_name}?
    </p>
  ) : (
    <p>
      Are you sure to {word.toLowerCase()} - <em>{title}</em> for {entity_name}
      {type === "fuel_delivery" && ` of ${customer_name}`}?
    </p>
  );
}

function Confirmation({
  ticket,
  host,
  action,
  onClose,
}: Props & { action: "done" | "dismissed"; onClose(): void }) {
  const [litres, setLitres] = useState<number | null>(null);
  const isDelivery = ticket.type === "fuel_delivery";
  const customer_id = isDelivery ? host.client_id : ticket.customer_id!;
  const { running, send } = useSending({ customer_id, service_id: ticket.id }, () => {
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
      custom_body_className="ticket-dialog"
      customBody={
        isDelivery && action === "done" ? (
          <Field label="Enter Fuel Filled in (Litres)">
            <AntInputNumber inputMode="decimal" value={litres} onChange={setLitres} />
          </Field>
        ) : (
          questionOf(ticket, wordsOf(ticket)[action])
        )
      }
      onOk={() => send(closingOf(ticket, TicketStatus[action], litres))}
      onCancel={onClose}
    />
  );
}

/** A ticket's status or, while it waits for somebody, what can be done with it. */
export function ServiceActions({ ticket, host, plain }: Props) {
  const [action, setAction] = useState<"done" | "dismissed">();
  if (statusLabelOf(ticket)) return <ServiceStatusInfo ticket={ticket} />;
  const words = wordsOf(ticket);
  const mayDismiss = ticket.type !== "subscription" || inOwnerApplication(host);
  return (
    <div className="ticket-actions">
      {mayDismiss && (
        <Button icon={!plain && <CloseOutlined aria-hidden />} onClick={() => setAction("dismissed")}>
          {words.dismissed}
        </Button>
      )}
      <Button
        color="primary"
        variant="outlined"
        icon={!plain && <CheckOutlined aria-hidden />}
        onClick={() => setAction("done")}
      >
        {words.done}
      </Button>
      {action && (
        <Confirmation ticket={ticket} host={host} action={action} onClose={() => setAction(undefined)} />
      )}
    </div>
  );
}
