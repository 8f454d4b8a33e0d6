import { Component } from "react";
import PlusOutlined from "@ant-design/icons/PlusOutlined";
import { writeQuery } from "@/data/page-paths";
import type { CalibrationRecord, CalibrationSet } from "@/data/socket";
import { MoreMenu } from "@/kit/actions/MoreMenu";
import { AntButton } from "@/kit/controls/AntButton";
import { AntConfirmModal } from "@/kit/feedback/AntConfirmModal";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { tellOutcome } from "@/kit/feedback/notify-user";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { type Fact, Facts } from "@/kit/text/Facts";
import type { DevicePageProps } from "../../shared/paths";
import { isSameDevice } from "../../shared/sync";
import { typeIdOf } from "../DeviceSettingsHeader";
import type { OpenDevice } from "../DeviceTabFrame";
import { listPathOf } from "../listed-device";
import { CalibrationDrawerForm } from "./CalibrationDrawerForm";
import { type CalibrationChange, changedSet, isEchoOf } from "./calibrations";
import { fieldsOf, sensorName } from "./sensors";

interface Props extends OpenDevice {
  page: DevicePageProps;
  stored: CalibrationSet;
}

interface State {
  /** What the drawer was last opened for: a stored parameter, or a new one. The address says whether it is open. */
  drawer?: { edited?: string };
  isDeleting: boolean;
}

const SAVED = "Calibration saved successfully!";

export class CalibrationList extends Component<Props, State> {
  override state: State = { isDeleting: false };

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

  private readonly saveDeviceCalibration = (change: CalibrationChange) => {
    const { id: device_id, stored, link } = this.props;
    const sent = changedSet(stored, change);
    return link.ask(
      "save_device_calibrations",
      { device_id, ...sent },
      "update_device_calibrations",
      (answer) => isSameDevice(answer?.device_id, device_id) && isEchoOf(sent, answer!),
    );
  };

  private showDeleteConfirm(key: string) {
    AntConfirmModal({
      title: `Do you want to delete ${key.toUpperCase()} ?`,
      onOk: async () => {
        this.setState({ isDeleting: true });
        tellOutcome(await this.saveDeviceCalibration({ key }), SAVED);
        this.setState({ isDeleting: false });
      },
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
    const { drawer, isDeleting } = this.state;
    const calibrations = stored.calibrations ?? {};
    const rows = Object.entries(calibrations);
    if (isDeleting) {
      return (
        <div className="klvr-card">
          <SkeletonRows />
        </div>
      );
    }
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
            doneText={SAVED}
            onClose={() => page.history.returnTo(this.pathOf(""))}
          />
        )}
      </>
    );
  }
}
