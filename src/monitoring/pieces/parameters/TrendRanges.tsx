import CalendarOutlined from "@ant-design/icons/CalendarOutlined";
import { ParamDateRangeSelector } from "@/kit/dates/ParamDateRangeSelector";
import { rangesOf, type TrendRange } from "./ranges";
import type { ParameterTrend } from "./trend";
import "./trend-ranges.css";

const titles: Record<TrendRange, string> = {
  last_24_hrs: "Last 24 hrs",
  today: "Today",
  yesterday: "Yesterday",
  last_7_days: "Last 7 days",
  custom: "Custom",
};

/** Where there is little room, a calendar stands for the word. */
const custom = (
  <>
    <span className="trend-ranges-custom">Custom</span>
    <CalendarOutlined aria-hidden />
  </>
);

/** The time that a graph shows. */
export const TrendRanges = ({ trend }: { trend: ParameterTrend }) => (
  <ParamDateRangeSelector
    paramRanges={rangesOf(trend.hasReadings).map((value) => ({
      value,
      title: value === "custom" && trend.hasReadings ? custom : titles[value],
    }))}
    selected_param_date_range={trend.range}
    from_time={trend.window[0]}
    upto_time={trend.window[1]}
    paramRangeChange={(range) => trend.changeRange(range as TrendRange)}
    onOk={trend.setWindow}
    customBackBtnClicked={trend.leaveCustom}
  />
);
