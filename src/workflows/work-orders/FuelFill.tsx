import { type ReactNode, useState } from "react";
import { WorkOrderStatus } from "@/data/records";
import { AntButton } from "@/kit/controls/AntButton";
import { searchByLabel } from "@/kit/controls/options";
import { BackModal } from "@/kit/controls/BackModal";
import { Input, Select } from "@/kit/controls/plain";
import { Field } from "@/kit/forms/Field";
import { type Fact, Facts } from "@/kit/text/Facts";
import { isOpen, ServiceStatusInfo } from "./cells";
import { assignmentOf, fuelFillStepOf } from "./changes";
import type { Choice, WorkOrder } from "./load";
import { LitresField } from "./LitresField";
import { filledOnText, litresText } from "./texts";
import { useSending } from "./use-sending";

interface Props {
  order: WorkOrder;
  usersList: readonly Choice[];
  /** May assign, approve and reject. */
  isManager: boolean;
  reload(): void;
  /** The work order's rows, between its button and its sections. */
  children?: ReactNode;
}

const addressOf = ({ id, customer_id }: WorkOrder) => ({ customer_id: customer_id!, service_id: id });

function Assignment({ order, usersList, isManager, reload }: Props) {
  const [assignee] = order.assigned_to ?? [];
  const [chosen, setChosen] = useState(assignee?.id);
  const { running, send } = useSending(addressOf(order), { reload });
  return (
    <section>
      <Field label="Assigned to">
        <Select
          placeholder="Select a user"
          showSearch={searchByLabel}
          disabled={!isManager || !isOpen(order) || Boolean(running)}
          options={usersList
            .filter(({ value, isInactive }) => !isInactive || value === assignee?.id)
            .map(({ title, value }) => ({ value, label: title }))}
          labelRender={({ label, value }) => (value === assignee?.id ? assignee.name : label)}
          value={chosen}
          onChange={setChosen}
        />
      </Field>
      {chosen !== assignee?.id && (
        <div className="work-order-actions">
          <AntButton disabled={Boolean(running)} onClick={() => setChosen(assignee?.id)}>
            Cancel
          </AntButton>
          <AntButton type="primary" loading={Boolean(running)} onClick={() => send(assignmentOf(chosen))}>
            Save
          </AntButton>
        </div>
      )}
    </section>
  );
}

const fuelFacts = ({ ticket_data }: WorkOrder): Fact[] => [
  ["Fuel Filled by Technician", litresText(ticket_data?.fuel_filled) ?? "NA"],
  [
    "System fill",
    <>
      {litresText(ticket_data?.system_fuel_filled, 2) ?? "NA"}
      <span className="work-order-note">{filledOnText(ticket_data)}</span>
    </>,
  ],
];

/** A fuel fill on its way: assigned by a manager, completed by a technician, approved or rejected. */
export function FuelFill(props: Props) {
  const { order, isManager, reload, children } = props;
  /** The status to which the open question belongs. Once somebody else has taken that step, it goes. */
  const [askedStatus, setAskedStatus] = useState<number>();
  const [litres, setLitres] = useState<number | null>(null);
  const [remarks, setRemarks] = useState("");
  const close = () => {
    setAskedStatus(undefined);
    setLitres(null);
  };
  const { running, send } = useSending(addressOf(order), { reload, onDone: close });
  const isToComplete = isOpen(order);
  const isToApprove = isManager && order.status === WorkOrderStatus.awaitingApproval;
  const isRejecting = running?.status === WorkOrderStatus.dismissed;
  const step = (isRejected: boolean) => send(fuelFillStepOf(order, { litres, remarks }, isRejected));
  const litresField = (placeholder: string) => (
    <LitresField label="Fuel Filled (L)*" placeholder={placeholder} value={litres} onChange={setLitres} />
  );
  const ask = (text: string) => (
    <div className="work-order-actions">
      <AntButton type="primary" onClick={() => setAskedStatus(order.status)}>
        {text}
      </AntButton>
    </div>
  );
  const thing: Fact = ["Thing", order.entity_name];
  return (
    <>
      {isToComplete && ask("Complete Ticket")}
      {isToApprove && ask("Approve / Reject")}
      {children}
      <Assignment key={`${order.status} ${order.assigned_to?.[0]?.id}`} {...props} />
      <section>
        <h3>{isToComplete ? "Tasks Associated" : "Info"}</h3>
        {isToComplete ? litresField("Enter value") : <Facts facts={fuelFacts(order)} />}
        {isToComplete && litres !== null && ask("Save")}
      </section>
      {askedStatus === order.status && (
        <BackModal
          open
          centered
          className="work-order-dialog"
          title={`${order.title ?? ""} - ${isToComplete ? "Close" : "Approval"} confirmation`}
          onCancel={() => running || close()}
          footer={
            <div className="work-order-actions">
              <AntButton
                danger={!isToComplete}
                loading={isRejecting}
                disabled={running && !isRejecting}
                onClick={isToComplete ? close : () => step(true)}
              >
                {isToComplete ? "Cancel" : "Reject"}
              </AntButton>
              <AntButton
                type="primary"
                loading={running && !isRejecting}
                disabled={isRejecting}
                onClick={() => step(false)}
              >
                {isToComplete ? "Complete" : "Approve"}
              </AntButton>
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
                  ...fuelFacts(order),
                  ["Status", <ServiceStatusInfo key="status" order={order} />],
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
        </BackModal>
      )}
    </>
  );
}
