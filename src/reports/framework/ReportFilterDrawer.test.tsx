import { fireEvent, render, screen } from "@testing-library/react";
import { beforeEach, expect, test, vi } from "vitest";
import { offered, textsOf } from "@/kit/fake-user";
import { anyMakeAndKva } from "./make-and-kva";
import { periodOf } from "./period";
import { ReportCustomizeDrawer } from "./ReportCustomizeDrawer";
import { ReportFilterDrawer, ThingsField } from "./ReportFilterDrawer";
import { sampleThing } from "./samples";

test("of two machines with one name, it can be told which one a report is about", () => {
  const things = [5, 6].map((id) => ({ id, name: "DG 1" }));
  render(<ThingsField things={things} ids={[6]} onChange={() => {}} />);
  expect(screen.getByText("DG 1 #6")).toBeTruthy();
});

const things = [
  { make: "Halden", kva: 125 },
  { make: "Corvid", kva: 320 },
  { make: "Halden", kva: 250 },
].map((thing_details, place) => sampleThing(place + 1, [], { thing_details }));
const choose = async (field: string, choice: string) => {
  fireEvent.mouseDown(screen.getByRole("combobox", { name: field }));
  fireEvent.click(await screen.findByTitle(choice));
};

const selection = { ids: [2], range: "Yesterday" as const };
const onApply = vi.fn((_selection: { ids: number[] }) => {});
const onCancel = vi.fn(() => {});
const props = { isOpen: true, things, period: periodOf(undefined), onApply, onCancel };

beforeEach(() => void vi.clearAllMocks());

test("a report gets another thing, or all at once, and other days", async () => {
  render(<ReportFilterDrawer {...props} selection={{ ...selection, choice: undefined }} />);
  const chosen = () => textsOf(".ant-select-selection-item");
  expect([chosen(), textsOf(".ant-select-content").at(-1)]).toEqual([["Thing 2"], "Yesterday"]);
  const field = screen.getByRole("combobox", { name: "Select Thing" });
  fireEvent.mouseDown(field);
  fireEvent.change(field, { target: { value: "thing 3" } });
  expect(offered()).toEqual(["Thing 3"]);
  fireEvent.click(screen.getByTitle("Thing 3"));
  expect(chosen()).toEqual(["Thing 2", "Thing 3"]);
  fireEvent.click(screen.getByText("Apply"));
  expect(onApply.mock.lastCall).toEqual([{ ...selection, ids: [2, 3], choice: undefined }]);
  await choose("Select Thing", "Select All");
  await choose("Date range", "Last 7 days");
  expect(textsOf(".ant-select-content").at(-1)).toBe("Last 7 days");
  fireEvent.click(screen.getByText("Apply"));
  expect(onApply.mock.lastCall).toEqual([{ ids: [1, 2, 3], range: "Last 7 days", choice: undefined }]);
  fireEvent.click(screen.getByText("Cancel"));
  // Without things there would be no report.
  fireEvent.click(document.querySelector(".ant-select-clear")!);
  fireEvent.click(screen.getByText("Apply"));
  expect([onCancel.mock.calls.length, onApply.mock.calls.length]).toEqual([1, 2]);
});

test("a report gets the things of a make, which has ratings of its own, or of one of these", async () => {
  const choice = { ...anyMakeAndKva(), kva: "125" };
  render(<ReportCustomizeDrawer {...props} selection={{ ...selection, choice }} />);
  expect(textsOf(".ant-select-content")).toEqual(["Yesterday", "All", "125"]);
  await choose("Make", "Halden");
  fireEvent.click(screen.getByText("Apply"));
  expect(onApply.mock.lastCall).toEqual([
    { ...selection, ids: [1, 3], choice: { make: "Halden", kva: "All" } },
  ]);
  fireEvent.mouseDown(screen.getByRole("combobox", { name: "KVA" }));
  await screen.findByTitle("125");
  expect(screen.queryByTitle("320")).toBeNull();
  await choose("KVA", "250");
  await choose("Date range", "Last 7 days");
  expect(textsOf(".ant-select-content")).toEqual(["Last 7 days", "Halden", "250"]);
  fireEvent.click(screen.getByText("Apply"));
  expect(onApply.mock.lastCall).toEqual([
    { ids: [3], range: "Last 7 days", choice: { make: "Halden", kva: "250" } },
  ]);
});
