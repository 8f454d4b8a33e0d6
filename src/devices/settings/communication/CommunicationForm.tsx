import { type ChangeEvent, Component } from "react";
import ExclamationCircleOutlined from "@ant-design/icons/ExclamationCircleOutlined";
import type { DeviceCommunicationConfig as Config, DeviceConfigurations } from "@/data/socket";
import { AntInput } from "@/kit/controls/AntInput";
import { AntInputPassword } from "@/kit/controls/AntInputPassword";
import { AntSelect } from "@/kit/controls/AntSelect";
import { classes } from "@/kit/controls/classes";
import { searchByLabel } from "@/kit/controls/options";
import type { Job } from "@/kit/feedback/Sending";
import { Field } from "@/kit/forms/Field";
import { FieldGrid } from "@/kit/forms/FieldGrid";
import { HoldsEntries } from "@/kit/forms/HoldsEntries";
import { unsent } from "../../shared/DeviceLink";
import { isSameDevice } from "../../shared/sync";
import type { OpenDevice } from "../DeviceTabFrame";
import { SaveButton } from "../SaveButton";
import { changesTo, holdsEdits } from "@/data/edits";
import { configurationsOf, intervalProblem, modemName, sectionsFor, withoutBlanks } from "./fields";

interface Props extends OpenDevice {
  stored: DeviceConfigurations;
}

interface State {
  /** They lie over what is stored, so that settings which arrive meanwhile take nothing away. */
  edits: Config;
}

export class CommunicationForm extends Component<Props, State> {
  override state: State = { edits: {} };

  /** While a save is on its way, the stored values are about to change. */
  private readonly change = (edit: Config) =>
    this.setState(({ edits: before }, { stored, sender }) => {
      const edits = { ...before, ...edit };
      return { edits: sender.isBusy ? edits : changesTo(stored.configurations ?? {}, edits) };
    });

  private readonly saveDeviceConfiguration: Job = async (endIfLeft) => {
    const { id: device_id, stored, link } = this.props;
    const sent = withoutBlanks(this.state.edits);
    this.setState({ edits: sent });
    // The service takes only whole sets, and somebody else may have changed this one.
    const read = await link.ask(
      "get_device_configurations",
      { device_id },
      "update_device_configurations",
      (answer) => isSameDevice(answer?.device_id, device_id),
    );
    if (read.kind !== "done") return unsent(read);
    endIfLeft();
    const { device_qr_code, connection_status: status, configurations } = { ...stored, ...read.reply };
    const outcome = await link.ask(
      "save_device_configurations",
      { device_qr_code, status, device_id, configurations: configurationsOf(configurations, sent) },
      "update_device_configurations",
      (answer) =>
        isSameDevice(answer?.device_id, device_id) && holdsEdits(answer?.configurations ?? {}, sent),
    );
    const saved = outcome.kind === "done" && sent;
    this.setState(({ edits }, now) => ({
      edits: changesTo({ ...now.stored.configurations, ...saved }, edits),
    }));
    return outcome;
  };

  private network(chosen: Config["modem_type"]) {
    const modems = this.props.stored.available_modem_types;
    return (
      <FieldGrid className="klvr-card">
        <Field label="Primary Network Connectivity">
          <AntSelect
            showSearch={searchByLabel}
            placeholder="Please Select Primary Network Connectivity"
            disabled={this.props.isReadOnly}
            value={String(chosen || 0)}
            options={[
              { value: "0", label: "Select Primary Network Connectivity", disabled: true },
              ...(modems ?? []).map((code) => ({ value: String(code), label: modemName(code) })),
            ]}
            labelRender={({ label, value }) => label ?? modemName(value)}
            onChange={(modem_type: string) => this.change({ modem_type })}
          />
        </Field>
        {modems?.length === 0 && (
          <p className="klvr-error device-no-modems">
            <ExclamationCircleOutlined aria-hidden /> No communication modems have been configured for device
            during production
          </p>
        )}
      </FieldGrid>
    );
  }

  private field(key: keyof Config, label: string, values: Config) {
    const input = {
      value: values[key] ?? "",
      readOnly: this.props.isReadOnly,
      placeholder: `Please enter ${label.toLowerCase()}`,
      onChange: (event: ChangeEvent<HTMLInputElement>) => this.change({ [key]: event.target.value }),
    };
    return (
      <Field key={key} label={label} error={intervalProblem(key, this.state.edits[key])}>
        {key === "wifi_pass" ? (
          <AntInputPassword
            {...input}
            className={classes(input.readOnly && "read-only")}
            visibilityToggle={false}
            autoComplete="new-password"
          />
        ) : (
          <AntInput {...input} autoComplete="off" autoCapitalize="none" />
        )}
      </Field>
    );
  }

  override render() {
    const { configurations = {}, available_modem_types } = this.props.stored;
    const { edits } = this.state;
    const values = { ...configurations, ...edits };
    const isEdited = !holdsEdits(configurations, edits);
    return (
      <>
        <HoldsEntries when={() => isEdited} />
        {this.network(values.modem_type)}
        {sectionsFor(available_modem_types).map(({ title, fields }) => (
          <section key={title} className="klvr-card">
            <h3>{title}</h3>
            <FieldGrid>
              {Object.entries(fields).map(([key, label]) => this.field(key as keyof Config, label, values))}
            </FieldGrid>
          </section>
        ))}
        {!this.props.isReadOnly && (
          <SaveButton
            sender={this.props.sender}
            disabled={!isEdited || Object.entries(edits).some(([key, value]) => intervalProblem(key, value))}
            save={this.saveDeviceConfiguration}
            doneText="Configurations saved successfully!"
          />
        )}
      </>
    );
  }
}
