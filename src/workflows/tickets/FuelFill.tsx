import { type ReactNode, useState } from "react";
import { Button, Input, Modal, Select } from "@/kit/controls/plain";
import { AntInputNumber } from "@/kit/controls/AntInputNumber";
import { Field } from "@/kit/forms/Field";
import { type Fact, Facts } from "@/kit/text/Facts";
import { isOpen, ServiceStatusInfo } from "./cells";
import { assignmentOf, fuelFillStepOf } from "./changes";
import { TicketStatus } from "./kinds";
import type { Choice, Ticket } from "./load";
import { filledOnText, litresText } from "./texts";
import { useSending } from "./use-sending";

interface Props {
  ticket: Ticket;
  usersList: readonly Choice[];
  /** May assign, approve and reject. */
  isManager: boolean;
  onChanged(): void;
  /** The ticket's rows, between its button and its sections. */
  children?: ReactNode;
}

const addressOf = ({ id, customer_id }: Ticket) => ({ customer_id: customer_id!, service_id: id });

function Assignment({ ticket, usersList, isManager, onChanged }: Props) {
  const [assignee] = ticket.assigned_to ?? [];
  const [chosen, setChosen] = useState(assignee?.id);
  const { running, send } = useSending(addressOf(ticket), onChanged);
  return (
    <section>
      <Field label="Assigned to">
        <Select
          placeholder="Select a user"
          showSearch={{ optionFilterProp: "label" }}
          disabled={!isManager || !isOpen(ticket) || Boolean(running)}
          options={usersList.map(({ title, value }) => ({ value, label: title }))}
          labelRender={({ label, value }) => (value === assignee?.id ? assignee.name : label)}
          value={chosen}
          onChange={setChosen}
        />
      </Field>
      {chosen !== assignee?.id && (
        <div className="ticket-actions">
          <Button disabled={Boolean(running)} onClick={() => setChosen(assignee?.id)}>
            Cancel
          </Button>
          <Button type="primary" loading={Boolean(running)} onClick={() => send(assignmentOf(chosen))}>
            Save
          </Button>
        </div>
      )}
    </section>
  );
}

const fuelFacts = ({ ticket_data }: Ticket): Fact[] => [
  ["Fuel Filled by Technician", litresText(ticket_data?.fuel_filled) ?? "NA"],
  [
    "System fill",
    <>
      {litresText(ticket_data?.system_fuel_filled, 2) ?? "NA"}
      <span className="ticket-note">{filledOnText(ticket_data)}</span>
    </>,
  ],
];

/** A fuel fill on its way: assigned by a manager, completed by a technician, approved or rejected. */
export function FuelFill(props: Props) {
  const { ticket, isManager, onChanged, children } = props;
  const [isAsking, setAsking] = useState(false);
  const [litres, setLitres] = useState<number | null>(null);
  const [remarks, setRemarks] = useState("");
  const close = () => {
    setAsking(false);
    setLitres(null);
  };
  const { running, send } = useSending(addressOf(ticket), () => {
    close();
    onChanged();
  });
  const isToComplete = isOpen(ticket);
  const isToApprove = isManager && ticket.status === TicketStatus.awaitingApproval;
  const isRejecting = running?.status === TicketStatus.dismissed;
  const step = (isRejected: boolean) => send(fuelFillStepOf(ticket, { litres, remarks }, isRejected));
  const litresField = (placeholder: string) => (
    <Field label="Fuel Filled (L)*">
      <AntInputNumber inputMode="decimal" placeholder={placeholder} value={litres} onChange={setLitres} />
    </Field>
  );
  const ask = (text: string) => (
    <div className="ticket-actions">
      <Button type="primary" onClick={() => setAsking(true)}>
        {text}
      </Button>
    </div>
  );
  const thing: Fact = ["Thing", ticket.entity_name];
  return (
    <>
      {isToComplete && ask("Complete Ticket")}
      {isToApprove && ask("Approve / Reject")}
      {children}
      <Assignment key={ticket.assigned_to?.[0]?.id} {...props} />
      <section>
        <h3>{isToComplete ? "Tasks Associated" : "Info"}</h3>
        {isToComplete ? litresField("Enter value") : <Facts facts={fuelFacts(ticket)} />}
        {isToComplete && litres !== null && ask("Save")}
      </section>
      {isAsking && (
        <Modal
          open
          centered
          className="ticket-dialog"
          title={`${ticket.title ?? ""} - ${isToComplete ? "Close" : "Approval"} confirmation`}
          onCancel={() => running || close()}
          footer={
            <div className="ticket-actions">
              <Button
                danger={!isToComplete}
                loading={isRejecting}
                disabled={running && !isRejecting}
                onClick={isToComplete ? close : () => step(true)}
              >
                {isToComplete ? "Cancel" : "Reject"}
              </Button>
              <Button
                type="primary"
                loading={running && !isRejecting}
                disabled={isRejecting}
                onClick={() => step(false)}
              >
                {isToComplete ? "Complete" : "Approve"}
              </Button>
            </div>
          }
        >
          {isToComplete ? (
            <>
              <Facts facts={[thing]} />
              {litresField("Enter Fuel Fill Amount")}
              <p>Are you sure you want to complete the work-order?</p>
            </>
          ) : (
            <>
              <Facts
                facts={[
                  thing,
                  ...fuelFacts(ticket),
                  ["Status", <ServiceStatusInfo key="status" ticket={ticket} />],
                ]}
              />
              <Field label="Remarks*">
                <Input.TextArea
                  rows={3}
                  placeholder="Write your remarks"
                  value={remarks}
                  onChange={({ target }) => setRemarks(target.value)}
                />
              </Field>
            </>
          )}
        </Modal>
      )}
    </>
  );
}
