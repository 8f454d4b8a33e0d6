import { fireEvent, render, screen, waitFor } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { phone } from "@/phone";
import { ThemeProvider } from "../theme/ThemeProvider";
import { spreadsheetFile } from "./spreadsheet";
import { SpreadsheetDialog } from "./SpreadsheetDialog";
import { SpreadsheetPicker } from "./SpreadsheetPicker";

test("a phone can open the sample, whatever its host takes it for", async () => {
  const save = vi.spyOn(phone, "saveFile").mockResolvedValue("opened");
  const load = async () => new Blob(["rows"], { type: "application/octet-stream" });
  render(<SpreadsheetPicker sample={{ name: "sample.xlsx", load }} onPick={() => {}} />);
  fireEvent.click(screen.getByText("Download sample file"));
  await waitFor(() => expect(save).toHaveBeenCalled());
  expect(save.mock.lastCall![1]).toMatchObject({ size: 4, type: expect.stringContaining("spreadsheetml") });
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
  expect(onUpload).toHaveBeenCalled();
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
