import { fireEvent, render, screen, waitFor } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { isDialogOpen, press } from "@/kit/fake-user";
import { phone } from "@/phone";
import { ThemeProvider } from "../theme/ThemeProvider";
import { spreadsheetFile } from "./spreadsheet";
import { SpreadsheetDialog } from "./SpreadsheetDialog";
import { type PickedSheet, SpreadsheetPicker } from "./SpreadsheetPicker";

test("a phone can open the sample, whatever its host takes it for, and says so where it is only saved", async () => {
  const save = vi.spyOn(phone, "saveFile").mockResolvedValue("opened");
  const load = async () => new Blob(["rows"], { type: "application/octet-stream" });
  const picker = (savedText?: string) => (
    <ThemeProvider>
      <SpreadsheetPicker sample={{ name: "sample.xlsx", load }} onPick={() => {}} savedText={savedText} />
    </ThemeProvider>
  );
  const { rerender } = render(picker());
  fireEvent.click(screen.getByText("Download sample file"));
  await waitFor(() => expect(save).toHaveBeenCalled());
  expect(save.mock.lastCall![1]).toMatchObject({ size: 4, type: expect.stringContaining("spreadsheetml") });
  save.mockResolvedValue("saved");
  rerender(picker("The sample is in your folder"));
  fireEvent.click(screen.getByText("Download sample file"));
  await screen.findByText("The sample is in your folder");
  expect(screen.queryByText("Sample file is downloaded")).toBeNull();
});

test("Android's container, which goes by types alone, lets people select a spreadsheet", () => {
  const sample = { name: "sample.xlsx", load: vi.fn() };
  const { container } = render(<SpreadsheetPicker sample={sample} onPick={() => {}} />);
  expect(container.querySelector("input")!.accept).toMatch(/application\/\S+sheet,.*ms-excel/);
});

test("a refused sheet has to be picked again: mended since, it would go out with its old rows", async () => {
  const onUpload = vi.fn(() => false);
  render(<SpreadsheetDialog sample={{ name: "sample.xlsx", load: vi.fn() }} onUpload={onUpload} />);
  fireEvent.click(screen.getByText("Excel"));
  const file = new File([await spreadsheetFile([["Name"], ["DG 1"]], "Things")], "things.xlsx");
  fireEvent.change(document.querySelector("input")!, { target: { files: [file] } });
  await waitFor(() => expect(document.querySelector('.spreadsheet-picked[aria-busy="false"]')).toBeTruthy());
  fireEvent.click(screen.getByText("Upload"));
  await waitFor(() => expect(screen.queryByText("things.xlsx")).toBeNull());
  // The dialog is still there for it.
  await press("Upload");
  expect([isDialogOpen(), onUpload.mock.calls.length]).toEqual([true, 1]);
});

test("the rows of a picked sheet are handed over, and without one the dialog asks for it", async () => {
  const onUpload = vi.fn();
  render(
    <ThemeProvider>
      <SpreadsheetDialog sample={{ name: "sample.xlsx", load: vi.fn() }} onUpload={onUpload} />
    </ThemeProvider>,
  );
  await press("Excel");
  await press("Upload");
  await screen.findByText("Please select an excel file");
  const file = new File([await spreadsheetFile([["Name"], ["DG 1"]], "Things")], "things.xlsx");
  fireEvent.change(document.querySelector("input")!, { target: { files: [file] } });
  await waitFor(() => expect(document.querySelector('.spreadsheet-picked[aria-busy="false"]')).toBeTruthy());
  await press("Upload");
  await waitFor(() => expect(onUpload.mock.calls).toEqual([[[{ row: 2, cells: { Name: "DG 1" } }]]]));
  await waitFor(() => expect(screen.queryByText("Upload")).toBeNull());
});

test("a file of another kind is refused with words, and the page never gets it", async () => {
  const onPick = vi.fn();
  const { container } = render(
    <ThemeProvider>
      <SpreadsheetPicker sample={{ name: "sample.xlsx", load: vi.fn() }} onPick={onPick} />
    </ThemeProvider>,
  );
  fireEvent.change(container.querySelector("input")!, {
    target: { files: [new File(["%PDF"], "things.pdf")] },
  });
  await screen.findByText("Select a valid file!");
  expect(onPick).not.toHaveBeenCalled();
});

test("a page has the rows of the shown file alone: none while another is read, or once it is removed", async () => {
  const onPick = vi.fn((_sheet?: PickedSheet) => {});
  const picker = (fileName?: string) => (
    <SpreadsheetPicker sample={{ name: "sample.xlsx", load: vi.fn() }} fileName={fileName} onPick={onPick} />
  );
  const { container, rerender } = render(picker());
  for (const name of ["DG 1.xlsx", "DG 2.XLS"]) {
    const file = new File([await spreadsheetFile([["Name"], [name.slice(0, 4)]], "Things")], name);
    fireEvent.change(container.querySelector("input")!, { target: { files: [file] } });
    await waitFor(() => expect(onPick.mock.lastCall?.[0]?.name).toBe(name));
    rerender(picker(name));
  }
  fireEvent.click(screen.getByLabelText("Remove file"));
  const rowsOf = (sheet?: PickedSheet) => sheet?.records.map(({ row, cells }) => `${row} ${cells["Name"]}`);
  expect(onPick.mock.calls.map(([sheet]) => rowsOf(sheet))).toEqual([
    undefined,
    ["2 DG 1"],
    undefined,
    ["2 DG 2"],
    undefined,
  ]);
});

test("of two files that are picked in a row, only the last one counts", async () => {
  const onPick = vi.fn((_sheet?: PickedSheet) => {});
  const sample = { name: "sample.xlsx", load: vi.fn() };
  const { container } = render(<SpreadsheetPicker sample={sample} onPick={onPick} />);
  const content = await spreadsheetFile([["Name"], ["DG 1"]], "Things");
  for (const name of ["old.xlsx", "new.xlsx"])
    fireEvent.change(container.querySelector("input")!, { target: { files: [new File([content], name)] } });
  await waitFor(() => expect(onPick.mock.lastCall?.[0]?.name).toBe("new.xlsx"));
  expect(onPick.mock.calls.flatMap(([sheet]) => sheet?.name ?? [])).toEqual(["new.xlsx"]);
});

test("a sheet that can't be read, and a sample that doesn't come or can't be saved, are said so", async () => {
  const save = vi.spyOn(phone, "saveFile").mockClear().mockRejectedValue(new Error("The phone has no room"));
  const load = vi.fn(async () => new Blob(["rows"])).mockRejectedValueOnce(new Error("Not found"));
  const onPick = vi.fn();
  const sample = { name: "sample.xlsx", load };
  const { container } = render(<SpreadsheetPicker {...{ sample, onPick }} />, { wrapper: ThemeProvider });
  fireEvent.change(container.querySelector("input")!, {
    target: { files: [new File(["no rows"], "things.xlsx")] },
  });
  await screen.findByText("things.xlsx could not be read as a spreadsheet.");
  expect([onPick.mock.calls, container.querySelector(".spreadsheet-picked")]).toEqual([[[undefined]], null]);
  await press("Download sample file");
  await screen.findByText("The sample file could not be downloaded.");
  expect(save).not.toHaveBeenCalled();
  await press("Download sample file");
  await screen.findByText("The phone has no room");
  expect(screen.queryByText("Sample file is downloaded")).toBeNull();
  save.mockRestore();
});
