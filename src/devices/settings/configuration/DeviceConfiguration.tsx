import { Component } from "react";
import { omit } from "es-toolkit";
import { changesTo } from "@/data/edits";
import type { DeviceDetails } from "@/data/socket";
import { AntButton } from "@/kit/controls/AntButton";
import { AntConfirmModal } from "@/kit/feedback/AntConfirmModal";
import { tellOutcome } from "@/kit/feedback/notify-user";
import { FormActions } from "@/kit/forms/FormActions";
import type { DeviceLink } from "../../shared/DeviceLink";
import type { DevicePageProps } from "../../shared/paths";
import { DeviceTabFrame, type TabSource } from "../DeviceTabFrame";
import { type DetailEdits, editableOf, recordOf } from "./details";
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

  /** While a save is on its way, the stored values are about to change. */
  private change(stored: DeviceDetails, edit: DetailEdits) {
    this.setState(({ edits: before, isSaving }) => {
      const edits = { ...before, ...edit };
      return { edits: isSaving ? edits : changesTo(editableOf(stored), edits) };
    });
  }

  private changeIndustryId(stored: DeviceDetails, industry_id: number) {
    this.change(stored, { industry_id });
    AntConfirmModal({
      title: "Do you Want to delete these items?",
      onCancel: () => this.setState(({ edits }) => ({ edits: omit(edits, ["industry_id"]) })),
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
    const isSaved = tellOutcome(outcome, "Details saved successfully!");
    this.setState(({ edits }) => ({
      isSaving: false,
      edits: isSaved ? edits : changesTo(editableOf(stored), edits),
    }));
    if (isSaved) await this.readBack(stored, sent, link);
  }

  /** A save is answered without the record. Once that has come, saved edits must not hide later changes. */
  private async readBack({ station_id }: DeviceDetails, saved: DetailEdits, link: DeviceLink) {
    const read = await link.ask("get_device_details", { station_id }, "update_device_details", (answer) =>
      isOfStation(answer, station_id),
    );
    if (read.kind !== "done" || !read.reply) return;
    const now = { ...editableOf({ station_id, ...read.reply }), ...saved };
    this.setState(({ edits }) => ({ edits: changesTo(now, edits) }));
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
              onChange={(edit) => this.change(stored, edit)}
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
