import { Component } from "react";
import { omitBy } from "es-toolkit";
import type { DeviceDetails } from "@/data/socket";
import { AntButton } from "@/kit/controls/AntButton";
import { AntConfirmModal } from "@/kit/feedback/AntConfirmModal";
import { tellOutcome } from "@/kit/feedback/notify-user";
import { FormActions } from "@/kit/forms/FormActions";
import type { DeviceLink } from "../../shared/DeviceLink";
import type { DevicePageProps } from "../../shared/paths";
import { DeviceTabFrame, type TabSource } from "../DeviceTabFrame";
import { type DetailEdits, recordOf } from "./details";
import { DetailsForm } from "./DetailsForm";

const isOfStation = (message: { station_id?: unknown } | undefined, id: unknown) =>
  Number(message?.station_id) === Number(id);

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
  isSaving: boolean;
}

class Configuration extends Component<{ page: DevicePageProps }, State> {
  override state: State = { edits: {}, isSaving: false };

  private readonly change = (edit: DetailEdits) =>
    this.setState(({ edits }) => ({ edits: { ...edits, ...edit } }));

  private changeIndustryId(stored: DeviceDetails, industry_id: DetailEdits["industry_id"]) {
    this.change({ industry_id });
    AntConfirmModal({
      title: "Do you Want to delete these items?",
      onCancel: () => this.change({ industry_id: stored.industry_id }),
    });
  }

  private async saveDeviceDetails(stored: DeviceDetails, link: DeviceLink) {
    const sent = this.state.edits;
    this.setState({ isSaving: true });
    const outcome = await link.ask(
      "save_device_details",
      recordOf(stored, sent),
      "device_details_saved",
      (answer) => isOfStation(answer, stored.station_id),
    );
    this.setState({ isSaving: false });
    if (tellOutcome(outcome, "Details saved successfully!")) await this.readBack(stored, sent, link);
  }

  /** A save is answered without the record. Once that has come, saved edits must not hide later changes. */
  private async readBack({ station_id }: DeviceDetails, saved: DetailEdits, link: DeviceLink) {
    const read = await link.ask("get_device_details", { station_id }, "update_device_details", (answer) =>
      isOfStation(answer, station_id),
    );
    if (read.kind !== "done") return;
    this.setState(({ edits }) => ({ edits: omitBy(edits, (value, key) => value === saved[key]) }));
  }

  override render() {
    const { edits, isSaving } = this.state;
    return (
      <DeviceTabFrame page={this.props.page} source={source} location_name={edits.location_name}>
        {(stored, { link, isReadOnly }) => (
          <>
            <DetailsForm
              stored={stored}
              edits={edits}
              isReadOnly={isReadOnly}
              onChange={this.change}
              onCustomer={(id) => this.changeIndustryId(stored, id)}
            />
            {!isReadOnly && (
              <FormActions>
                <AntButton
                  type="primary"
                  loading={isSaving}
                  onClick={() => this.saveDeviceDetails(stored, link)}
                >
                  Save
                </AntButton>
              </FormActions>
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
