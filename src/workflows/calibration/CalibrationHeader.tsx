import type { ReactNode } from "react";
import CheckCircleOutlined from "@ant-design/icons/CheckCircleOutlined";
import CloseCircleOutlined from "@ant-design/icons/CloseCircleOutlined";
import ExclamationCircleOutlined from "@ant-design/icons/ExclamationCircleOutlined";
import FieldTimeOutlined from "@ant-design/icons/FieldTimeOutlined";
import SyncOutlined from "@ant-design/icons/SyncOutlined";
import type { CalibrationRunDetails, Thing } from "@/data/records";
import { AntButton } from "@/kit/controls/AntButton";
import { AntTag } from "@/kit/controls/AntTag";
import { AntTooltip } from "@/kit/controls/AntTooltip";
import { ThingTypeImage } from "@/kit/figures/ThingTypeImage";
import { StateTag, type Tone } from "@/kit/text/StateTag";
import { minutesText, parameterNames } from "./rows";
import { driftsOf, getCalibrationGasKeys, isWaiting } from "./run";

interface Props {
  run: CalibrationRunDetails;
  thing?: Thing;
  categoryName?: string;
  isStarting: boolean;
  onStart(): void;
}

type Look = { tone: Tone; icon: ReactNode };

const running: Look = { tone: "information", icon: <SyncOutlined spin aria-hidden /> };
const RcStatus: Record<string, Look | undefined> = {
  triggered: running,
  started: running,
  ongoing: running,
  aborted: { tone: "warning", icon: <ExclamationCircleOutlined aria-hidden /> },
  failed: { tone: "bad", icon: <CloseCircleOutlined aria-hidden /> },
  success: { tone: "good", icon: <CheckCircleOutlined aria-hidden /> },
};

function Verdict({ run, thing }: Pick<Props, "run" | "thing">) {
  const look = RcStatus[run.rc_status!];
  const drifts = driftsOf(run, thing);
  return (
    <>
      <StateTag tone={look?.tone}>
        {look?.icon}
        {run.rc_status}
      </StateTag>
      {run.result?.message && <p>{run.result.message}</p>}
      {drifts.length > 0 && (
        <p className="calibration-drifts">
          <small>Sensor Drift:</small>
          {drifts.join(",\n")}
        </p>
      )}
    </>
  );
}

export function CalibrationHeader({ run, thing, categoryName, isStarting, onStart }: Props) {
  const names = parameterNames(thing, getCalibrationGasKeys(run, thing));
  const others = names.slice(3);
  return (
    <section className="klvr-card calibration-header">
      <div className="calibration-thing">
        <ThingTypeImage src={thing?.thing_category_icon} />
        <p>
          <strong>{thing?.name}</strong>
          <small>{categoryName}</small>
        </p>
      </div>
      <div className="calibration-gases">
        {names.slice(0, 3).map((name) => (
          <AntTag key={name}>{name}</AntTag>
        ))}
        {others.length > 0 && (
          <AntTooltip title={others.join(", ")}>
            <AntTag>+{others.length}</AntTag>
          </AntTooltip>
        )}
      </div>
      {Boolean(run.duration) && (
        <p>
          <FieldTimeOutlined aria-hidden /> <strong>{minutesText(Number(run.duration))}</strong>
          <small>(MM:SS)</small>
        </p>
      )}
      <div className="calibration-state" aria-live="polite">
        {isWaiting(run) ? (
          <AntButton type="primary" aria-label="Start" loading={isStarting} onClick={onStart}>
            Start
          </AntButton>
        ) : (
          <Verdict run={run} thing={thing} />
        )}
      </div>
    </section>
  );
}
