import { type ReactNode, useEffect, useState } from "react";
import { WorkOrderStatus } from "@/data/records";
import { AntButton } from "@/kit/controls/AntButton";
import { searchByLabel } from "@/kit/controls/options";
import { Input, Select } from "@/kit/controls/plain";
import { ActionDialog } from "@/kit/dialogs/ActionDialog";
import { Sending } from "@/kit/feedback/Sending";
import { Field } from "@/kit/forms/Field";
import { type Fact, Facts } from "@/kit/text/Facts";
import { isOpen, ServiceStatusInfo } from "./cells";
import { assignmentOf, changeOrder, fuelFillStepOf } from "./changes";
import type { Choice, WorkOrder } from "./load";
import { LitresField } from "./LitresField";
import { assigneeOf, filledOnText, litresText } from "./texts";

interface Props {
  order: WorkOrder;
  usersList: readonly Choice[];
  /** May assign, approve and reject. */
  isManager: boolean;
  reload(): void;
}

interface FormProps extends Props {
  /** Something is typed, or a question is open. */
  onEntries(areThere: boolean): void;
  /** The work order's rows, between its button and its sections. */
  children: ReactNode;
}

function Assignment({ order, usersList, isManager, reload }: Props) {
  const assignee = assigneeOf(order);
  const [chosen, setChosen] = useState(assignee?.id);
  const assign = () => changeOrder(order, assignmentOf(chosen), reload);
  return (
    <Sending noticePlace="toast">
      {({ isBusy, send }) => (
        <section>
          <Field label="Assigned to">
            <Select
              placeholder="Select a user"
              showSearch={searchByLabel}
              disabled={!isManager || !isOpen(order) || isBusy}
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
              <AntButton disabled={isBusy} onClick={() => setChosen(assignee?.id)}>
                Cancel
              </AntButton>
              <AntButton type="primary" loading={isBusy} onClick={() => send(assign)}>
                Save
              </AntButton>
            </div>
          )}
        </section>
      )}
    </Sending>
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
export function FuelFill({ onEntries, children, ...props }: FormProps) {
  const { order, isManager, reload } = props;
  /** The status to which the open question belongs. Once somebody else has taken that step, it goes. */
  const [askedStatus, setAskedStatus] = useState<number>();
  const [litres, setLitres] = useState<number | null>(null);
  const [remarks, setRemarks] = useState("");
  const close = () => {
    setAskedStatus(undefined);
    setLitres(null);
  };
  const isToComplete = isOpen(order);
  const isToApprove = isManager && order.status === WorkOrderStatus.awaitingApproval;
  const holdsEntries = askedStatus === order.status || (isToComplete && litres !== null);
  useEffect(() => {
    onEntries(holdsEntries);
    return () => onEntries(false);
  }, [onEntries, holdsEntries]);
  const step = (isRejected: boolean) => () =>
    changeOrder(order, fuelFillStepOf(order, { litres, remarks }, isRejected), reload);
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
  return (
    <>
      {isToComplete && ask("Complete Ticket")}
      {isToApprove && ask("Approve / Reject")}
      {children}
      <Assignment key={`${order.status} ${assigneeOf(order)?.id}`} {...props} />
      <section>
        <h3>{isToComplete ? "Tasks Associated" : "Info"}</h3>
        {isToComplete ? litresField("Enter value") : <Facts facts={fuelFacts(order)} />}
        {isToComplete && litres !== null && ask("Save")}
      </section>
      {askedStatus === order.status && (
        <ActionDialog
          title={`${order.title ?? ""} - ${isToComplete ? "Close" : "Approval"} confirmation`}
          about={`Thing: ${order.entity_name}`}
          className="work-order-dialog"
          noticePlace="toast"
          modal={{ closable: true }}
          okText={isToComplete ? "Complete" : "Approve"}
          cancelText={isToComplete ? "Cancel" : "Reject"}
          submit={step(false)}
          submitOther={isToComplete ? undefined : step(true)}
          onClose={close}
        >
          {isToComplete ? (
            <>
              {litresField("Enter Fuel Fill Amount")}
              <p>Are you sure you want to complete the work-order?</p>
            </>
          ) : (
            <>
              <Facts
                facts={[...fuelFacts(order), ["Status", <ServiceStatusInfo key="status" order={order} />]]}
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
        </ActionDialog>
      )}
    </>
  );
}
