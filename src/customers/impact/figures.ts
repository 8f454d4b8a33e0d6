import type { PlatformStatistics } from "@/data/records";
import { formatDuration } from "@/data/time";

const durationText = (seconds?: number) =>
  Number(seconds) ? `${formatDuration(Number(seconds)).replace(":", " : ")} Hrs` : "00:00";

export const figuresOf = (statistics: Partial<PlatformStatistics>) => [
  { title: "Connected Machines", value: statistics.machines_connected ?? 0 },
  { title: "Operational Hours Monitored", value: durationText(statistics.operational_monitored) },
  { title: "Actionable Triggers", value: statistics.triggers ?? 0 },
  { title: "Operational Man Hour Reduced", value: durationText(statistics.operational_reduced) },
];
