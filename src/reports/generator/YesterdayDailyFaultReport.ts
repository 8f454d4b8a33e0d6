import { ThingCategoryId } from "@/data/records";
import { formatTime } from "@/data/time";
import { stampedName } from "../framework/file-blocks";
import { reportPage } from "../framework/ReportPage";
import { generatorDayKeys } from "./day-row";
import { worker } from "./worker";
import { generatorYesterday } from "./yesterday";

export const YesterdayDailyFaultReport = reportPage({
  id: "template_reports",
  texts: { header: "Daily Report", fileTitle: "Daily Report", fileName: stampedName("Daily Summary Report") },
  categories: [ThingCategoryId.generator],
  selects: "named-or-all",
  shows: "nothing",
  period: { start: () => "Yesterday" },
  followsClock: true,
  host: false,
  async load(ask) {
    const [days, missions, faults] = await Promise.all([
      ask.days(generatorDayKeys),
      ask.runsOfDays(),
      ask.faults(),
    ]);
    return { days, missions, faults };
  },
  builder: generatorYesterday,
  worker,
  file: {
    look: "printed",
    namesClient: false,
    periodLine: ({ range }) => `Date: ${formatTime(range[0], "DD MMM YYYY")}`,
  },
});
