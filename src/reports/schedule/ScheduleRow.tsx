import FileTextOutlined from "@ant-design/icons/FileTextOutlined";
import MoreOutlined from "@ant-design/icons/MoreOutlined";
import type { ScheduledReport } from "@/data/records";
import { AntDropdown } from "@/kit/controls/AntDropdown";
import { detailOf, isPaused, titleOf } from "./saved";

export type ScheduleAction = "edit" | "delete" | "pause" | "start";

interface Props {
  report: ScheduledReport;
  onAction(action: ScheduleAction): void;
}

export function ScheduleRow({ report, onAction }: Props) {
  const title = titleOf(report);
  const items: { key: ScheduleAction; label: string }[] = [
    { key: "edit", label: "Edit" },
    { key: "delete", label: "Delete" },
    isPaused(report) ? { key: "start", label: "Start" } : { key: "pause", label: "Pause" },
  ];
  return (
    <li className="schedule-row">
      <FileTextOutlined aria-hidden />
      <div>
        <p title={title}>
          {title} {isPaused(report) && <span className="schedule-paused">Paused</span>}
        </p>
        <p className="schedule-detail">{detailOf(report)}</p>
      </div>
      <AntDropdown
        trigger={["click"]}
        placement="bottomRight"
        menu={{ items, onClick: ({ key }: { key: string }) => onAction(key as ScheduleAction) }}
      >
        <button
          type="button"
          className="klvr-icon-button klvr-icon-button-quiet"
          aria-label={`Actions for ${title}`}
        >
          <MoreOutlined />
        </button>
      </AntDropdown>
    </li>
  );
}
