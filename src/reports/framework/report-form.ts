import type { Thing, ThingParameter } from "@/data/records";
import { getVisualizableParameters } from "@/data/series";
import type { reportSelectDefaults } from "@/kit/defaults/report-select-defaults";

export type FormDescription = typeof reportSelectDefaults;

/** What the report forms collect. Times are Unix seconds. */
export interface ReportFormValues {
  /** The ticked category. */
  tree_value: number | null;
  selected_things: number[];
  from_time?: number;
  upto_time?: number;
  data_type: string;
  view_type_value: string[];
  graph_view_type_value: string;
  /** Seconds, as the option's value. */
  interval_data: string;
  params_selected: string[];
  convertion_value: string;
}

/** The values, and what follows from them. */
export interface ReportFormRecord extends ReportFormValues {
  /** The graph alone is shown. */
  graph_visible: boolean;
  selected_parameters: ThingParameter[];
  select_all_check: boolean;
}

export const usualValues: ReportFormValues = {
  tree_value: null,
  selected_things: [],
  data_type: "average",
  view_type_value: ["grid", "graph"],
  graph_view_type_value: "different",
  interval_data: "900",
  params_selected: [],
  convertion_value: "usepa",
};

export const offeredParameters = (things: readonly Thing[], values: ReportFormValues) =>
  getVisualizableParameters(things, values.selected_things, values.data_type).parametersArray;

export const hasRange = ({ from_time, upto_time }: ReportFormValues) => Boolean(from_time && upto_time);

/** Another category has other things, and other things or data have other parameters: all of them are chosen. */
export function changeValues(
  things: readonly Thing[],
  old: ReportFormValues,
  changes: Partial<ReportFormValues>,
) {
  const values = { ...old, ...changes };
  if ("tree_value" in changes) values.selected_things = [];
  if (changes.data_type)
    values.view_type_value = changes.data_type === "cumulative" ? ["grid"] : ["grid", "graph"];
  if (values.selected_things !== old.selected_things || changes.data_type) {
    values.params_selected = offeredParameters(things, values).map(({ key }) => key);
  }
  return values;
}

export function recordOfValues(things: readonly Thing[], values: ReportFormValues): ReportFormRecord {
  const offered = offeredParameters(things, values);
  const { params_selected, view_type_value } = values;
  return {
    ...values,
    graph_visible: view_type_value.length === 1 && view_type_value[0] === "graph",
    selected_parameters: params_selected.flatMap((key) => offered.find((one) => one.key === key) ?? []),
    select_all_check: params_selected.length === offered.length,
  };
}
