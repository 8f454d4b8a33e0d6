import { TemplateId } from "@/data/access";
import { isCorvane } from "@/data/generator-figures";
import { GENERATOR } from "./kinds";

/** A column of trips or of days, for the screen and for files. */
export interface Column {
  dataIndex: string;
  name: string;
  unit?: string;
  /** In files, and where the user chooses columns. */
  pdf_title: string;
  /** What the platform sorts by. */
  sorter_key?: string;
  /** Of a trip's figure: the parameter, and which of its values. */
  source?: readonly [key: string, attribute: string];
}

export const titleOf = ({ name, unit }: Pick<Column, "name" | "unit">) => (unit ? `${name} (${unit})` : name);

export const column = (dataIndex: string, name: string, unit?: string, pdf_title?: string): Column => ({
  dataIndex,
  name,
  unit,
  pdf_title: pdf_title ?? titleOf({ name, unit }),
});

export interface ColumnViewer {
  vendor_id?: number;
  template_id?: number;
}

/** All that the variant pages tell of a generator's trips and days. */
const variantFields = new Set([
  "sl_no",
  "date",
  "thing_name",
  "on_time",
  "off_time",
  "runhour",
  "start_fuel",
  "end_fuel",
  "energy_generated",
  "enrg_gen",
  "load_percentage",
  "tags",
]);

/** A category's columns as one customer has them. */
export function columnsFor(all: readonly Column[], category: number, viewer: ColumnViewer): Column[] {
  const isVariant = category === GENERATOR && Number(viewer.template_id) === TemplateId.variant;
  const kept = all.filter(({ dataIndex }) => !isVariant || variantFields.has(dataIndex));
  if (!isCorvane(viewer.vendor_id)) return kept;
  return kept.map((one) => ({ ...one, pdf_title: one.pdf_title.replace("HH:MM:SS", "SMU") }));
}
