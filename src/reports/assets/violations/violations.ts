import { countBy, groupBy, uniq } from "es-toolkit";
import { DASH, decimals } from "@/data/days/texts";
import { listOf, numberOf } from "@/data/lenient";
import type { Event, Thing } from "@/data/records";
import { heading } from "@/kit/report/blocks";
import type { ReportRecord } from "@/kit/report/description";
import { plainText } from "@/kit/text/markup";
import { plainUnit } from "@/kit/text/plain-unit";
import { type Column, columnsOf, type ReportBuilder } from "../../framework/builder";
import { dateTimeText, sectionTable } from "../../framework/file-blocks";
import {
  eachOnce,
  levelTags,
  type ParameterOption,
  parametersOf,
  type ViolationChoice,
  type ViolationType,
} from "./choice";

const detailColumns = columnsOf<ReturnType<typeof detailRow>>({
  date_time: "Date & time",
  param_name: "Parameter Name",
  type: "Type",
  param_value: "Parameter Value",
  threshold_value: "Threshold Value",
});

const TOTAL = "total";
const fieldOf = (key: string, type: ViolationType) => `${key}_${type.toLowerCase()}`;
const isOf = (event: Event, type: ViolationType) => listOf(event.tags).includes(levelTags[type]);

function violationsAmong(events: Event[], choice: ViolationChoice, thing_id: number): Event[] {
  const keys = new Set(parametersOf(choice, thing_id).map(({ value }) => value));
  return events.filter(
    (event) =>
      choice.violation_type.some((type) => isOf(event, type)) &&
      listOf(event.tags).some((tag) => keys.has(tag)),
  );
}

function detailRow(event: Event) {
  const { param_value, rule } = event.details ?? {};
  const { param_view_name, param_view_unit, param_threshold } = rule?.rule_data ?? {};
  const unit = plainUnit(param_view_unit);
  const measured = (value: unknown) =>
    Number.isFinite(numberOf(value)) ? `${decimals(numberOf(value))} ${unit}`.trimEnd() : "NA";
  return {
    date_time: dateTimeText(event.generated_at),
    param_name: plainText(param_view_name ?? DASH),
    type: isOf(event, "Warning") ? "Warning" : "Exceedance",
    param_value: measured(param_value),
    threshold_value: measured(param_threshold),
  };
}

/** The cells of parameters that were chosen only for other things stay empty. */
function summaryRow({ id, name }: Thing, events: Event[], choice: ViolationChoice): ReportRecord {
  const row: ReportRecord = { id, station: name };
  for (const type of choice.violation_type) {
    const ofType = events.filter((event) => isOf(event, type));
    const counts = countBy(
      ofType.flatMap(({ tags }) => uniq(listOf(tags))),
      (tag) => tag,
    );
    for (const { value } of parametersOf(choice, id)) row[fieldOf(value, type)] = counts[value] ?? 0;
    row[fieldOf(TOTAL, type)] = ofType.length;
  }
  return row;
}

/** Grouped on screen; in files each title has to speak for itself. */
function summaryColumns(parameters: ParameterOption[], types: ViolationType[], isFile: boolean): Column[] {
  const groups = [{ label: "Total", value: TOTAL }, ...parameters].map(({ label, value }) => ({
    dataIndex: value,
    title: label,
    children: types.map((type) => ({
      dataIndex: fieldOf(value, type),
      title: type,
      fileTitle: value === TOTAL ? type : `${label}(${type})`,
    })),
  }));
  return [
    { dataIndex: "station", title: "Station" },
    ...(isFile ? groups.flatMap(({ children }) => children) : groups),
  ];
}

/** With more columns of counts, the screen stands still while it draws them, and nobody finds those that matter. */
const MOST_PARAMETERS = 40;

const hasCounts = (rows: ReportRecord[], key: string, types: ViolationType[]) =>
  rows.some((row) => types.some((type) => Boolean(row[fieldOf(key, type)])));

/** The station, and five pairs of counts. */
const summaryPages = { rowsPerPage: 10, columnsPerPage: 11 };

/** How often each thing passed its limits, and then each thing's list. */
export const violations: ReportBuilder<Event[], ViolationChoice> = {
  name: "violations",
  build(events, things, { choice, isFile }) {
    const eventsOf = groupBy(events, ({ entity_id }) => Number(entity_id));
    const found = things.map((thing) => ({
      thing,
      own: violationsAmong(eventsOf[thing.id] ?? [], choice, thing.id),
    }));
    const types = choice.violation_type;
    const parameters = eachOnce(things.flatMap(({ id }) => parametersOf(choice, id)));
    const rows = found.map(({ thing, own }) => summaryRow(thing, own, choice));
    const isCut = !isFile && parameters.length > MOST_PARAMETERS;
    const shown = isCut ? parameters.filter(({ value }) => hasCounts(rows, value, types)) : parameters;
    return [
      {
        title: "Summary",
        columns: summaryColumns(shown, types, isFile),
        rows,
        note: isCut
          ? "Parameters without violations are left out here. The files have all of them."
          : undefined,
      },
      ...found.map(({ thing, own }) => ({ thing, columns: detailColumns, rows: own.map(detailRow) })),
    ];
  },
  blocks: (sections) =>
    sections.flatMap(({ thing, ...section }) => [
      heading(thing?.name ?? ["", "Summary"], { isMajor: true, size: 14, newPage: Boolean(thing) }),
      sectionTable(section, thing ? {} : summaryPages),
    ]),
};
