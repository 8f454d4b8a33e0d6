import { render, screen } from "@testing-library/react";
import { useState } from "react";
import { afterEach, expect, test, vi } from "vitest";
import type { Device } from "@/data/records";
import { choose, press, textsOf, type } from "@/kit/fake-user";
import { DevicePicker } from "./DevicePicker";
import { catalogueOf, deviceRowOf } from "./rows";

afterEach(() => vi.restoreAllMocks());

const catalogue = catalogueOf({
  status: "success",
  device_types: [
    { id: 11, name: "Gateway" },
    { id: 12, name: "Tracker" },
  ],
  all_projects: [
    { id: 2, name: "North" },
    { id: 3, name: "South" },
  ],
} as never);
const rows = [
  { id: 1, qr_code: "KQ1", type_id: 11, project_id: 2, application_id: 3 },
  { id: 2, qr_code: "KQ2", type_id: 12 },
  { id: 3, qr_code: "KQ3", type_id: 11, project_id: 3 },
  { id: 4, qr_code: "KT4", type_id: 11 },
  { id: 5, qr_code: "KQ5", type_id: 12, project_id: 2 },
].map((device: Device) => deviceRowOf(device, catalogue));

function Picker() {
  const [picked, pick] = useState<readonly number[]>([2]);
  return <DevicePicker rows={rows} catalogue={catalogue} picked={picked} onChange={pick} />;
}
/** Which can be taken back, and which can be added. */
const lists = () =>
  [/^Remove (?=K)/, /^Add (?=K)/].map((verb) =>
    screen.queryAllByLabelText(verb).map(({ ariaLabel }) => ariaLabel!.replace(verb, "")),
  );

test("devices go to a customer one by one or all that are ticked, and stand in one list only", async () => {
  render(<Picker />);
  expect(textsOf("tbody tr:not([aria-hidden])")).toEqual([
    "KQ2-Tracker",
    "KQ1NorthGateway",
    "KQ3SouthGateway",
    "KT4-Gateway",
    "KQ5NorthTracker",
  ]);
  type(/^Search/, "kq");
  await choose("Device Type", "Gateway");
  expect(lists()).toEqual([["KQ2"], ["KQ1", "KQ3"]]);
  await press("Select KQ1");
  await press("Select KQ3");
  await press("Add Selected");
  expect(lists()[0]).toEqual(["KQ2", "KQ1", "KQ3"]);
  type(/^Search/, "");
  await press("Remove KQ1");
  // What was added isn't ticked any more.
  await press("Select KT4");
  await press("Add Selected");
  expect(lists()).toEqual([["KQ2", "KQ3", "KT4"], ["KQ1"]]);
  await press("Add KQ1");
  expect(lists()).toEqual([["KQ2", "KQ3", "KT4", "KQ1"], []]);
});

test("a search among the available devices begins at the first page of what it finds", async () => {
  const many = Array.from({ length: 21 }, (_, at) =>
    deviceRowOf({ id: at + 1, qr_code: `KQ${at + 10}` }, catalogue),
  );
  render(<DevicePicker rows={many} catalogue={catalogue} picked={[]} onChange={() => {}} />);
  await press("Page 3");
  expect(lists()[1]).toEqual(["KQ30"]);
  type(/^Search/, "kq");
  expect(lists()[1]![0]).toBe("KQ10");
});

test("a phone picks them by one select", async () => {
  vi.spyOn(window, "innerWidth", "get").mockReturnValue(390);
  render(<Picker />);
  await choose("Select Devices", "KT4");
  expect(textsOf(".ant-select-selection-item")).toEqual(["KQ2", "KT4"]);
  // A second press takes it out again.
  await choose("Select Devices", "KQ2");
  expect(textsOf(".ant-select-selection-item")).toEqual(["KT4"]);
  expect(screen.queryByText(/Available devices/)).toBeNull();
});
