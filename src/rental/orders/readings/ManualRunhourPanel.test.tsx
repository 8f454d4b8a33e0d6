import { act, fireEvent, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { RoleType } from "@/data/access";
import { addRunhourReading, editRunhourReading, getOrderRunhourReadings } from "@/data/endpoints/rental";
import type { RentalOrder } from "@/data/records";
import { press, type } from "@/kit/fake-user";
import type { OrderThing } from "../details/things";
import type { Vendor } from "../rules";
import { ManualRunhourPanel } from "./ManualRunhourPanel";
import type { Meter } from "./readings";
import { RunhourReadingsTable } from "./RunhourReadingsTable";

vi.mock("@/data/endpoints/rental");

const status = "success";

test("a phone that is turned keeps a typed reading, saves it, and then has the latest one to correct", async () => {
  vi.stubGlobal("innerWidth", 390);
  vi.mocked(getOrderRunhourReadings).mockResolvedValue({ status });
  vi.mocked(addRunhourReading).mockResolvedValue({ status });
  vi.mocked(editRunhourReading).mockResolvedValue({ status });
  const start_date = Date.parse("2026-03-01") / 1000;
  const panel = () => (
    <ManualRunhourPanel
      vendor={{ vendor_id: 5, role_type: RoleType.administrator } as Vendor}
      order={{ order_id: 1, start_date } as RentalOrder}
      thing={{ id: 7, summary: [] } as unknown as OrderThing}
      onSaved={() => {}}
    />
  );
  const { rerender } = render(panel());
  await act(async () => {});
  const reading = () => screen.getByLabelText<HTMLInputElement>("Enter starting Runhour");
  fireEvent.change(reading(), { target: { value: "1520" } });
  vi.stubGlobal("innerWidth", 844);
  rerender(panel());
  expect(reading().value).toBe("1520");
  const readings = [1530, 1550].map((runhour_reading, day) => ({
    id: 2 + day,
    time: start_date + (day + 1) * 86_400,
    runhour_reading,
  }));
  vi.mocked(getOrderRunhourReadings).mockResolvedValue({
    status,
    start_runhour: 1520,
    billing_cycle: [{ cycle_start: start_date, runhour_readings: readings }],
  });
  await press("Save");
  const meter = { client_id: 5, thing_id: 7 };
  expect(vi.mocked(addRunhourReading).mock.calls).toEqual([
    [meter, { time: start_date, is_start: true, data: { rnhr: 1520 }, order_id: 1 }],
  ]);
  await press("Edit");
  type("Runhour Reading", "1540.5");
  await press("Save");
  expect(vi.mocked(editRunhourReading).mock.calls).toEqual([
    [meter, { id: 3, time: start_date + 2 * 86_400, is_start: false, data: { rnhr: 1540.5 }, order_id: 1 }],
  ]);
});

test("the run hours that are proposed for the start of an order are stored as they are", async () => {
  vi.mocked(getOrderRunhourReadings).mockResolvedValue({ status, start_default_runhour: 1500 });
  vi.mocked(addRunhourReading).mockClear().mockResolvedValue({ status });
  const start_date = Date.parse("2026-03-01") / 1000;
  await act(async () =>
    render(
      <ManualRunhourPanel
        vendor={{ vendor_id: 5, role_type: RoleType.administrator } as Vendor}
        order={{ order_id: 1, start_date } as RentalOrder}
        thing={{ id: 7, summary: [] } as unknown as OrderThing}
        onSaved={() => {}}
      />,
    ),
  );
  await press("Add Data");
  await press("Save");
  expect(vi.mocked(addRunhourReading).mock.calls).toEqual([
    [
      { client_id: 5, thing_id: 7 },
      { time: start_date, is_start: true, data: { rnhr: 1500 }, order_id: 1 },
    ],
  ]);
});

test("a reading that takes the place of one that was being corrected can be corrected, too", () => {
  const table = (id: number) => (
    <RunhourReadingsTable meter={{} as Meter} readings={[{ id, time: id }]} onSaved={() => {}} />
  );
  const { rerender } = render(table(1));
  fireEvent.click(screen.getByRole("button", { name: "Edit" }));
  rerender(table(2));
  expect(screen.getByRole<HTMLButtonElement>("button", { name: "Edit" }).disabled).toBe(false);
});
