import CheckCircleOutlined from "@ant-design/icons/CheckCircleOutlined";
import SafetyCertificateOutlined from "@ant-design/icons/SafetyCertificateOutlined";
import SettingOutlined from "@ant-design/icons/SettingOutlined";
import WarningFilled from "@ant-design/icons/WarningFilled";
import { useId } from "react";
import { NO_VALUE } from "@/data/generator-figures";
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

/** Marks of a silent thing are faded: they tell how it was when it was last heard of. */
function markOf(status?: number, isOutdated?: boolean) {
  if (status === undefined) return NO_VALUE;
  const label = (status === 1 ? "Active" : "No fault") + (isOutdated ? " when last heard of" : "");
  return status === 1 ? <WarningFilled aria-label={label} /> : <CheckCircleOutlined aria-label={label} />;
}

export const faultRowOf = ({ name, status }: FaultStatus, isOutdated?: boolean) => ({
  title: (
    <span
      className={classes("fault-status", status === 1 && "active", isOutdated && "outdated")}
      title={plainText(name)}
    >
      <span className="hellip">
        <FormattedText text={name} />
      </span>
      {markOf(status, isOutdated)}
    </span>
  ),
  caption: null,
});

/** In place of the faults when there is none to show. */
export function NoFaults({ faults: { isConfigured, hasReported, isOutdated } }: Pick<Props, "faults">) {
  const none = isOutdated ? "No active faults when last heard of" : "No active faults";
  const text = hasReported ? none : "No Data Received";
  return (
    <div className="event-empty">
      <EmptyPicture>
        {isConfigured && hasReported ? <SafetyCertificateOutlined /> : <SettingOutlined />}
      </EmptyPicture>
      <p>{isConfigured ? text : "Fault parameter is not configured!!"}</p>
    </div>
  );
}

export function FaultSwitch({ faults, view_active_fault, faultSwitchChange }: Props) {
  const id = useId();
  if (!faults.isConfigured || !faultSwitchChange) return null;
  return (
    <label htmlFor={id} className={classes("fault-toggle", view_active_fault && "fault-toggle-active")}>
      View only active fault
      <AntSwitch
        id={id}
        size="small"
        aria-label="View only active fault"
        checked={view_active_fault}
        onChange={faultSwitchChange}
      />
    </label>
  );
}

/** Every fault that the thing can have, and whether it has it now. */
export function FaultStatusPanel(props: Props) {
  const { faults } = props;
  return (
    <section className="fault-status-panel">
      <h2>Fault Status</h2>
      <FaultSwitch {...props} />
      <ul>
        {faults.faultParams.map((fault) => (
          <li key={fault.key}>{faultRowOf(fault, faults.isOutdated).title}</li>
        ))}
      </ul>
      {faults.faultParams.length === 0 && <NoFaults faults={faults} />}
    </section>
  );
}
