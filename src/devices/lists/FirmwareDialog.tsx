import { Component } from "react";
import CloudUploadOutlined from "@ant-design/icons/CloudUploadOutlined";
import { getFirmwareReleaseLog, getFirmwaresList } from "@/data/endpoints/devices";
import { listOf } from "@/data/lenient";
import { onlyOf } from "@/data/only";
import type { Application, FirmwareDeviceType } from "@/data/records";
import { outcomeOf, replyOf } from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import { asOption, searchByLabel } from "@/kit/controls/options";
import { Radio, Select } from "@/kit/controls/plain";
import { AntPasswordModal } from "@/kit/dialogs/AntPasswordModal";
import { type Answer, Asking } from "@/kit/feedback/Asking";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { tellOutcome } from "@/kit/feedback/notify-user";
import type { DeviceLink } from "../shared/DeviceLink";
import { buildsFor, type BuildType } from "./firmware-choices";
import type { DeviceRow } from "./rows";

interface Props {
  /** One build fits them all. */
  devices: readonly DeviceRow[];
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
  feature?: string;
  isSending?: boolean;
}

const noVersion = { firmware_id: undefined, feature: undefined };

export class FirmwareDialog extends Component<Props, State> {
  override state: State = { application: onlyOf(this.props.applications)?.id, kind: "release" };
  private readonly requests = new RequestSlots();

  override componentWillUnmount() {
    this.requests.close();
  }

  private readonly selectFirmApplication = (application: number) =>
    this.setState({ application, kind: "release", ...noVersion });

  /** With their builds for the application. */
  private async loadTypes(application: number) {
    return listOf((await replyOf(getFirmwaresList(this.props.client_id, { application }))).device_types);
  }

  private readonly selectFirmware = async (firmware_id: number) => {
    this.setState({ firmware_id, feature: "..." });
    const outcome = await outcomeOf(
      getFirmwareReleaseLog({ customer_id: this.props.client_id, firmware_id }),
    );
    const feature = outcome.kind === "done" ? outcome.reply.release_log?.features?.[0] : outcome.message;
    this.setState((state) => (state.firmware_id === firmware_id ? { feature } : null));
  };

  private readonly updateDeviceFirmware = async () => {
    const { devices, link, onClose } = this.props;
    const { firmware_id } = this.state;
    if (firmware_id === undefined) return;
    const isOpen = this.requests.claim("update");
    this.setState({ isSending: true });
    const update = { firmware_id, device_ids: devices.map(({ id }) => id) };
    const outcome = await link.ask("update_device_firmware", update, "device_firmware_updated");
    this.setState({ isSending: false });
    if (tellOutcome(outcome, "Devices firmware update queued successfully.") && isOpen()) onClose();
  };

  private readonly body = ({ data: types, failure, isLoading, retry }: Answer<FirmwareDeviceType[]>) => {
    const { devices, applications } = this.props;
    const { application, kind, firmware_id, feature } = this.state;
    return (
      <div className="device-dialog-fields">
        <span>{devices.length > 1 ? "Devices:" : "Device:"}</span>
        <p>{devices.length > 1 ? devices.length : devices[0]!.qr_code}</p>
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
          onChange={({ target }) => this.setState({ kind: target.value as BuildType, ...noVersion })}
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
          onChange={this.selectFirmware}
        />
        <span>Firmware Features:</span>
        <p>{feature || "NA"}</p>
      </div>
    );
  };

  override render() {
    const { application } = this.state;
    return (
      <AntPasswordModal
        isVisible
        icon={<CloudUploadOutlined />}
        title="Firmware update"
        customBody={
          <Asking
            question={application}
            waits={application === undefined}
            ask={() => this.loadTypes(application!)}
          >
            {this.body}
          </Asking>
        }
        okTitle="Update"
        okDisabled={this.state.firmware_id === undefined}
        closeLoading={this.state.isSending}
        onOk={this.updateDeviceFirmware}
        onCancel={this.props.onClose}
        onClose={this.props.onClose}
      />
    );
  }
}
