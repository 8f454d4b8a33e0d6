import DesktopOutlined from "@ant-design/icons/DesktopOutlined";
import { dataPushOf, type Pushing } from "./data-push";
import "./DataPushBadges.css";

const words: Record<string, string> = {
  green: "working",
  red: "failing",
  yellow: "warning",
  grey: "no status",
};

export function DataPushBadges({ thing }: { thing: Pushing }) {
  const { state, stateText, central, board } = dataPushOf(thing);
  const boardText =
    board === "grey" ? "DMD Not Installed" : `DMD Status: ${board === "green" ? "ONLINE" : "OFFLINE"}`;
  return (
    <span className="data-push-badges">
      <span className={state} title={`State board: ${words[state]}`}>
        {stateText}
      </span>
      <span className={central} title={`Central board: ${words[central]}`}>
        C
      </span>
      <span className={board} title={boardText}>
        <DesktopOutlined aria-label={boardText} />
      </span>
    </span>
  );
}
