import { Component } from "react";
import CloudUploadOutlined from "@ant-design/icons/CloudUploadOutlined";
import { getFirmwareReleaseLog, getFirmwaresList } from "@/data/endpoints/devices";
import { listOf } from "@/data/lenient";
import { onlyOf } from "@/data/only";
import type { Application, FirmwareDeviceType } from "@/data/records";
import { replyOf } from "@/data/requests/outcome";
import { asOption, searchByLabel } from "@/kit/controls/options";
import { Radio, Select } from "@/kit/controls/plain";
import { ActionDialog } from "@/kit/dialogs/ActionDialog";
import { type Answer, Asking } from "@/kit/feedback/Asking";
import { namesText } from "@/kit/feedback/ask-first";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import type { DeviceLink } from "../shared/DeviceLink";
import { buildsFor, type BuildType } from "./firmware-choices";
import type { DeviceRow } from "./rows";

interface Props {
  /** One build fits them all. */
  devices: readonly DeviceRow[];
  countText: string;
  /** A single one is chosen already. */
  applications: readonly Application[];
  client_id: number;
  link: DeviceLink;
  onClose(): void;
}

interface State {
  application?: number;
  kind: BuildType;
  firmware_id?: number;
}

export class FirmwareDialog extends Component<Props, State> {
  override state: State = { application: onlyOf(this.props.applications)?.id, kind: "release" };

  private choose(change: Omit<State, "firmware_id">) {
    this.setState({ ...change, firmware_id: undefined });
  }

  private readonly selectFirmApplication = (application: number) =>
    this.choose({ application, kind: "release" });

  /** With their builds for the application. */
  private async loadTypes(application: number) {
    return listOf((await replyOf(getFirmwaresList(this.props.client_id, { application }))).device_types);
  }

  private async loadFeature(firmware_id: number) {
    const log = getFirmwareReleaseLog({ customer_id: this.props.client_id, firmware_id });
    return (await replyOf(log)).release_log?.features?.[0];
  }

  private readonly updateDeviceFirmware = () => {
    const { devices, link } = this.props;
    const update = { firmware_id: this.state.firmware_id!, device_ids: devices.map(({ id }) => id) };
    return link.ask("update_device_firmware", update, "device_firmware_updated");
  };

  private readonly body = ({ data: types, failure, isLoading, retry }: Answer<FirmwareDeviceType[]>) => {
    const { devices, applications } = this.props;
    const { application, kind, firmware_id } = this.state;
    return (
      <div className="device-dialog-fields">
        <label htmlFor="firmware-application">Application* :</label>
        <Select
          id="firmware-application"
          placeholder="Select application"
          showSearch={searchByLabel}
          options={applications.map(asOption)}
          value={application}
          disabled={applications.length === 1}
          notFoundContent="No application for this device type"
          onChange={this.selectFirmApplication}
        />
        {failure && (
          <FailedNotice
            isLine
            message="The firmware could not be loaded."
            failure={failure}
            onRetry={retry}
          />
        )}
        <span id="firmware-kind">Build Type*</span>
        <Radio.Group
          aria-labelledby="firmware-kind"
          options={[
            { value: "release", label: "Release" },
            { value: "dev", label: "Dev" },
          ]}
          value={kind}
          disabled={!types}
          onChange={({ target }) => this.choose({ application, kind: target.value as BuildType })}
        />
        <label htmlFor="firmware-version">Firmware Version* :</label>
        <Select
          id="firmware-version"
          placeholder="Select firmware version"
          showSearch={searchByLabel}
          options={buildsFor(devices[0]!, types ?? [], kind)}
          value={firmware_id}
          disabled={!types}
          loading={application !== undefined && isLoading}
          notFoundContent="No firmware fits this device"
          onChange={(chosen: number) => this.setState({ firmware_id: chosen })}
        />
        <span>Firmware Features:</span>
        <Asking
          question={firmware_id}
          waits={firmware_id === undefined}
          ask={() => this.loadFeature(firmware_id!)}
        >
          {({ data: feature, failure: missing, isLoading: isAwaited }) => (
            <p>{firmware_id && isAwaited ? "..." : (missing?.message ?? (feature || "NA"))}</p>
          )}
        </Asking>
      </div>
    );
  };

  override render() {
    const { application, firmware_id } = this.state;
    const { devices, countText, onClose } = this.props;
    const serials = devices.map(({ qr_code }) => qr_code);
    return (
      <ActionDialog
        icon={<CloudUploadOutlined />}
        title="Firmware update"
        about={serials}
        okText="Update"
        cancelText="Close"
        okDisabled={firmware_id === undefined}
        submit={this.updateDeviceFirmware}
        doneText={`Devices firmware update queued successfully. ${namesText(serials)}`}
        onClose={onClose}
      >
        {countText && <p>{countText}</p>}
        <Asking
          question={application}
          waits={application === undefined}
          ask={() => this.loadTypes(application!)}
        >
          {this.body}
        </Asking>
      </ActionDialog>
    );
  }
}
