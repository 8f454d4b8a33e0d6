import { Component } from "react";
import type { OrderNote, OrderPurpose, RentalOrder } from "@/data/records";
import { startOf } from "@/data/time";
import { Input, Select } from "@/kit/controls/plain";
import { InstantPicker } from "@/kit/dates/InstantPicker";
import { InstantTimePicker } from "@/kit/dates/InstantTimePicker";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { Field } from "@/kit/forms/Field";
import { FormDrawer } from "@/kit/forms/FormDrawer";
import { RecordDrawer } from "@/kit/forms/RecordDrawer";
import type { ChosenLocation } from "@/kit/maps/LocationPicker";
import { RentalNotesList } from "../details/RentalNotesList";
import type { EditedOrderProps, OrderFormProps } from "../host";
import { PeopleNotice } from "../PeopleNotice";
import { AssetFields } from "./AssetFields";
import { CustomerFields } from "./CustomerFields";
import { frameOf } from "./fields";
import { RentalLocationPicker } from "./RentalLocationPicker";
import { orderTextsOf, savingRide } from "./save";
import {
  agreedIn,
  checkedTestDrive,
  isApproving,
  problemsOf,
  startIn,
  type TestDriveDraft,
  testDriveDraftOf,
  withTime,
} from "./test-drive-draft";

const purposes = [
  { value: "test_drive", label: "Test Drive" },
  { value: "internal_transfer", label: "Internal Transfer" },
];

class DriveForm extends Component<EditedOrderProps<TestDriveDraft>> {
  /** The address that a stored point lacks comes while other fields are filled. */
  private readonly setLocation = (change: ChosenLocation) =>
    this.props.edited.change((draft) => ({ ...draft, location: { ...draft.location, ...change } }));

  /** The answer to a save was lost, and the next save would write the note once more. */
  private readonly dropSavedNote = ([latest]: OrderNote[]) =>
    this.props.edited.change((draft) =>
      latest && latest.note === draft.notes.trim() ? { ...draft, notes: "" } : draft,
    );

  private readonly onSaved = (isUnsure?: boolean) => {
    if (this.props.edited.draft.newCustomer) this.props.host.loadPeople();
    this.props.onSaved(isUnsure);
  };

  private who() {
    const { people } = this.props.host;
    const { draft, stored: order, change } = this.props.edited;
    return (
      <>
        <Field label="Type *" className="half-wide">
          <Select<OrderPurpose>
            disabled={Boolean(order)}
            options={purposes}
            value={draft.order_purpose}
            onChange={(order_purpose) => change({ order_purpose })}
          />
        </Field>
        {draft.order_purpose !== "internal_transfer" && (
          <>
            <Field label="Enquiry Number:" className="half-wide">
              <Input
                autoComplete="off"
                placeholder="Enter Enquiry Number"
                value={draft.custom_order_id}
                onChange={({ target }) => change({ custom_order_id: target.value })}
              />
            </Field>
            <CustomerFields people={people} order={order} draft={draft} onChange={change} />
          </>
        )}
      </>
    );
  }

  private when() {
    const { draft, change } = this.props.edited;
    return (
      <div className="order-fields">
        <Field label="Date *" name="day" className="half-always">
          <InstantPicker
            inputReadOnly
            showNow={false}
            format="DD MMMM"
            placeholder="Date"
            disabledDate={(day) => day < startOf("day")}
            value={draft.day}
            onChange={(day) => change({ day: day && startOf("day", day) })}
          />
        </Field>
        <Field label="Time *" name="time" className="half-always">
          <InstantTimePicker
            inputReadOnly
            showNow={false}
            allowClear={false}
            format="hh:mm A"
            placeholder="Time"
            disabled={!draft.day}
            value={startIn(draft)}
            onChange={(time) => change(withTime(draft, time))}
          />
        </Field>
      </div>
    );
  }

  /** They take from the lists of people whom a number means, and whose an order is. */
  private fields() {
    const { vendor, people } = this.props.host;
    const { draft, stored: order, change } = this.props.edited;
    const creator = people.allUsersList[order?.created_by ?? 0];
    return (
      <div className="order-fields">
        {creator && (
          <p>
            Order added by: <strong>{creator}</strong>
          </p>
        )}
        {this.who()}
        {this.when()}
        <RentalLocationPicker allFields={draft.location} setLocation={this.setLocation} />
        <AssetFields setting={{ vendor, people, order }} draft={draft} onChange={change} />
        {order && (
          <div className="order-field">
            <Field label="Notes">
              <Input.TextArea
                autoSize={{ minRows: 2 }}
                value={draft.notes}
                onChange={({ target }) => change({ notes: target.value })}
              />
            </Field>
            <RentalNotesList
              vendor={vendor}
              allUsersList={people.allUsersList}
              order_id={order.order_id}
              viewMore
              onNotes={this.dropSavedNote}
            />
          </div>
        )}
      </div>
    );
  }

  override render() {
    const { host, ask, edited } = this.props;
    const { vendor, people } = host;
    const { stored: order } = edited;
    const check = (draft: TestDriveDraft, now?: RentalOrder) =>
      checkedTestDrive(draft, { vendor, people, order: now });
    return (
      <FormDrawer
        {...frameOf(this.props)}
        {...orderTextsOf(order)}
        {...(isApproving({ vendor, order }) && { title: "Approve Order", okText: "Approve" })}
        problems={problemsOf(edited.draft, order)}
        submit={savingRide(vendor, edited, check)}
        okDisabled={!host.hasPeople}
        onDone={this.onSaved}
        onLost={ask ? undefined : () => this.onSaved(true)}
      >
        <PeopleNotice host={host} />
        {host.hasPeople ? this.fields() : !host.peopleFailure && <SkeletonRows count={2} />}
      </FormDrawer>
    );
  }
}

/** Adds, edits or approves a test drive or a transfer. */
export const TestDriveOrderForm = (props: OrderFormProps) => (
  <RecordDrawer
    {...frameOf(props)}
    title="Edit order"
    ask={props.ask}
    draftOf={testDriveDraftOf}
    together={agreedIn}
  >
    {(edited) => <DriveForm {...props} edited={edited} />}
  </RecordDrawer>
);
