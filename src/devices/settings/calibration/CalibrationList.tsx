import { Component } from "react";
import PlusOutlined from "@ant-design/icons/PlusOutlined";
import { writeQuery } from "@/data/page-paths";
import type { CalibrationRecord, DeviceCalibrations } from "@/data/socket";
import { MoreMenu } from "@/kit/actions/MoreMenu";
import { AntButton } from "@/kit/controls/AntButton";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { tellOutcome } from "@/kit/feedback/notify-user";
import { type Fact, Facts } from "@/kit/text/Facts";
import type { DevicePageProps } from "../../shared/paths";
import { unsent } from "../../shared/DeviceLink";
import { isSameDevice } from "../../shared/sync";
import { typeIdOf } from "../DeviceSettingsHeader";
import type { OpenDevice } from "../DeviceTabFrame";
import { listPathOf } from "../listed-device";
import { CalibrationDrawerForm } from "./CalibrationDrawerForm";
import { type CalibrationChange, changedSet, isEchoOf } from "./calibrations";
import { fieldsOf, sensorName } from "./sensors";

interface Props extends OpenDevice {
  page: DevicePageProps;
  stored: DeviceCalibrations;
}

interface State {
  /** What the drawer was last opened for: a stored parameter, or a new one. The address says whether it is open. */
  drawer?: { edited?: string };
}

export class CalibrationList extends Component<Props, State> {
  override state: State = {};

  /** The address doesn't say which parameter was being edited, so everybody lands on the list. */
  override componentDidMount() {
    this.props.page.history.replace(this.pathOf(""));
  }

  private pathOf(form: "" | "add/" | "edit/") {
    const { page, id } = this.props;
    return `${listPathOf(page)}/${id}/calibration/${form}${writeQuery({ type_id: typeIdOf(page) })}`;
  }

  private openDrawerForm(edited?: string) {
    this.setState({ drawer: { edited } });
    this.props.page.history.push(this.pathOf(edited ? "edit/" : "add/"));
  }

  private readonly saveDeviceCalibration = async (change: CalibrationChange) => {
    const { id: device_id, stored, link } = this.props;
    // Somebody else may have changed the set.
    const read = await link.ask(
      "get_device_calibrations",
      { device_id },
      "update_device_calibrations",
      (answer) => isSameDevice(answer?.device_id, device_id),
    );
    if (read.kind !== "done") return unsent(read);
    const sent = changedSet({ ...stored, ...read.reply }, change, stored);
    return link.ask(
      "save_device_calibrations",
      { device_id, ...sent },
      "update_device_calibrations",
      (answer) => isSameDevice(answer?.device_id, device_id) && isEchoOf(sent, answer!),
    );
  };

  private showDeleteConfirm(key: string) {
    this.props.ask({
      title: `Do you want to delete ${key.toUpperCase()} ?`,
      about: this.props.stored.device_qr_code ?? null,
      isDangerous: true,
      onOk: async () =>
        tellOutcome(
          await this.saveDeviceCalibration({ key }),
          `Calibration deleted successfully: ${sensorName(key)}`,
        ),
    });
  }

  private row(key: string, record: CalibrationRecord) {
    const items = [
      { key: "edit", label: "Edit", onClick: () => this.openDrawerForm(key) },
      { key: "delete", label: "Delete", danger: true, onClick: () => this.showDeleteConfirm(key) },
    ];
    return (
      <li key={key} className="klvr-card">
        <Facts
          asGrid
          facts={[
            ["Parameter Name", <strong key="name">{sensorName(key)}</strong>],
            ...fieldsOf(key).map((field): Fact => [field.label, record[field.key] ?? "-"]),
          ]}
        />
        {!this.props.isReadOnly && <MoreMenu label={`Actions for ${sensorName(key)}`} items={items} />}
      </li>
    );
  }

  override render() {
    const { page, stored, isReadOnly } = this.props;
    const { drawer } = this.state;
    const calibrations = stored.calibrations ?? {};
    const rows = Object.entries(calibrations);
    return (
      <>
        {!isReadOnly && (
          <div className="device-tab-tools">
            <AntButton
              type="primary"
              icon={<PlusOutlined aria-hidden />}
              onClick={() => this.openDrawerForm()}
            >
              Add New
            </AntButton>
          </div>
        )}
        {rows.length > 0 ? (
          <ul className="device-calibrations">{rows.map(([key, record]) => this.row(key, record))}</ul>
        ) : (
          <div className="klvr-card">
            <NoDataComponent text="No Calibration settings found for device." />
          </div>
        )}
        {drawer && page.match.params["form"] && (
          <CalibrationDrawerForm
            calibrations={calibrations}
            edited={drawer.edited}
            save={this.saveDeviceCalibration}
            onClose={() => page.history.returnTo(this.pathOf(""))}
          />
        )}
      </>
    );
  }
}
