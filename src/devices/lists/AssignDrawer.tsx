import { Component } from "react";
import { assignDevices } from "@/data/endpoints/devices";
import { onlyOf } from "@/data/only";
import type { Customer } from "@/data/records";
import { remember } from "@/data/remember";
import { type Failure, outcomeOf } from "@/data/requests/outcome";
import { isActiveStatus } from "@/data/things";
import { asOption, namedApart, searchByLabel } from "@/kit/controls/options";
import { Checkbox, Select } from "@/kit/controls/plain";
import { namesText } from "@/kit/feedback/ask-first";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { CheckedField } from "@/kit/forms/CheckedField";
import { Field } from "@/kit/forms/Field";
import { FormDrawer } from "@/kit/forms/FormDrawer";
import { alwaysConverts, type AssignmentChoice, assignmentOf, choicesFor } from "./assignment";
import { DevicePicker } from "./DevicePicker";
import type { Clientele } from "./load";
import { type Catalogue, type DeviceRow, rowsWithIds } from "./rows";

interface Props {
  /** All unassigned devices. */
  rows: readonly DeviceRow[];
  catalogue: Catalogue;
  /** What is picked at first. */
  ids: readonly number[];
  clientele: Clientele;
  clienteleFailure?: Failure;
  isClienteleAwaited: boolean;
  onRetry(): void;
  client_id: number;
  onAssigned(ids: readonly number[]): void;
  onClose(): void;
}

interface Choice extends Partial<AssignmentChoice> {
  customer?: Customer;
}

interface State {
  picked: readonly number[];
  choice: Choice;
}

export class AssignDrawer extends Component<Props, State> {
  override state: State = {
    picked: this.props.ids,
    choice: { convert_to_things: alwaysConverts(this.props.client_id) },
  };

  private readonly idsIn = remember((rows: readonly DeviceRow[], ids: readonly number[]) =>
    rowsWithIds(rows, ids).map(({ id }) => id),
  );

  /** The list loads anew after a lost answer: what has been assigned stands in it no more. */
  private get picked() {
    return this.idsIn(this.props.rows, this.state.picked);
  }

  private choose(change: Choice) {
    this.setState(({ choice }) => ({ choice: { ...choice, ...change } }));
  }

  private selectClient(customer_id: number) {
    const { clientele } = this.props;
    const customer = clientele.customers.find(({ id }) => id === customer_id);
    const { applications } = choicesFor(customer, clientele);
    this.choose({
      customer,
      application_id: onlyOf(applications)?.id,
      vendor_id: customer?.vendor_id,
    });
  }

  private readonly handleAssignDevicesToCustomer = async () => {
    const { rows, client_id, onAssigned } = this.props;
    const { customer, ...choice } = this.state.choice;
    const { picked } = this;
    const assignment = assignmentOf(
      rowsWithIds(rows, picked),
      customer!,
      choice as AssignmentChoice,
      client_id,
    );
    const outcome = await outcomeOf(assignDevices(client_id, assignment));
    if (outcome.kind === "done") onAssigned(picked);
    return outcome;
  };

  private fields() {
    const { clientele, isClienteleAwaited, client_id } = this.props;
    const { customer, ...choice } = this.state.choice;
    const { applications, vendors } = choicesFor(customer, clientele);
    return (
      <div className="device-assignment">
        <CheckedField label="Customer *" value={customer} error={!customer && "Please select customer"}>
          <Select
            placeholder="Select customer"
            showSearch={searchByLabel}
            notFoundContent={isClienteleAwaited ? "Loading..." : undefined}
            options={namedApart(clientele.customers.filter(({ status }) => isActiveStatus(status)))}
            value={customer?.id}
            onChange={(id: number) => this.selectClient(id)}
          />
        </CheckedField>
        <CheckedField
          // With another customer it starts untouched.
          key={customer?.id}
          label="Application *"
          value={choice.application_id}
          error={choice.application_id === undefined && "Please select application"}
        >
          <Select
            placeholder="Select application"
            showSearch={searchByLabel}
            disabled={!customer}
            options={applications.map(asOption)}
            value={choice.application_id}
            onChange={(application_id: number) => this.choose({ application_id })}
          />
        </CheckedField>
        {vendors.some(({ id }) => id === customer?.vendor_id) && (
          <Field label="Device vendor">
            <Select
              options={vendors.map(asOption)}
              value={choice.vendor_id}
              onChange={(vendor_id: number) => this.choose({ vendor_id })}
            />
          </Field>
        )}
        <Checkbox
          className="device-conversion"
          disabled={alwaysConverts(client_id)}
          checked={choice.convert_to_things}
          onChange={({ target }) => this.choose({ convert_to_things: target.checked })}
        >
          Convert devices to things
        </Checkbox>
      </div>
    );
  }

  override render() {
    const { rows, catalogue, clienteleFailure, onRetry, onClose } = this.props;
    const { customer, application_id } = this.state.choice;
    const { picked } = this;
    return (
      <FormDrawer
        title="Assign To Customer"
        width={860}
        okText="Assign"
        okDisabled={picked.length === 0}
        isIncomplete={!customer || application_id === undefined}
        submit={this.handleAssignDevicesToCustomer}
        doneText={`Devices assigned successfully. ${namesText(rowsWithIds(rows, picked).map(({ qr_code }) => qr_code))}`}
        onClose={onClose}
      >
        {clienteleFailure && (
          <FailedNotice
            isLine
            message="The customers could not be loaded."
            failure={clienteleFailure}
            onRetry={onRetry}
          />
        )}
        {this.fields()}
        <DevicePicker
          rows={rows}
          catalogue={catalogue}
          picked={picked}
          onChange={(picked) => this.setState({ picked })}
        />
      </FormDrawer>
    );
  }
}
