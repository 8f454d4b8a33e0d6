import ToolOutlined from "@ant-design/icons/ToolOutlined";
import { AntTooltip } from "@/kit/controls/AntTooltip";
import { classes } from "@/kit/controls/classes";
import "./state-lines.css";

interface Props {
  /** Empty while nothing is known. */
  text?: string;
  isConnected?: boolean;
}

/** When a machine has to be serviced. */
export const MaintenanceText = ({ text = "", isConnected = true }: Props) => (
  <AntTooltip title={text}>
    <div className={classes("state-line", !isConnected && "outdated")}>
      <ToolOutlined />
      <span className="hellip">{text}</span>
    </div>
  </AntTooltip>
);
