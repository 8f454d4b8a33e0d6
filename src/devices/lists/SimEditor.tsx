import { Component } from "react";
import { updateDeviceSimDetails } from "@/data/endpoints/devices";
import type { Device, SimDetail } from "@/data/records";
import { outcomeOf } from "@/data/requests/outcome";
import { isPhone } from "@/data/screen";
import { Input } from "@/kit/controls/plain";
import { AntPasswordModal } from "@/kit/dialogs/AntPasswordModal";
import { Asked } from "@/kit/feedback/Asked";
import { tellOutcome } from "@/kit/feedback/notify-user";
import { FormDrawer } from "@/kit/forms/FormDrawer";
import { SimIcon } from "./row-cells";
import { simIn, type SimSlot, tidySims, withSimField } from "./sims";

interface Props {
  /** Gives the device as it is stored now. */
  ask(): Promise<Device>;
  client_id: number;
  onSaved(sims: SimDetail[]): void;
  onClose(): void;
}

interface State {
  device?: Device;
  /** Once something was typed. */
  edited?: SimDetail[];
  isSaving?: boolean;
}

const SAVED = "Sim Details Updated Successfully";

export class SimEditor extends Component<Props, State> {
  override state: State = {};

  private get sims() {
    return this.state.edited ?? this.state.device?.sim_details ?? [];
  }

  private readonly updateSimDetails = async () => {
    const { client_id, onSaved } = this.props;
    const { device } = this.state;
    if (!device) return undefined;
    const sims = tidySims(this.sims, device.sim_details);
    const outcome = await outcomeOf(
      updateDeviceSimDetails({ client_id, device_id: device.id }, { sim_details: sims }),
    );
    if (outcome.kind === "done") onSaved(sims);
    return outcome;
  };

  private readonly saveFromDialog = async () => {
    this.setState({ isSaving: true });
    const outcome = await this.updateSimDetails();
    this.setState({ isSaving: false });
    if (outcome && tellOutcome(outcome, SAVED)) this.props.onClose();
  };

  private slot(slot: SimSlot) {
    const { sims } = this;
    const input = (id: string, field: "serial_no" | "operator") => (
      <Input
        id={id}
        autoComplete="off"
        value={simIn(sims, slot)?.[field]}
        onChange={({ target }) => this.setState({ edited: withSimField(sims, slot, field, target.value) })}
      />
    );
    return (
      <fieldset className="device-dialog-fields">
        <legend>{`SIM ${slot}`}</legend>
        <label htmlFor={`sim_srno_${slot}`}>Serial No.</label>
        {input(`sim_srno_${slot}`, "serial_no")}
        <label htmlFor={`sim_operator_${slot}`}>Operator</label>
        {input(`sim_operator_${slot}`, "operator")}
      </fieldset>
    );
  }

  override render() {
    const { onClose } = this.props;
    const { device, isSaving } = this.state;
    const fields = (
      <Asked ask={this.props.ask} onAnswer={(stored) => this.setState({ device: stored })}>
        {() => (
          <>
            {this.slot(1)}
            {this.slot(2)}
          </>
        )}
      </Asked>
    );
    return isPhone() ? (
      <AntPasswordModal
        isVisible
        icon={<SimIcon />}
        title="SIM Details"
        customBody={fields}
        cancelTitle="Cancel"
        okTitle="Save"
        closeLoading={isSaving}
        okDisabled={!device}
        onOk={this.saveFromDialog}
        onCancel={() => isSaving || onClose()}
      />
    ) : (
      <FormDrawer
        title="SIM Details"
        width={420}
        closable
        okText="Save"
        okDisabled={!device}
        submit={this.updateSimDetails}
        doneText={SAVED}
        onClose={onClose}
      >
        {fields}
      </FormDrawer>
    );
  }
}
