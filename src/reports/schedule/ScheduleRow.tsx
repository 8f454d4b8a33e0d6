import FileTextOutlined from "@ant-design/icons/FileTextOutlined";
import type { ScheduledReport } from "@/data/records";
import { MoreMenu } from "@/kit/actions/MoreMenu";
import { StateTag } from "@/kit/text/StateTag";
import { detailOf, isPaused, titleOf } from "./saved";

export type ScheduleAction = "edit" | "delete" | "pause" | "start";

interface Props {
  report: ScheduledReport;
  zone?: string;
  onAction(action: ScheduleAction): void;
}

export function ScheduleRow({ report, zone, onAction }: Props) {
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
          {title} {isPaused(report) && <StateTag tone="warning">Paused</StateTag>}
        </p>
        <p className="schedule-detail">{detailOf(report, zone)}</p>
      </div>
      <MoreMenu
        label={`Actions for ${title}`}
        items={items}
        onChoose={(key) => onAction(key as ScheduleAction)}
      />
    </li>
  );
}
