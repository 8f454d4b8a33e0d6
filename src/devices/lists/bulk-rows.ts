import type { DeviceType } from "@/data/records";
import type { SpreadsheetCell, SpreadsheetRecord } from "@/kit/files/read-spreadsheet";

const SERIAL = "Device serial no";
const TYPE = "Device type";
const DESCRIPTION = "Description";

/** Of longer numbers a spreadsheet keeps the first 15 digits. */
const SHORTENED = 1e15;

export interface BulkDeviceRow {
  /** A number where the cell holds one. */
  serial_no: string | number;
  device_type: string;
  description?: string;
}

const textOf = (cell: SpreadsheetCell | undefined) => (cell ? String(cell).trim() : "");

/** All devices of a sheet, or what is wrong with its first bad row. */
export function devicesOfSheet(
  records: readonly SpreadsheetRecord[],
): { devices: BulkDeviceRow[] } | { problem: string } {
  const counts = new Map<string, number>();
  for (const { cells } of records)
    counts.set(textOf(cells[SERIAL]), (counts.get(textOf(cells[SERIAL])) ?? 0) + 1);

  const devices: BulkDeviceRow[] = [];
  for (const { row, cells } of records) {
    const { [SERIAL]: serial, [TYPE]: type, [DESCRIPTION]: description } = cells;
    if (!textOf(serial)) return { problem: `No Device serial no at row no - ${row}` };
    if (!textOf(type)) return { problem: `No Device type at row no - ${row}` };
    if (typeof serial === "number" && serial >= SHORTENED)
      return {
        problem: `Device serial no at row no - ${row} is too long for a number: please format it as text`,
      };
    if (counts.get(textOf(serial))! > 1)
      return { problem: `Duplicate Device serial no found at row no - ${row}` };
    devices.push({
      serial_no: typeof serial === "number" ? serial : textOf(serial),
      device_type: textOf(type),
      description: textOf(description) || undefined,
    });
  }
  return { devices };
}

/** With types that the platform knows, so that the sample can be filled in as it is. */
export function sampleRows(types: readonly DeviceType[]): string[][] {
  const examples = [0, 1].map((index) => {
    const { name = "Gateway", sl_prefix } = types[index] ?? types[0] ?? {};
    return [`${sl_prefix ?? ""}00000${index + 1}`, name, `Example device ${index + 1}`];
  });
  return [[SERIAL, TYPE, DESCRIPTION], ...examples];
}
