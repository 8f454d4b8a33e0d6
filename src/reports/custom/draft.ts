import { AggregationPeriod } from "@/data/records";
import { endOf, startOf, type TimeRange } from "@/data/time";
import {
  type Catalogue,
  getCategoryAggIntervals,
  getDefaultThingSelection,
  getThingWiseParamOptions,
  getTotalParamOptions,
  type Option,
} from "./catalogue";
import type { CustomReportOptions } from "./options";
import { namedRanges } from "./time-ranges";

/**
 * What the user has set in the form. It remembers what a data format overrules in the record,
 * so that the interval, range and views are back when the format is.
 */
export interface Draft extends Omit<CustomReportOptions, "from_time" | "upto_time"> {
  picked?: TimeRange;
}

const keysOfOptions = (options: Option<string>[]) => options.map(({ value }) => value);

/** Every parameter, but for things that have their choice in `kept`. */
function allChosen(
  catalogue: Catalogue,
  draft: Draft,
  kept: Draft["thing_wise_param_selection"] = {},
): Draft {
  const ofThings = [...getThingWiseParamOptions(catalogue, draft)];
  return {
    ...draft,
    tpara: keysOfOptions(getTotalParamOptions(catalogue, draft)),
    thing_wise_param_selection: Object.fromEntries(
      ofThings.map(([id, options]) => [id, kept[id] ?? keysOfOptions(options)]),
    ),
  };
}

export function firstDraft(catalogue: Catalogue): Draft {
  const things = getDefaultThingSelection(catalogue);
  return allChosen(catalogue, {
    ...things,
    dtype: "average",
    tinterval: 0,
    param_type_radio: "total",
    tpara: [],
    thing_wise_param_selection: {},
    drva: 1,
    r_view: ["grid", "graph"],
    graph_view: "different",
  });
}

/** Another type, format or mode chooses all parameters; when the things change, each keeps its own choice. */
export function changeDraft(catalogue: Catalogue, old: Draft, changes: Partial<Draft>): Draft {
  const draft = { ...old, ...changes };
  if (draft.pcategory !== old.pcategory) {
    return allChosen(catalogue, { ...draft, ...getDefaultThingSelection(catalogue, draft.pcategory) });
  }
  if (draft.dtype !== old.dtype || draft.param_type_radio !== old.param_type_radio)
    return allChosen(catalogue, draft);
  return draft.device_id_list === old.device_id_list
    ? draft
    : allChosen(catalogue, draft, old.thing_wise_param_selection);
}

/**
 * The figures have to be those of the time in the report's title. So a total begins and ends with the shortest
 * intervals, whichever was chosen for averages, and averages by day are those of whole days.
 */
export function inWholeIntervals(catalogue: Catalogue, options: CustomReportOptions): CustomReportOptions {
  const { dtype, tinterval, pcategory, from_time, upto_time } = options;
  if (dtype === "cumulative") {
    const shortest = Math.min(...getCategoryAggIntervals(catalogue, pcategory)) as AggregationPeriod;
    return { ...options, tinterval: shortest };
  }
  return dtype === "average" && tinterval === AggregationPeriod.day
    ? { ...options, from_time: startOf("day", from_time), upto_time: endOf("day", upto_time) }
    : options;
}

/** The record of a draft. Ranges that end "now" end at this call. */
export function recordOf(catalogue: Catalogue, { picked, ...draft }: Draft): CustomReportOptions {
  const { dtype } = draft;
  const ranges = namedRanges(dtype, picked);
  const { value: drva, range } = ranges.find(({ value }) => value === draft.drva) ?? ranges[0]!;
  return inWholeIntervals(catalogue, {
    ...draft,
    tinterval:
      dtype === "raw" ? 0 : draft.tinterval || getCategoryAggIntervals(catalogue, draft.pcategory)[0]!,
    r_view: dtype === "cumulative" ? ["grid"] : draft.r_view,
    drva,
    from_time: range[0],
    upto_time: range[1],
  });
}
