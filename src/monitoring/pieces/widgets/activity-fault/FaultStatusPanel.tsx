import CheckCircleOutlined from "@ant-design/icons/CheckCircleOutlined";
import SafetyCertificateOutlined from "@ant-design/icons/SafetyCertificateOutlined";
import SettingOutlined from "@ant-design/icons/SettingOutlined";
import WarningFilled from "@ant-design/icons/WarningFilled";
import { AntSwitch } from "@/kit/controls/AntSwitch";
import { classes } from "@/kit/controls/classes";
import { EmptyPicture } from "@/kit/feedback/EmptyPicture";
import { FormattedText } from "@/kit/text/FormattedText";
import { plainText } from "@/kit/text/markup";
import type { FaultRecord, FaultStatus } from "./records";
import "./activity-fault.css";

interface Props {
  faults: FaultRecord;
  view_active_fault?: boolean;
  faultSwitchChange?(isOn: boolean): void;
}

export const faultRowOf = ({ name = "", status }: FaultStatus) => {
  const isActive = String(status) === "1";
  return {
    title: (
      <span className={classes("fault-status", isActive && "active")} title={plainText(name)}>
        <span className="hellip">
          <FormattedText text={name} />
        </span>
        {isActive ? <WarningFilled aria-label="Active" /> : <CheckCircleOutlined aria-label="No fault" />}
      </span>
    ),
    caption: null,
  };
};

/** In place of the faults when there is none to show. */
export const NoFaults = ({ isConfigured }: Pick<FaultRecord, "isConfigured">) => (
  <div className="event-empty">
    <EmptyPicture>{isConfigured ? <SafetyCertificateOutlined /> : <SettingOutlined />}</EmptyPicture>
    <p>{isConfigured ? "No active faults" : "Fault parameter is not configured!!"}</p>
  </div>
);

/** Every fault that the thing can have, and whether it has it now. */
export function FaultStatusPanel({ faults, view_active_fault, faultSwitchChange }: Props) {
  const { faultParams, isConfigured } = faults;
  return (
    <section className="fault-status-panel">
      <h2>Fault Status</h2>
      {isConfigured && faultSwitchChange && (
        <div className={classes("fault-toggle", view_active_fault && "fault-toggle-active")}>
          View only active fault
          <AntSwitch
            size="small"
            aria-label="View only active fault"
            checked={view_active_fault}
            onChange={faultSwitchChange}
          />
        </div>
      )}
      <ul>
        {faultParams.map((fault) => (
          <li key={fault.name}>{faultRowOf(fault).title}</li>
        ))}
      </ul>
      {faultParams.length === 0 && <NoFaults isConfigured={isConfigured} />}
    </section>
  );
}
