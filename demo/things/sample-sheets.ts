/*
 * Serves the example spreadsheets that users download before uploading their own. The rows are
 * laid out as text when the module loads, and a request picks them by file name and turns them
 * into a workbook on the spot.
 */
import type { ServerResponse } from "node:http";
import writeSheet from "write-excel-file/node";
import { applicationNames } from "../access";
import { customerOf } from "../customers";

/**
 * The closing slash matters: cutting this prefix off a path must leave the bare file name.
 */
export const SAMPLE_SHEETS = "/customer-add-excel/";

const customerRows = [
  ["Customer Name", "Application", "Plan"],
  ["Amberley Cold Stores", applicationNames[16]!, "Advance"],
  ["Brindle Printworks", applicationNames[16]!, "Basic"],
];

/** For quick add of customers: one for each set of columns. */
const customerSamples = [[0], [0, 1], [0, 2], [0, 1, 2]].map((columns): [string, string[][]] => {
  // Picks the same columns from the heading and from each customer, so [0, 2] yields names and
  // plans without the application.
  const rows = customerRows.map((row) => columns.map((column) => row[column]!));
  // The name lists the optional columns: [0] gives "Customers.xlsx" and [0, 2] gives
  // "Customers-Plan.xlsx".
  return [`${["Customers", ...rows[0]!.slice(1)].join("-")}.xlsx`, rows];
});

/** Both for things can be uploaded as they are: the first by the accounts "plain" and "owner", the second by "rental". */
const samples = new Map([
  [
    "NRental.xlsx",
    [
      ["Customer Name", "Thing type", "Thing name", "Thing template", "Machine info template"],
      [customerOf(3014)?.name ?? "", "DG Set", "Workshop DG", "Standby DG 125 kVA", "Norval 125 kVA"],
      ["", "DG Set", "Canteen DG", "Metered DG 250 kVA", "Norval 500 kVA"],
    ],
  ],
  [
    "Rental1.xlsx",
    [
      ["Thing type", "Thing name", "Make", "Model"],
      ["DG Set", "Hire DG 1", "Corvane", "G125"],
      ["DG Set", "Hire DG 2", "Halden Power", "G250"],
    ],
  ],
  ...customerSamples,
]);

/**
 * Expects a path that starts with SAMPLE_SHEETS, as the prefix is cut by length without a check.
 * Only names in the map are served.
 */
export async function serveSampleSheet(response: ServerResponse, pathname: string) {
  const rows = samples.get(pathname.slice(SAMPLE_SHEETS.length));
  if (!rows) return void response.writeHead(404).end("There is no such file.");
  // The heading row decides how many columns get a width. The workbook is finished before the
  // status is written, so a failure here hasn't already sent a 200.
  const file = await writeSheet(rows, { columns: rows[0]!.map(() => ({ width: 26 })) }).toBuffer();
  response.writeHead(200, { "Content-Type": "application/octet-stream" }).end(file);
}
