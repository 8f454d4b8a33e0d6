import { act, fireEvent, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { RoleType } from "@/data/access";
import { getRentalOrderTrend, getStoreItemGroups } from "@/data/endpoints/rental";
import { getVendorThingsList } from "@/data/endpoints/things";
import { setUserZone, startOf } from "@/data/time";
import type { GraphData } from "@/kit/charts/graph-data";
import { choose, textsOf, type } from "@/kit/fake-user";
import { nobody } from "../people";
import { vendorOfType } from "../rules";
import { AssetFields } from "./AssetFields";
import { testDriveDraftOf } from "./test-drive-draft";

vi.mock("@/data/endpoints/rental");
vi.mock("@/data/endpoints/things");
vi.mock("@/kit/charts/GraphHighcharts", () => ({
  GraphHighcharts: ({ graphData }: { graphData: GraphData }) => (
    <output>
      {JSON.stringify([graphData.config?.title, graphData.config?.xAxis, graphData.series_data])}
    </output>
  ),
}));

test("a test drive gets a car of its product, whose drives of today are drawn", async () => {
  setUserZone("Asia/Kolkata");
  const status = "success";
  vi.mocked(getStoreItemGroups).mockResolvedValue({ status, groups: [{ id: 21, name: "Orlan" }] });
  const things = [
    { id: 1, name: "Car 1" },
    { id: 2, name: "Car 2" },
  ];
  vi.mocked(getVendorThingsList).mockResolvedValue({ status, things } as never);
  const trend = [2, 0, 1].map((count, hour) => ({ time: startOf("day") + (9 + hour) * 3600, count }));
  vi.mocked(getRentalOrderTrend).mockResolvedValue({ status, trend });
  const people = { ...nobody, allUsersList: { 70: "Asha", 71: "Sunil" }, assignableList: { 70: "Asha" } };
  const order = {
    order_id: 4,
    assets: [{ thing_id: 1, thing_name: "Car 1", group_id: 21, group_name: "Orlan" }],
  };
  const onChange = vi.fn<(change: object) => void>();
  const setting = { vendor: vendorOfType("test_drive", { vendor_id: 5, role_type: 1 }), people, order };
  const fieldsOf = (change = {}) => (
    <AssetFields setting={setting} draft={{ ...testDriveDraftOf(order), ...change }} onChange={onChange} />
  );
  const { rerender } = await act(async () => render(fieldsOf()));
  expect(vi.mocked(getVendorThingsList).mock.lastCall).toEqual([
    { vendor_id: 5, application_id: 16 },
    { thing_group: 21 },
  ]);
  const [nine, twentyOne] = [9, 21].map((hour) => startOf("day") + hour * 3600);
  expect(vi.mocked(getRentalOrderTrend).mock.lastCall).toEqual([
    5,
    { start_time: nine, end_time: twentyOne, thing_id: 1 },
  ]);
  expect((await screen.findByRole("status")).textContent).toMatch(
    /"3 Orders Booked".*"categories":\["09:00 AM","10:00 AM","11:00 AM"\].*"data":\[2,0,1\]/,
  );
  await choose("Assign Sales Representative", "Asha");
  expect(onChange).toHaveBeenLastCalledWith({ assigned_to: 70 });
  type("Assign Asset", "car 2");
  expect(textsOf(".ant-select-item-option").filter((name) => name !== "Asha")).toEqual(["Car 2"]);
  await choose("Assign Asset", "Car 2");
  expect(onChange.mock.lastCall![0]).toMatchObject({ things: { 21: [{ id: 1 }, { id: 2 }] } });
  // The first of them stays at home after all.
  await act(async () => rerender(fieldsOf({ things: { 21: things } })));
  const [remove] = document.querySelectorAll(".ant-select-selection-item-remove");
  await act(async () => void fireEvent.click(remove!));
  expect(onChange.mock.lastCall![0]).toMatchObject({ things: { 21: [{ id: 2 }] } });
  // Whoever has the drive is named, also once he can't sign in any more.
  await act(async () => rerender(fieldsOf({ assigned_to: 71 })));
  expect(textsOf(".ant-select-content")[0]).toBe("Sunil");
  // Of many the first three are named.
  const many = [1, 2, 3, 4, 5].map((id) => ({ id, name: `Car ${id}` }));
  await act(async () => rerender(fieldsOf({ things: { 21: many } })));
  screen.getByText("+ 2 things selected");
  // Another car has other drives.
  vi.mocked(getRentalOrderTrend).mockResolvedValue({ status, trend: [{ time: nine!, count: 1 }] });
  await act(async () => rerender(fieldsOf({ things: { 21: [{ id: 2, name: "Car 2" }] } })));
  expect(vi.mocked(getRentalOrderTrend).mock.lastCall![1]).toMatchObject({ thing_id: 2 });
  expect(screen.getByRole("status").textContent).toMatch(/"1 Order Booked"/);
  // Another product has other cars.
  await act(async () => rerender(fieldsOf({ group_id: 22 })));
  expect(vi.mocked(getVendorThingsList).mock.lastCall![1]).toEqual({ thing_group: 22 });
  expect(textsOf("label")).toEqual(["Assign Sales Representative", "Select Product *", "Assign Asset"]);
  // Who only enters drives leaves the rest to others.
  const vendor = vendorOfType("test_drive", { vendor_id: 5, role_type: RoleType.salesRepresentative });
  const draft = testDriveDraftOf(order);
  await act(async () =>
    rerender(<AssetFields setting={{ ...setting, vendor }} draft={draft} onChange={onChange} />),
  );
  expect(textsOf("label")).toEqual(["Select Product *"]);
});

test("a new test drive's form says which lists it lacks, and why", async () => {
  const refusal = { status: "failure", message: "Not now." } as never;
  vi.mocked(getStoreItemGroups).mockResolvedValue(refusal);
  vi.mocked(getVendorThingsList).mockResolvedValue(refusal);
  vi.mocked(getRentalOrderTrend).mockResolvedValue(refusal);
  const vendor = vendorOfType("test_drive", { vendor_id: 5, role_type: RoleType.administrator });
  const draft = { ...testDriveDraftOf(), group_id: 21, things: { 21: [{ id: 1, name: "Car 1" }] } };
  await act(async () =>
    render(<AssetFields setting={{ vendor, people: nobody }} draft={draft} onChange={vi.fn()} />),
  );
  expect(textsOf("[role=alert]")).toEqual([
    "The products could not be loaded. Not now.Try again",
    "The things could not be loaded. Not now.Try again",
    "Today's test drives could not be loaded. Not now.Try again",
  ]);
});
