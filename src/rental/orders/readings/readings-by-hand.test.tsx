import {
  at,
  cycle,
  DAYS,
  isOffered,
  notices,
  open,
  ORDERS,
  partner,
  partOf,
  pick,
  rental,
} from "../fake-orders";
import { act, fireEvent, screen } from "@testing-library/react";
import { expect, test } from "vitest";
import { setUserZone } from "@/data/time";
import { press, textsOf, type } from "@/kit/fake-user";

test("a machine without a device has its readings cycle by cycle, a new one for today, and old ones corrected", async () => {
  const [machine] = rental.order_data!.thing_wise_breakup!;
  const order_data = { ...rental.order_data, thing_wise_breakup: [{ ...machine!, is_iot_enabled: 0 }] };
  const reading = (id: number, day: string, runhour_reading: number, total_runhour: number) => ({
    id,
    time: at(`11-${day}T00:00`),
    runhour_reading,
    total_runhour,
  });
  const firstCycle = {
    ...cycle,
    total_runhour: 30,
    start_reading: 100,
    end_reading: 130,
    runhour_readings: [reading(2, "05", 120, 20), reading(3, "08", 130, 10)],
  };
  const present = { cycle_start: at("11-09T00:00"), runhour_readings: [reading(4, "12", 155, 25)] };
  let start = 100;
  const page = await open(
    DAYS,
    `${ORDERS}/5/details`,
    { ...rental, order_data },
    {
      ...partner,
      "/clients/1100/things/7/runhour-readings/list?order_id=5": {
        get start_runhour() {
          return start;
        },
        start_runhour_id: 1,
        billing_cycle: [firstCycle, present],
      },
    },
  );
  page.after("readings/add", { order_data: { ...order_data, summary: { total_bill: 1450 } } });
  await press("Add Data");
  screen.getByText("Previous Reading: 155 noted on 12 Nov 2026");
  // Nothing is entered yet, and nothing is sent.
  await press("Save");
  expect(notices()).toContain("Please enter a valid runhour");
  type("Runhour reading at End", "170");
  present.runhour_readings.push(reading(5, "17", 170, 15));
  await press("Save");
  screen.getByText("1450.00");
  screen.getByText("Previous Reading: 170 noted on 17 Nov 2026");
  expect(screen.getByLabelText<HTMLInputElement>("Runhour reading at End").value).toBe("");
  expect(textsOf(".runhour-cycles li")).toEqual([
    "09 Nov 2026 - Total Runhour: - Hrs",
    "02 Nov 2026 - 08 Nov 2026Total Runhour: 30 Hrs [100 - 130]",
  ]);
  await press("02 Nov - 08 Nov, 2026");
  expect(textsOf(".runhour-browser .facts > *, .runhour-table td:not(:last-child)")).toEqual([
    ...["Total Run Hour30", "Runhour at start100", "End Runhour130"],
    ...["05 Nov 2026", "120", "20"],
    ...["08 Nov 2026", "130", "10"],
  ]);
  await press("Edit");
  expect(screen.getByLabelText<HTMLInputElement>("Runhour Reading").value).toBe("130");
  type("Runhour Reading", "131");
  firstCycle.end_reading = 131;
  await press("Save");
  // The dialog has it now, and the page below.
  screen.getByText("131", { selector: ".runhour-browser .facts *" });
  expect(textsOf(".runhour-cycles li")[1]).toBe("02 Nov 2026 - 08 Nov 2026Total Runhour: 30 Hrs [100 - 131]");
  await press("Edit the start runhour");
  // The meter was new.
  type("Runhour at the start of Order", "0");
  start = 0;
  await act(async () => void fireEvent.click(screen.getAllByText("Save")[0]!));
  expect(textsOf(".runhour-line")).toEqual(["Runhour at the start of Order\u00A0-0 Hrs"]);
  const readings = "/clients/1100/things/7/runhour-readings";
  expect(page.taken()).toEqual([
    [`${readings}/add`, { time: at("11-17T00:00"), data: { rnhr: 170 }, order_id: 5 }],
    [
      `${readings}/edit`,
      { id: 3, time: at("11-08T00:00"), is_start: false, data: { rnhr: 131 }, order_id: 5 },
    ],
    [`${readings}/edit`, { id: 1, time: rental.start_date, is_start: true, data: { rnhr: 0 }, order_id: 5 }],
  ]);
});

test("of two machines without a device each has its own readings, and shows a new one at once", async () => {
  // Who works abroad enters them for the partner's days.
  setUserZone("Asia/Dubai");
  const read: object[] = [];
  const machines = [7, 9].map((id) => ({ ...partOf(id, 4), is_iot_enabled: 0 }));
  const page = await open(
    DAYS,
    `${ORDERS}/5/details`,
    { ...rental, order_data: { thing_wise_breakup: machines } },
    {
      ...partner,
      "things/7/runhour-readings/list": { start_runhour: 100 },
      "things/9/runhour-readings/list": {
        start_runhour: 2000,
        get billing_cycle() {
          return read;
        },
      },
    },
  );
  const start = () => textsOf(".runhour-panel .order-tiles");
  expect(start()).toEqual(["Runhour at the start of the order100"]);
  await press(/^Genset 9/);
  expect(start()).toEqual(["Runhour at the start of the order2000"]);
  await press("Add Data");
  await pick("Date");
  // It was read as it went out, on the 2nd, and today is the 17th.
  const offered = ["02", "03", "17", "18"].filter((day) => isOffered(`2026-11-${day}`));
  expect(offered).toEqual(["03", "17"]);
  await pick("Date", "2026-11-05");
  type("Runhour reading at End", "2010");
  read.push({ ...cycle, total_runhour: 10, start_reading: 2000, end_reading: 2010 });
  await press("Save");
  expect(page.taken()).toMatchObject([
    ["/clients/1100/things/9/runhour-readings/add", { time: at("11-05T00:00"), data: { rnhr: 2010 } }],
  ]);
  expect(textsOf(".runhour-cycles li")).toEqual([
    "02 Nov 2026 - 08 Nov 2026Total Runhour: 10 Hrs [2000 - 2010]",
  ]);
});
