import { Component } from "react";
import type { OrderNote, OrderPurpose } from "@/data/records";
import { startOf } from "@/data/time";
import { Input, Select } from "@/kit/controls/plain";
import { InstantPicker } from "@/kit/dates/InstantPicker";
import { InstantTimePicker } from "@/kit/dates/InstantTimePicker";
import { Field } from "@/kit/forms/Field";
import { FormDrawer } from "@/kit/forms/FormDrawer";
import type { ChosenLocation } from "@/kit/maps/LocationPicker";
import { RentalNotesList } from "../details/RentalNotesList";
import type { OrderFormProps } from "../host";
import { PeopleNotice } from "../PeopleNotice";
import { AssetFields } from "./AssetFields";
import { CustomerFields } from "./CustomerFields";
import { drawerWidth } from "./fields";
import { RentalLocationPicker } from "./RentalLocationPicker";
import { orderTextsOf, placeOrder } from "./save";
import {
  checkedTestDrive,
  isApproving,
  type TestDriveDraft,
  testDriveDraftOf,
  withDay,
  withPurpose,
  withTime,
} from "./test-drive-draft";

const purposes = [
  { value: "test_drive", label: "Test Drive" },
  { value: "internal_transfer", label: "Internal Transfer" },
];

/** Adds, edits or approves a test drive or a transfer. */
export class TestDriveOrderForm extends Component<OrderFormProps, { draft: TestDriveDraft }> {
  override state = { draft: testDriveDraftOf(this.props.order) };

  private readonly change = (draft: TestDriveDraft) => this.setState({ draft });

  /** An address follows its point a moment later. */
  private readonly setLocation = (change: ChosenLocation) =>
    this.setState(({ draft }) => ({ draft: { ...draft, location: { ...draft.location, ...change } } }));

  /** The answer to a save was lost, and the next save would write the note once more. */
  private readonly dropSavedNote = ([latest]: OrderNote[]) =>
    this.setState(({ draft }) =>
      latest && latest.note === draft.notes.trim() ? { draft: { ...draft, notes: "" } } : null,
    );

  private who() {
    const { host, order } = this.props;
    const { draft } = this.state;
    return (
      <>
        <Field label="Type *" className="half-wide">
          <Select<OrderPurpose>
            disabled={Boolean(order)}
            options={purposes}
            value={draft.order_purpose}
            onChange={(purpose) => this.change(withPurpose(draft, purpose))}
          />
        </Field>
        {draft.order_purpose !== "internal_transfer" && (
          <>
            <Field label="Enquiry Number:" className="half-wide">
              <Input
                autoComplete="off"
                placeholder="Enter Enquiry Number"
                value={draft.custom_order_id}
                onChange={({ target }) => this.change({ ...draft, custom_order_id: target.value })}
              />
            </Field>
            <CustomerFields people={host.people} order={order} draft={draft} onChange={this.change} />
          </>
        )}
      </>
    );
  }

  private when() {
    const { draft } = this.state;
    return (
      <div className="order-fields">
        <Field label="Date *" className="half-always">
          <InstantPicker
            inputReadOnly
            showNow={false}
            format="DD MMMM"
            placeholder="Date"
            disabledDate={(day) => day < startOf("day")}
            value={draft.day}
            onChange={(day) => this.change(withDay(draft, day))}
          />
        </Field>
        <Field label="Time *" className="half-always">
          <InstantTimePicker
            inputReadOnly
            showNow={false}
            allowClear={false}
            format="hh:mm A"
            placeholder="Time"
            disabled={!draft.day}
            value={draft.start_date}
            onChange={(time) => this.change(withTime(draft, time))}
          />
        </Field>
      </div>
    );
  }

  override render() {
    const { host, order, onSaved, onClose } = this.props;
    const { vendor, people } = host;
    const { draft } = this.state;
    const setting = { vendor, people, order };
    const creator = people.allUsersList[order?.created_by ?? 0];
    return (
      <FormDrawer
        closable
        width={drawerWidth()}
        {...orderTextsOf(order)}
        {...(isApproving(setting) && { title: "Approve Order", okText: "Approve" })}
        submit={() => placeOrder(vendor, checkedTestDrive(draft, setting), order)}
        onDone={() => onSaved(draft.newCustomer !== undefined)}
        onLost={order ? undefined : () => onSaved(draft.newCustomer !== undefined)}
        onClose={onClose}
      >
        <div className="order-fields">
          <PeopleNotice host={host} />
          {creator && (
            <p>
              Order added by: <strong>{creator}</strong>
            </p>
          )}
          {this.who()}
          {this.when()}
          <RentalLocationPicker allFields={draft.location} setLocation={this.setLocation} />
          <AssetFields setting={setting} draft={draft} onChange={this.change} />
          {order && (
            <div className="order-field">
              <Field label="Notes">
                <Input.TextArea
                  autoSize={{ minRows: 2 }}
                  value={draft.notes}
                  onChange={({ target }) => this.change({ ...draft, notes: target.value })}
                />
              </Field>
              <RentalNotesList
                vendor={host.vendor}
                allUsersList={host.people.allUsersList}
                order_id={order.order_id}
                viewMore
                onNotes={this.dropSavedNote}
              />
            </div>
          )}
        </div>
      </FormDrawer>
    );
  }
}
