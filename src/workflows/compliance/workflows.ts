import { isBlank, listOf, numberOf } from "@/data/lenient";
import type { NewWorkflowReport, WorkflowReport } from "@/data/records";
import { firstProblem, type Problems } from "@/kit/forms/problems";
import type { Tone } from "@/kit/text/StateTag";
import type { StationCatalogue } from "./catalogue";

export const REGULATOR = "VELKA_Regulator";
export const ALL = "All";

/** What each category has to name beside its times. */
export const WorkflowCategory: Record<string, "nothing" | "station" | "parameters" | undefined> = {
  "Site Down": "nothing",
  "Analyser Maintenance": "parameters",
  "Analyser Calibration": "parameters",
  "Parameter Exceedance": "parameters",
  "Site Maintenance": "nothing",
  "Power Failure": "station",
  "Data Validation": "parameters",
  "Site Shutdown": "station",
  "Configuration Update": "station",
};

export const needsParameters = (category = "") => WorkflowCategory[category] === "parameters";
export const needsStation = (category = "") =>
  WorkflowCategory[category] === "station" || needsParameters(category);

/** By code. */
export const WorkflowStatus: readonly { label: string; tone: Tone }[] = [
  { label: "Not Started", tone: "warning" },
  { label: "Completed", tone: "good" },
  { label: "In Progress", tone: "information" },
  { label: "Closed", tone: "neutral" },
  { label: "Reopened", tone: "bad" },
];

export const stationTypeText = (name = "") => name.replace("_", " ").toUpperCase();

/** Nothing for a time that was never set. */
export const momentOf = (value: unknown) => (numberOf(value) > 0 ? numberOf(value) : undefined);

export interface WorkflowFilter {
  station_type?: string;
  station_list?: string;
  category?: string;
  start_time?: number;
  end_time?: number;
}

export const filterTableDate = <Row extends WorkflowReport>(rows: readonly Row[], filter: WorkflowFilter) =>
  rows.filter(
    (row) =>
      (!filter.station_type ||
        stationTypeText(row.station_type ?? "") === stationTypeText(filter.station_type)) &&
      (!filter.station_list || row.station_name?.toLowerCase() === filter.station_list.toLowerCase()) &&
      (!filter.category || row.category === filter.category) &&
      (!filter.start_time || numberOf(row.start_time) >= filter.start_time) &&
      (!filter.end_time || numberOf(row.end_time) <= filter.end_time),
  );

export type WorkflowDraft = Omit<NewWorkflowReport, "assigned_to">;

export function periodProblemOf({ start_time, end_time }: WorkflowDraft): string | undefined {
  const isReversed = Number(momentOf(start_time)) >= Number(momentOf(end_time));
  return isReversed ? "End date can't be less than start date!" : undefined;
}

export const coversAllStations = ({ station_type, station_id }: WorkflowDraft) =>
  station_type === ALL || station_id === ALL;

/** What is wrong with each field, in the order in which they stand. */
export function problemsOf(draft: WorkflowDraft): Problems {
  const { category } = draft;
  const lacksParameters = needsParameters(category) && !draft.parameters?.length && !coversAllStations(draft);
  return {
    event: !draft.event?.trim() && "Please enter event name !",
    category: !category && "Please select a workflow category !",
    station_type: needsStation(category) && !draft.station_type && "Please select a station type !",
    station_id: needsStation(category) && isBlank(draft.station_id) && "Please select a station !",
    parameters: lacksParameters && "Please select parameter !",
    start_time: !draft.start_time && "Please select start date !",
    end_time: draft.end_time ? periodProblemOf(draft) : "Please select end date !",
    time_to_respond: !draft.time_to_respond && "Please select time to respond !",
    time_to_action: !draft.time_to_action && "Please select time to action !",
    description: !draft.description?.trim() && "Please write a description !",
  };
}

export const problemOf = (draft: WorkflowDraft) => firstProblem(problemsOf(draft));

export const stationOf = (
  { all_stations_list }: StationCatalogue,
  { station_type = "", station_id }: WorkflowDraft,
) => all_stations_list[station_type]?.find(({ id }) => id === Number(station_id));

export function recordOf(draft: WorkflowDraft, catalogue: StationCatalogue): NewWorkflowReport {
  const chosen = draft.parameters?.length ? draft.parameters : undefined;
  const parameters = chosen?.includes(ALL) ? (stationOf(catalogue, draft)?.params ?? []) : chosen;
  return { ...draft, event: draft.event?.trim(), assigned_to: REGULATOR, parameters };
}

/** The comments, and last the description with which it all began. */
export function threadOf({ comment, description, start_time }: WorkflowReport) {
  const first = description && momentOf(start_time) ? [{ time: start_time, comment: description }] : [];
  return [...listOf(comment), ...first];
}
