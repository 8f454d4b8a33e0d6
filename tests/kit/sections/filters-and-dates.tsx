import { useState } from "react";
import { endOf, lastDays, reportRangePresets, today, type TimeRange, tripRangePresets } from "@/data/time";
import { AntRangePicker } from "@/kit/dates/AntRangePicker";
import { ParamDateRangeSelector } from "@/kit/dates/ParamDateRangeSelector";
import { SelectWithRangepicker, type SelectWithRangepickerProps } from "@/kit/dates/SelectWithRangepicker";
import { Piece, Pieces } from "../Piece";

const { ranges, datePickerConfig } = reportRangePresets;
const config = { ...datePickerConfig, disabledDate: (at: number) => at >= endOf("day") };

function Range(props: SelectWithRangepickerProps) {
  const [reports, setReports] = useState<string[]>([]);
  return (
    <>
      <SelectWithRangepicker
        ranges={ranges}
        config={config}
        {...props}
        onRangeChange={(range, isCustom) =>
          setReports((before) => [...before, `${range.join("-") || "none"} ${isCustom}`])
        }
      />
      <p data-reports="">{reports.join(", ")}</p>
    </>
  );
}

function TrendRange() {
  const [chosen, choose] = useState("today");
  const [[from, upto], setRange] = useState<TimeRange>(today);
  return (
    <ParamDateRangeSelector
      paramRanges={[
        { value: "last_24_hrs", title: "Last 24 hrs" },
        { value: "today", title: "Today" },
        { value: "yesterday", title: "Yesterday" },
        { value: "last_7_days", title: "Last 7 days" },
        { value: "custom", title: "Custom" },
      ]}
      selected_param_date_range={chosen}
      paramRangeChange={choose}
      from_time={from}
      upto_time={upto}
      onOk={setRange}
      customBackBtnClicked={() => choose("today")}
    />
  );
}

function AnyDate() {
  const [range, setRange] = useState<TimeRange>();
  const [at, setAt] = useState<number>();
  return (
    <>
      <AntRangePicker
        config={{ ...config, showTime: true, format: "DD-MMM-YYYY, HH:mm", ranges: () => ({}) }}
        value={range}
        onChange={setRange}
      />
      <AntRangePicker
        type="date_picker_default"
        format="DD MMM YYYY"
        showNow={false}
        placeholder="Select Date"
        value={at}
        onChange={setAt}
      />
    </>
  );
}

export default function FiltersAndDates() {
  const [from, upto] = lastDays(3);
  return (
    <Pieces>
      <Piece name="SelectWithRangepicker: the first range, a custom one, none, months">
        <Range />
        <Range fromTime={from} uptoTime={upto} />
        <Range ranges={tripRangePresets.trips.ranges} noDefaultValue allowClear style_type="dotted" prefix />
        <Range picker="month" fromTime={from} uptoTime={upto} config={{ format: "MMMM-YYYY" }} />
        <SelectWithRangepicker />
      </Piece>
      <Piece name="ParamDateRangeSelector">
        <TrendRange />
        <ParamDateRangeSelector />
      </Piece>
      <Piece name="AntRangePicker">
        <AnyDate />
        <AntRangePicker />
      </Piece>
    </Pieces>
  );
}
