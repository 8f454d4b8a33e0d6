import { act, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { RoleType } from "@/data/access";
import { addRunhourReading, editRunhourReading, getOrderRunhourReadings } from "@/data/endpoints/rental";
import type { RentalOrder } from "@/data/records";
import { tellLostAnswer } from "@/data/requests/lost-answers";
import { enterDate, isDialogOpen, press, textsOf, type } from "@/kit/fake-user";
import type { OrderThing } from "../details/things";
import type { Vendor } from "../rules";
import { CycleRunhourList } from "./CycleRunhourList";
import { ManualRunhourPanel } from "./ManualRunhourPanel";
import type { Meter } from "./readings";
import { RunhourReadingsTable } from "./RunhourReadingsTable";

vi.mock("@/data/endpoints/rental");

const status = "success";

beforeEach(() => void vi.clearAllMocks());
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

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
  // Without a reading at the start there is none to follow.
  expect(screen.queryByText("Add Data")).toBeNull();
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
    start_default_runhour: 1500,
    start_runhour: 1520,
    billing_cycle: [{ cycle_start: start_date, runhour_readings: readings }],
  });
  await press("Save");
  const meter = { client_id: 5, thing_id: 7 };
  expect(vi.mocked(addRunhourReading).mock.calls).toEqual([
    [meter, { time: start_date, is_start: true, data: { rnhr: 1520 }, order_id: 1 }],
  ]);
  await press("Edit the start runhour");
  expect(screen.getByLabelText("Runhour at the start of Order")).toHaveProperty("value", "1520");
  await press("Cancel");
  await press("Edit");
  type("Runhour Reading", "1540.5");
  await press("Save");
  expect(vi.mocked(editRunhourReading).mock.calls).toEqual([
    [meter, { id: 3, time: start_date + 2 * 86_400, is_start: false, data: { rnhr: 1540.5 }, order_id: 1 }],
  ]);
  // A further one is of today, and closes its dialog.
  vi.setSystemTime("2026-03-10T12:00Z");
  await press("Add Data");
  type("Runhour reading at end", "1600");
  await press("Save");
  expect(vi.mocked(addRunhourReading).mock.lastCall).toEqual([
    meter,
    { time: Date.parse("2026-03-10") / 1000, data: { rnhr: 1600 }, order_id: 1 },
  ]);
  expect(isDialogOpen()).toBe(false);
});

test("the run hours that are proposed for the start of an order are stored as they are", async () => {
  vi.mocked(getOrderRunhourReadings).mockResolvedValue({ status, start_default_runhour: 1500 });
  vi.mocked(addRunhourReading).mockResolvedValue({ status });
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
  // Without a reading at the start there is none to follow.
  expect(screen.queryByLabelText("Runhour reading at End")).toBeNull();
  await press("Save");
  expect(vi.mocked(addRunhourReading).mock.calls).toEqual([
    [
      { client_id: 5, thing_id: 7 },
      { time: start_date, is_start: true, data: { rnhr: 1500 }, order_id: 1 },
    ],
  ]);
  // Where the answer to one is lost, the panel looks whether it was stored.
  vi.mocked(getOrderRunhourReadings).mockResolvedValue({ status, start_runhour: 1500 });
  await act(async () => tellLostAnswer());
  expect(textsOf(".runhour-line")).toEqual(["Runhour at the start of Order\u00A0-1500 Hrs"]);
});

test("the last reading of an order that is over holds until its end, also when its day is picked", async () => {
  vi.setSystemTime("2026-03-20T12:00Z");
  vi.stubGlobal("innerWidth", 390);
  // The machine was new.
  vi.mocked(getOrderRunhourReadings).mockResolvedValue({ status, start_runhour: 0 });
  vi.mocked(addRunhourReading).mockResolvedValue({ status });
  const [start_date, end_date] = ["03-01T00:00Z", "03-10T15:00Z"].map(
    (at) => Date.parse(`2026-${at}`) / 1000,
  );
  const order: RentalOrder = { order_id: 1, rent_status: "completed", start_date, end_date };
  await act(async () =>
    render(
      <ManualRunhourPanel
        vendor={{ vendor_id: 5, role_type: RoleType.administrator } as Vendor}
        order={order}
        thing={{ id: 7, summary: [] } as unknown as OrderThing}
        onSaved={() => {}}
      />,
    ),
  );
  await press("Add Data");
  for (const day of ["09 Mar 2026", "10 Mar 2026"]) {
    await act(async () => enterDate(screen.getByLabelText("Date"), day));
  }
  // No reading becomes 0 on its way.
  type("Runhour reading at end", "0.5");
  await press("Save");
  expect(addRunhourReading).not.toHaveBeenCalled();
  type("Runhour reading at end", "1600.7");
  screen.getByText("Saved as 1600");
  await press("Save");
  expect(vi.mocked(addRunhourReading).mock.lastCall![1]).toMatchObject({
    time: end_date,
    data: { rnhr: 1600 },
  });
});

test("of a long order the latest billing cycles are listed, and the others on request", async () => {
  const cycles = [9, 8, 7, 6, 5, 4, 3, 2, 1].map((day) => ({
    cycle_start: Date.parse(`2026-03-0${day}`) / 1000,
  }));
  render(<CycleRunhourList cycles={cycles} />);
  const days = () => textsOf("li").map((line) => line.slice(0, 2));
  expect(days()).toEqual(["09", "08", "07", "06", "05", "04"]);
  await press("More");
  expect(days()).toHaveLength(9);
  await press("Show less");
  expect(days()).toHaveLength(6);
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
