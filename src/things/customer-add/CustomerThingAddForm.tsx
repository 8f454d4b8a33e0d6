import { Component, createRef, type ReactElement } from "react";
import { isEqual } from "es-toolkit";
import { ApplicationCode, CustomerSpecificIds, type PageProps } from "@/data/access";
import { getDevicesByAssignment } from "@/data/endpoints/devices";
import { addThings, getMachineInfoTemplates, getThingTemplatesList } from "@/data/endpoints/things";
import { listOf } from "@/data/lenient";
import { type Device, ThingCategoryId } from "@/data/records";
import { type Outcome, outcomeOf, replyOf } from "@/data/requests/outcome";
import { AntButton } from "@/kit/controls/AntButton";
import { AntInput } from "@/kit/controls/AntInput";
import { AntSelect } from "@/kit/controls/AntSelect";
import { CoordinateInput } from "@/kit/controls/CoordinateInput";
import { asOption, searchByLabel } from "@/kit/controls/options";
import { askFirst } from "@/kit/feedback/ask-first";
import { Answered } from "@/kit/feedback/Asked";
import { type Answer, Asking } from "@/kit/feedback/Asking";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { Field } from "@/kit/forms/Field";
import { FormDrawer } from "@/kit/forms/FormDrawer";
import { type CategoryData, loadCatalogue } from "../list/load";
import { getDeviceGpsStatus } from "../shared/form-options";
import { StockAssignments } from "../shared/owners";
import { SystemSource } from "../systems/SystemSource";
import {
  blank,
  type Entries,
  isGenerator,
  nameOf,
  problemsOf,
  recordOf,
  systemTemplatesOf,
  type Templates,
  thingTypesOf,
} from "./record";
import "./customer-add.css";

interface Props extends Pick<PageProps, "client_id" | "application_id"> {
  customer_id: number;
  customer_name: string;
  selected_application_id: number;
  /** After a good save, before `onClose`. */
  successModalClose?(): void;
  onClose(): void;
}

interface Answers {
  catalogue: Answer<CategoryData>;
  devices: Answer<Device[]>;
  templates: Answer<Templates>;
}

const serialOf = ({ qr_code, name }: Device) => qr_code || String(name ?? "");
const optionsOf = (list: readonly { id: number; name: string }[] = []) => list.map(asOption);

/** A select whose choices didn't come says so in its place. */
const orFailure = (
  what: string,
  { failure, retry }: Answer<unknown>,
  select: ReactElement<{ id?: string }>,
) =>
  failure ? (
    <FailedNotice isLine message={`The ${what} could not be loaded.`} failure={failure} onRetry={retry} />
  ) : (
    select
  );

/** Adds one thing with its essentials to one application of a customer, on a device out of the user's own stock. */
export class CustomerThingAddForm extends Component<Props, { entries: Entries }> {
  override state: { entries: Entries } = { entries: blank };
  private readonly form = createRef<FormDrawer>();
  private readonly assignments = new StockAssignments();

  private readonly getDeviceList = async () =>
    listOf(
      (await replyOf(getDevicesByAssignment(this.props.client_id, { assignment: "unassigned" }))).devices,
    );

  private readonly getTemplates = async (): Promise<Templates> => {
    const [things, machines] = await Promise.all([
      replyOf(
        getThingTemplatesList({ customer_id: this.props.client_id, category_id: ThingCategoryId.generator }),
      ),
      replyOf(
        getMachineInfoTemplates({
          customer_id: this.props.client_id,
          category_id: ThingCategoryId.generator,
        }),
      ),
    ]);
    return { things: listOf(things.template_list), machines: listOf(machines.template_list) };
  };

  private getSystems(templates?: Templates) {
    const { customer_id: client_id, selected_application_id: application_id } = this.props;
    const { entries } = this.state;
    const source = new SystemSource({ client_id, application_id }, ThingCategoryId.generator);
    return Promise.all(
      systemTemplatesOf(entries, templates).map((id) => (id === "custom" ? { id } : source.template(id))),
    );
  }

  private change = (change: Partial<Entries>) =>
    this.setState(({ entries }) => ({ entries: { ...entries, ...change } }));

  private readonly resetChanges = () =>
    askFirst({
      title: "Reset Changes?",
      about: nameOf(this.state.entries),
      content: "Are you sure you want to reset the changes.",
      okText: "Reset To Default",
      cancelText: "Close",
      isDangerous: true,
      onOk: () => {
        this.setState({ entries: blank });
        this.form.current?.beginAnew();
      },
    });

  private async saveThingsData(
    { catalogue, devices, templates }: Answers,
    endIfLeft: () => void,
  ): Promise<Outcome<unknown>> {
    const { client_id, customer_id, customer_name, selected_application_id: application_id } = this.props;
    const { entries } = this.state;
    const device = devices.data?.find(({ id }) => id === entries.device_id);
    // Before the device changes hands: without its systems the thing would show nothing.
    const systems = await this.getSystems(templates.data);
    const category = catalogue.data?.categories.find(({ id }) => id === entries.thing_type);
    const hasPosition = getDeviceGpsStatus(device);
    const thing = recordOf(entries, { category, templates: templates.data, systems, hasPosition });
    const assignment = {
      device_ids: device ? [{ id: device.id, serial_no: serialOf(device) }] : [],
      customer_id,
      customer_name,
      application_id,
      convert_device_to_things: Number(client_id) === CustomerSpecificIds.plainDevicesClient,
    };
    return this.assignments.before(client_id, assignment, endIfLeft, () =>
      outcomeOf(addThings({ client_id: customer_id, application_id }, { things: [thing] })),
    );
  }

  private coordinate(axis: "latitude" | "longitude", placeholder: string, name: string) {
    return (
      <CoordinateInput
        axis={axis}
        aria-label={name}
        placeholder={placeholder}
        value={this.state.entries[axis]}
        onChange={(typed) => this.change({ [axis]: typed })}
      />
    );
  }

  private input(key: keyof typeof blank, placeholder: string) {
    return (
      <AntInput
        placeholder={placeholder}
        value={this.state.entries[key]}
        onChange={({ target }) => this.change({ [key]: target.value })}
      />
    );
  }

  private fields(catalogue: CategoryData, { devices, templates }: Answers) {
    const { entries } = this.state;
    const types = thingTypesOf(catalogue, this.props.selected_application_id, this.props);
    if (types.length === 0) return <FailedNotice message="This application has no thing types." />;
    const stock = listOf(devices.data).map((device) => ({ value: device.id, label: serialOf(device) }));
    return (
      <>
        <Field label="Thing Type" name="thing_type">
          <AntSelect
            placeholder="Select Thing Type"
            showSearch={searchByLabel}
            options={optionsOf(types)}
            value={entries.thing_type}
            onChange={(thing_type: number) => this.change({ thing_type, thing_template: undefined })}
          />
        </Field>
        {isGenerator(entries) && (
          <Field label="Thing template *" name="thing_template">
            {orFailure(
              "templates",
              templates,
              <AntSelect
                placeholder="Select template"
                showSearch={searchByLabel}
                loading={!templates.hasCome}
                options={optionsOf(templates.data?.things)}
                value={entries.thing_template}
                onChange={(thing_template: number) => this.change({ thing_template })}
              />,
            )}
          </Field>
        )}
        <Field label="Add devices">
          {orFailure(
            "devices",
            devices,
            <AntSelect
              placeholder="Select Device"
              allowClear
              showSearch={searchByLabel}
              loading={!devices.hasCome}
              options={stock.length > 0 ? [{ label: "Unassigned", options: stock }] : []}
              value={entries.device_id}
              onChange={(device_id?: number) => this.change({ device_id })}
            />,
          )}
        </Field>
        {entries.device_id && entries.thing_type && !isGenerator(entries) && (
          <p className="klvr-label">It shows no values until its parameters are configured.</p>
        )}
        <Field label="Thing Name" name="thing_name">
          {this.input("thing_name", "Type Thing Name")}
        </Field>
        <Field label="Location" name="place">
          <fieldset className="customer-thing-place">
            {this.coordinate("latitude", "Enter Latitude", "Latitude")}
            {this.coordinate("longitude", "Enter Longitude", "Longitude")}
          </fieldset>
        </Field>
        {isGenerator(entries) && (
          <>
            <Field label="Engine serial No.">
              {this.input("engine_serial_no", "Type engine serial number")}
            </Field>
            <Field label="Genset Serial No.">
              {this.input("genset_serial_no", "Type genset serial number")}
            </Field>
            {!nameOf(entries) && (
              <p className="klvr-label">
                Please enter at least thing name / Engine serial Number / Genset serial Number
              </p>
            )}
          </>
        )}
      </>
    );
  }

  private drawer(answers: Answers) {
    const { customer_name, selected_application_id, successModalClose, onClose } = this.props;
    const application = answers.catalogue.data?.applications.find(
      ({ id }) => Number(id) === selected_application_id,
    );
    return (
      <FormDrawer
        ref={this.form}
        title={`Things addition - ${customer_name}${application ? ` - (\u00a0${application.name}\u00a0)` : ""}`}
        okText="Save"
        okDisabled={!nameOf(this.state.entries)}
        action={
          <AntButton disabled={isEqual(this.state.entries, blank)} onClick={this.resetChanges}>
            Reset changes
          </AntButton>
        }
        problems={problemsOf(this.state.entries)}
        submit={(endIfLeft) => this.saveThingsData(answers, endIfLeft)}
        doneText="Thing added successfully"
        onDone={successModalClose}
        onClose={onClose}
      >
        <Answered answer={answers.catalogue}>{(catalogue) => this.fields(catalogue, answers)}</Answered>
      </FormDrawer>
    );
  }

  override render() {
    return (
      <Asking ask={() => loadCatalogue(ApplicationCode.platformOwner)}>
        {(catalogue) => (
          <Asking ask={this.getDeviceList}>
            {(devices) => (
              <Asking ask={this.getTemplates} waits={!isGenerator(this.state.entries)}>
                {(templates) => this.drawer({ catalogue, devices, templates })}
              </Asking>
            )}
          </Asking>
        )}
      </Asking>
    );
  }
}
