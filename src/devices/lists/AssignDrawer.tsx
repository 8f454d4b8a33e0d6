import { Component } from "react";
import { Checkbox, Select } from "@/kit/controls/plain";
import { assignDevices } from "@/data/endpoints/devices";
import { onlyOf } from "@/data/only";
import type { Customer } from "@/data/records";
import { type Failure, outcomeOf } from "@/data/requests/outcome";
import { isActiveStatus } from "@/data/things";
import { asOption, searchByLabel } from "@/kit/controls/options";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { FormDrawer, type FormValues } from "@/kit/forms/FormDrawer";
import { FormField } from "@/kit/forms/legacy/FormField";
import type { FormStore } from "@/kit/forms/legacy/with-form-store";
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
  onRetry(): void;
  client_id: number;
  onAssigned(ids: readonly number[]): void;
  onClose(): void;
}

interface State {
  picked: readonly number[];
  customer?: Customer;
}

export class AssignDrawer extends Component<Props, State> {
  override state: State = { picked: this.props.ids };

  private selectClient(customer_id: number, form: FormStore) {
    const { clientele } = this.props;
    const customer = clientele.customers.find(({ id }) => id === customer_id);
    const { applications } = choicesFor(customer, clientele);
    form.setFieldsValue({
      application_id: onlyOf(applications)?.id,
      vendor_id: customer?.vendor_id,
    });
    this.setState({ customer });
  }

  private readonly handleAssignDevicesToCustomer = async (values: FormValues) => {
    const { rows, client_id, onAssigned } = this.props;
    const { picked, customer } = this.state;
    const choice = values as unknown as AssignmentChoice;
    const assignment = assignmentOf(rowsWithIds(rows, picked), customer!, choice, client_id);
    const outcome = await outcomeOf(assignDevices(client_id, assignment));
    if (outcome.kind === "done") onAssigned(picked);
    return outcome;
  };

  private fields(form: FormStore) {
    const { clientele, client_id } = this.props;
    const { customer } = this.state;
    const { applications, vendors } = choicesFor(customer, clientele);
    return (
      <div className="device-assignment">
        <FormField
          id="customer_id"
          label="Customer *"
          rules={[{ required: true, message: "Please select customer" }]}
        >
          <Select
            placeholder="Select customer"
            showSearch={searchByLabel}
            options={clientele.customers.filter(({ status }) => isActiveStatus(status)).map(asOption)}
            onChange={(id: number) => this.selectClient(id, form)}
          />
        </FormField>
        <FormField
          id="application_id"
          label="Application *"
          rules={[{ required: true, message: "Please select application" }]}
        >
          <Select
            placeholder="Select application"
            showSearch={searchByLabel}
            disabled={!customer}
            options={applications.map(asOption)}
          />
        </FormField>
        {vendors.some(({ id }) => id === customer?.vendor_id) && (
          <FormField id="vendor_id" label="Device vendor">
            <Select options={vendors.map(asOption)} />
          </FormField>
        )}
        <FormField
          id="convert_to_things"
          className="device-conversion"
          valuePropName="checked"
          initialValue={alwaysConverts(client_id)}
        >
          <Checkbox disabled={alwaysConverts(client_id)}>Convert devices to things</Checkbox>
        </FormField>
      </div>
    );
  }

  override render() {
    const { rows, catalogue, clienteleFailure, onRetry, onClose } = this.props;
    const { picked } = this.state;
    return (
      <FormDrawer
        title="Assign To Customer"
        width={860}
        okText="Assign"
        okDisabled={picked.length === 0}
        submit={this.handleAssignDevicesToCustomer}
        doneText="Devices assigned successfully."
        onClose={onClose}
      >
        {(form) => (
          <>
            {clienteleFailure && <FailedNotice isLine message={clienteleFailure.message} onRetry={onRetry} />}
            {this.fields(form)}
            <DevicePicker
              rows={rows}
              catalogue={catalogue}
              picked={picked}
              onChange={(picked) => this.setState({ picked })}
            />
          </>
        )}
      </FormDrawer>
    );
  }
}
