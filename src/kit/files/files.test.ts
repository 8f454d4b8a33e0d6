import { expect, test, vi } from "vitest";
import { setUserZone } from "@/data/time";
import { showToastsWith } from "@/data/toast";
import { phone } from "@/phone";
import { csvFile } from "./csv";
import { getReportFileName, sanitizeFileName } from "./file-names";
import { readSpreadsheet } from "./read-spreadsheet";
import { saveReportFileOnDevice } from "./save-report-file-on-device";
import { sheetName, spreadsheetFile } from "./spreadsheet";

const textOf = async (file: Blob) =>
  new TextDecoder("utf-8", { ignoreBOM: true }).decode(await file.arrayBuffer());

test("a CSV file keeps its letters, its columns, and runs nothing", async () => {
  const rows = [
    ["CO₂ report"],
    [],
    ["=1+1", "-12.5", -3, 'say "hi", all'],
    ["@sum", "+91 98765", "x;=1+1;", null],
    [1, "x;-12;5\n- 3", '; "=1+1;', "\t=1+1"],
    [2, "x;\0=1+1;", "\0=1+1", null],
  ];
  expect(await textOf(csvFile(rows))).toBe(
    [
      `\ufeff"CO₂ report",,,`,
      ",,,",
      `"'=1+1","-12.5",-3,"say ""hi"", all"`,
      `"'@sum","'+91 98765","x;'=1+1;",`,
      `1,"x;-12;5\n'- 3","; ""'=1+1;","'\t'=1+1"`,
      `2,"x;'=1+1;","'=1+1",`,
    ].join("\r\n"),
  );
});

test("a CSV file has room for every line of a long log", () => {
  expect(csvFile(Array<[]>(700_000).fill([])).size).toBeGreaterThan(700_000);
});

test("a workbook is read as it was written, formulas as texts", async () => {
  const rows = [
    ["Name", "Fuel", null, "Note"],
    ["Genset 125", 12.5, "no title", "=1+1"],
    ["", null, "", ""],
    ["Genset 62", 0, null, null],
  ];
  expect(await readSpreadsheet(await spreadsheetFile(rows, "Things"))).toEqual([
    { row: 2, cells: { Name: "Genset 125", Fuel: 12.5, Note: "=1+1" } },
    { row: 4, cells: { Name: "Genset 62", Fuel: 0, Note: null } },
  ]);
});

test("a workbook of the older format is read the same way", async () => {
  const { utils, write } = await import("@e965/xlsx");
  const [day, time] = [new Date(Date.UTC(2026, 0, 2)), new Date(Date.UTC(2026, 0, 2, 9, 30))];
  const sheet = utils.aoa_to_sheet([["Name ", "Fuel"], [], ["007", 12.5], [day], [time]], { UTC: true });
  const book = utils.book_new(sheet);
  utils.book_append_sheet(book, utils.aoa_to_sheet([["Notes"], ["Last year's"]]));
  const file = new Blob([write(book, { bookType: "biff8", type: "array" })]);
  // Wherever the reader is, a time is the one that stands in the sheet.
  setUserZone("Asia/Kolkata");
  expect(await readSpreadsheet(file)).toEqual([
    { row: 3, cells: { Name: "007", Fuel: 12.5 } },
    { row: 4, cells: { Name: "02 Jan 2026", Fuel: null } },
    { row: 5, cells: { Name: "02 Jan 2026, 09:30", Fuel: null } },
  ]);
  setUserZone();
});

test("what is no workbook is refused", async () => {
  await expect(readSpreadsheet(new Blob(["Name,Fuel"]))).rejects.toBeInstanceOf(Error);
});

test.each([
  ["Calibration Report", "Calibration Report"],
  ["Runs 1/2: [all] 'now'", "Runs 1 2   all  'now"],
  ["A title of a report that is longer than a tab", "A title of a report that is lon"],
  ["???", "Sheet1"],
])("the sheet of %j is named %j", (title, name) => expect(sheetName(title)).toBe(name));

test.each([
  ["DG 1 - Fault Report - 12/01/2024, 10:30.pdf", "DG 1 - Fault Report - 12_01_2024, 10_30.pdf"],
  ["#Report##1.pdf", "Report_1.pdf"],
  ["a#_b.csv", "a__b.csv"],
  ["v1.2 (new).xlsx", "v1.2 (new.xlsx"],
  ["घंटे.pdf", "घंटे.pdf"],
])("the file name %s becomes %s", (name, clean) => expect(sanitizeFileName(name)).toBe(clean));

test("both names of the spreadsheet format stand for the newer one", () => {
  expect(["xls", "xlsx", "pdf"].map((format) => getReportFileName("Runs", format))).toEqual([
    "Runs.xlsx",
    "Runs.xlsx",
    "Runs.pdf",
  ]);
});

test("the caller learns the true name or the failure, the user that a file was put away", async () => {
  const toasts: unknown[] = [];
  showToastsWith((...toast) => toasts.push(toast));
  const save = vi.spyOn(phone, "saveFile").mockResolvedValueOnce("saved").mockResolvedValueOnce("opened");
  save.mockRejectedValueOnce(new Error("Unable to download Directory"));
  expect(await saveReportFileOnDevice(new Blob(), "Runs, 10:30.pdf")).toBe("Runs, 10_30.pdf");
  expect(toasts).toEqual([["success", "Your reports are downloaded"]]);
  await saveReportFileOnDevice(new Blob(), "b.pdf");
  await expect(saveReportFileOnDevice(new Blob(), "c.pdf")).rejects.toThrow("Unable to download Directory");
  expect(toasts).toHaveLength(1);
});
