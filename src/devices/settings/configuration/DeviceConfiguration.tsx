import { Component } from "react";
import { isEmptyObject, noop, omit } from "es-toolkit";
import { changesTo } from "@/data/edits";
import { laidOver } from "@/data/laid-over";
import type { DeviceDetails } from "@/data/socket";
import { HoldsEntries } from "@/kit/forms/HoldsEntries";
import { type DeviceLink, unsent } from "../../shared/DeviceLink";
import type { DevicePageProps } from "../../shared/paths";
import { DeviceTabFrame, type OpenDevice, type TabSource } from "../DeviceTabFrame";
import { SaveButton } from "../SaveButton";
import { type DetailEdits, editableOf, recordOf } from "./details";
import { DetailsForm } from "./DetailsForm";

const isOfStation = (message: { station_id?: unknown } | undefined, id: unknown) =>
  Number(message?.station_id) === Number(id);

const readDetails = ({ station_id }: DeviceDetails, link: DeviceLink) =>
  link.ask("get_device_details", { station_id }, "update_device_details", (answer) =>
    isOfStation(answer, station_id),
  );

const source: TabSource<DeviceDetails> = {
  handshake: "dashboard",
  open(link, station_id, keep) {
    link.on("update_device_details", (message) => {
      if (!message || !isOfStation(message, station_id)) return;
      link.watch(message.device_id);
      keep((stored) => ({ station_id, ...stored, ...message }), {
        connection_status: message.status,
        ...message,
      });
    });
    link.on("update_location_details_in_dashboard", (message) => {
      if (isOfStation(message, station_id)) keep((stored) => stored && { ...stored, ...message }, message);
    });
    return () => link.send("get_device_details", { station_id });
  },
};

interface State {
  /** They lie over what is stored, so that a record which arrives meanwhile takes nothing away. */
  edits: DetailEdits;
}

class Configuration extends Component<{ page: DevicePageProps }, State> {
  override state: State = { edits: {} };

  /** While a save is on its way, the stored values are about to change. */
  private change(stored: DeviceDetails, { sender }: OpenDevice, edit: DetailEdits) {
    this.setState(({ edits: before }) => {
      const edits = { ...before, ...edit };
      return { edits: sender.isBusy ? edits : changesTo(editableOf(stored), edits) };
    });
  }

  private changeIndustryId(stored: DeviceDetails, device: OpenDevice, industry_id: number) {
    const customer = stored.all_industries?.find(({ id }) => Number(id) === industry_id)?.name;
    this.change(stored, device, { industry_id });
    device.ask({
      title: "Do you Want to delete these items?",
      about: stored.location_name || stored.device_qr_code || "This device",
      content: customer ? `Its customer becomes ${customer}.` : "It will have no customer.",
      onOk: noop,
      onCancel: () => this.setState(({ edits }) => ({ edits: omit(edits, ["industry_id"]) })),
    });
  }

  /** Messages tell only some of what others have saved, so the edits are laid over the record as it is stored now. */
  private async saveDeviceDetails(stored: DeviceDetails, link: DeviceLink, endIfLeft: () => void) {
    const { edits } = this.state;
    const read = await readDetails(stored, link);
    if (read.kind !== "done") return unsent(read);
    const now = { ...stored, ...read.reply };
    const seen = editableOf(stored);
    const sent = laidOver(editableOf(now), seen, { ...seen, ...edits });
    endIfLeft();
    const outcome = await link.ask(
      "save_device_details",
      recordOf(now, sent),
      "device_details_saved",
      (answer) => isOfStation(answer, stored.station_id),
    );
    if (outcome.kind === "done") void this.readBack(stored, edits, link);
    else this.setState((state) => ({ edits: changesTo(editableOf(now), state.edits) }));
    return outcome;
  }

  /** A save is answered without the record. Once that has come, saved edits must not hide later changes. */
  private async readBack(stored: DeviceDetails, saved: DetailEdits, link: DeviceLink) {
    const read = await readDetails(stored, link);
    if (read.kind !== "done") return;
    const now = { ...editableOf({ ...stored, ...read.reply }), ...saved };
    this.setState(({ edits }) => ({ edits: changesTo(now, edits) }));
  }

  override render() {
    const { edits } = this.state;
    return (
      <DeviceTabFrame page={this.props.page} source={source} location_name={edits.location_name}>
        {(stored, device) => (
          <>
            <HoldsEntries when={() => !isEmptyObject(edits)} />
            <DetailsForm
              stored={stored}
              edits={edits}
              isReadOnly={device.isReadOnly}
              onChange={(edit) => this.change(stored, device, edit)}
              onCustomer={(id) => this.changeIndustryId(stored, device, id)}
            />
            {!device.isReadOnly && (
              <SaveButton
                sender={device.sender}
                save={(endIfLeft) => this.saveDeviceDetails(stored, device.link, endIfLeft)}
                doneText="Details saved successfully!"
              />
            )}
          </>
        )}
      </DeviceTabFrame>
    );
  }
}

/** The place where a device is installed: its name, customer, tags and position. */
export const DeviceConfiguration = (page: DevicePageProps) => (
  <Configuration key={page.match.params["station_id"]} page={page} />
);
