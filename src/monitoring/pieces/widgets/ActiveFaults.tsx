import CheckCircleOutlined from "@ant-design/icons/CheckCircleOutlined";
import WarningOutlined from "@ant-design/icons/WarningOutlined";
import { AntTooltip } from "@/kit/controls/AntTooltip";
import { classes } from "@/kit/controls/classes";
import { plainText } from "@/kit/text/markup";
import "./state-lines.css";

interface Props {
  faults?: readonly { name?: string }[];
  /** The faults of a machine that fell silent may be gone by now. */
  isConnected?: boolean;
}

const namesOf = (faults: Props["faults"] = []) =>
  faults.flatMap(({ name }) => (name ? [plainText(name)] : []));

/** The first fault that a machine has right now, and how many more. */
export function ActiveFaults({ faults, isConnected = true }: Props) {
  const [first, ...others] = namesOf(faults);
  const look = first ? (isConnected ? "faulty" : "outdated") : "no-bold";
  const text = first ?? "No Active Faults/violations";
  return (
    <div className={classes("state-line", look)}>
      {first ? <WarningOutlined /> : <CheckCircleOutlined />}
      {others.length > 0 && (
        <span className="state-line-count" aria-label={`${others.length} more`}>
          {others.length}
        </span>
      )}
      <AntTooltip title={text}>
        <span className="hellip">{text}</span>
      </AntTooltip>
      {others.length > 0 && (
        <AntTooltip title={others.join(", ")} trigger={["hover", "focus"]}>
          <button type="button" className="state-line-more">
            more...
          </button>
        </AntTooltip>
      )}
    </div>
  );
}
