import { stationCategories } from "@/data/categories/kinds";
import type { AggregationPeriod } from "@/data/records";
import { AntCheckboxGroup } from "@/kit/controls/AntCheckboxGroup";
import { AntRadioGroup } from "@/kit/controls/AntRadioGroup";
import { AntSelect } from "@/kit/controls/AntSelect";
import { InstantRangePicker } from "@/kit/dates/InstantRangePicker";
import { planLimit } from "@/kit/dates/plan-limit";
import type { ReportProps } from "../framework/definition";
import { periodOf } from "../framework/period";
import { type Catalogue, getCategoryAggIntervals, getDefaultThingSelection } from "./catalogue";
import { changeDraft, type Draft, recordOf } from "./draft";
import { ControlGroup } from "../framework/ControlGroup";
import { type DataFormat, isTooLong, type ReportScope, type ReportView } from "./options";
import { ParameterField } from "./ParameterField";
import { ThingFields } from "./ThingFields";
import { CUSTOM, namedRanges } from "./time-ranges";
import "./custom-report.css";

export interface FormProps<Value> {
  catalogue: Catalogue;
  page: Pick<ReportProps, "plan_description" | "user_preferences">;
  draft: Value;
  onChange(draft: Value): void;
}

const dataFormats = [
  { label: "Raw", value: "raw" },
  { label: "Average", value: "average" },
  { label: "Cumulative", value: "cumulative" },
];
const intervalNames: Record<number, string | undefined> = {
  900: "15 Minutes",
  3600: "Hourly",
  28_800: "8-Hourly",
  86_400: "Daily",
};
const views = [
  { label: "Grid", value: "grid" },
  { label: "Graph", value: "graph" },
];
const graphViews = [
  { label: "All parameters in one graph", value: "one" },
  { label: "Different parameters in different graphs", value: "different" },
];

/** The authorities ask for five years of these, whatever the plan. */
const stations: (number | undefined)[] = stationCategories;

const disabledDate = ({ plan_description }: FormProps<unknown>["page"], category: number | undefined) =>
  planLimit(stations.includes(category) ? 60 : periodOf(plan_description).monthsBack);

/** What a custom report shall show. Its host holds the draft, and decides when that becomes a report. */
export function CustomReportBuilderForm({ catalogue, page, draft, onChange }: FormProps<Draft>) {
  const change = (changes: Partial<Draft>) => onChange(changeDraft(catalogue, draft, changes));
  const record = recordOf(catalogue, draft);
  const { dtype, pcategory, r_view } = record;
  const isTwelveHours = page.user_preferences?.time_format === "12_hr";
  const clock = isTwelveHours ? "hh:mm A" : "HH:mm";
  const intervals = getCategoryAggIntervals(catalogue, pcategory);
  const interval = { raw: undefined, cumulative: "None", average: record.tinterval }[dtype];
  return (
    <div className="custom-report-form">
      <ThingFields
        catalogue={catalogue}
        pcategory={pcategory}
        device_id_list={draft.device_id_list}
        onCategoryChange={(pcategory) => change({ pcategory })}
        onThingsChange={(device_id_list) => change({ device_id_list })}
      />
      <ControlGroup label="Select dataformat">
        <AntRadioGroup
          options={dataFormats}
          value={dtype}
          onChange={({ target }) => change({ dtype: target.value as DataFormat })}
        />
      </ControlGroup>
      <ControlGroup label="Select aggregation period">
        <AntSelect
          aria-label="Select aggregation period"
          className="custom-report-select"
          disabled={dtype !== "average"}
          options={intervals.map((value) => ({ value, label: intervalNames[value] ?? value }))}
          labelRender={({ value }) => intervalNames[Number(value)] ?? value}
          value={interval}
          onChange={(tinterval: AggregationPeriod) => change({ tinterval })}
        />
      </ControlGroup>
      <ParameterField catalogue={catalogue} draft={draft} onChange={change} />
      <ControlGroup
        label="Report Time Range"
        problem={isTooLong(record) && "Please select date range within 7 days !"}
      >
        <div className="custom-report-range">
          <AntSelect
            aria-label="Report Time Range"
            options={namedRanges(dtype).map(({ value, label }) => ({ value, label }))}
            value={record.drva}
            onChange={(drva: number) => change({ drva })}
          />
          <InstantRangePicker
            showTime={{ format: clock, use12Hours: isTwelveHours }}
            format={`DD MMM YYYY, ${clock}`}
            allowClear={false}
            disabled={record.drva !== CUSTOM}
            disabledDate={disabledDate(page, pcategory)}
            value={[record.from_time, record.upto_time]}
            onChange={(picked) => change({ picked })}
          />
        </div>
      </ControlGroup>
      {dtype !== "cumulative" && (
        <>
          <ControlGroup label="Report View" problem={r_view.length === 0 && "Please select a data type view"}>
            <AntCheckboxGroup
              options={views}
              value={r_view}
              onChange={(ticked) => change({ r_view: ticked as ReportView[] })}
            />
          </ControlGroup>
          <ControlGroup label="Graph View Type">
            <AntSelect
              aria-label="Graph View Type"
              className="custom-report-select"
              disabled={!r_view.includes("graph")}
              options={graphViews}
              value={draft.graph_view}
              onChange={(graph_view: Draft["graph_view"]) => change({ graph_view })}
            />
          </ControlGroup>
        </>
      )}
    </div>
  );
}

/** The short layout, for a report whose content is fixed. */
export const ScopeForm = <Scope extends ReportScope>({
  catalogue,
  page,
  draft,
  onChange,
}: FormProps<Scope>) => (
  <div className="custom-report-form">
    <ThingFields
      catalogue={catalogue}
      pcategory={draft.pcategory}
      device_id_list={draft.device_id_list}
      onCategoryChange={(id) => onChange({ ...draft, ...getDefaultThingSelection(catalogue, id) })}
      onThingsChange={(device_id_list) => onChange({ ...draft, device_id_list })}
    />
    <ControlGroup label="Select Time Interval">
      <InstantRangePicker
        className="custom-report-select"
        format="DD MMM YYYY"
        allowClear={false}
        disabledDate={disabledDate(page, draft.pcategory)}
        value={[draft.from_time, draft.upto_time]}
        onChange={(range) => range && onChange({ ...draft, from_time: range[0], upto_time: range[1] })}
      />
    </ControlGroup>
  </div>
);
