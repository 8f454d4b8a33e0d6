import { expect, test } from "vitest";
import { lastDays, previous, readIsoTime, type TimeRange, today } from "@/data/time";
import { sampleThing } from "../../framework/samples";
import { type Catalogue, createFilterData, disabledDate, filtersOfAddress } from "./filters";
import { availabilityTitles, getAvailabilityBand, getSignalStrengthText, rowsOf } from "./rows";
import { sheetOf } from "./sheet";

const catalogue: Catalogue = {
  things: [
    sampleThing(1, [], { vendor_id: 10, customer_id: 11 }),
    sampleThing(2, [], { vendor_id: 20, customer_id: 21 }),
    // Rented out.
    sampleThing(3, [], { vendor_id: 20, customer_id: 22, current_assigned_customer: 11, category: 71 }),
  ],
  categories: [{ id: 18, name: "DG" }],
  customers: [
    ...[1, 10, 20].map((id) => ({ id, name: `Partner ${id}`, is_vendor: 1 })),
    ...[11, 21, 22].map((id) => ({ id, name: `Customer ${id}`, vendor_id: id - (id % 10) })),
  ],
  hasVendors: true,
};

test.each([
  ["category:71", [[20], [11, 22], [3]]],
  [
    "vendor_id:20",
    [
      [10, 20],
      [21, 22],
      [2, 3],
    ],
  ],
  ["category:18,vendor_id:20,client_id:21", [[10, 20], [21], [2]]],
  ["client_id:22", [[10, 20], [11, 21, 22], [3]]],
])("%s narrows the filters behind it", (text, options) => {
  const items = createFilterData(catalogue, filtersOfAddress(`?filter=${text}`), false);
  expect(items.slice(1, 4).map(({ optionData = [] }) => optionData.map(({ value }) => value))).toEqual(
    options,
  );
});

test("what is no number in the address chooses nothing", () => {
  expect(filtersOfAddress("?filter=category:x,client_id:7,thing_id:,date_range:5-")).toEqual({
    clientId: 7,
    thingIds: [],
    range: lastDays(7),
  });
});

test("the filters hold what the address chooses, and the seconds of a range, also of a named one", () => {
  const chosen = "category:18,vendor_id:20,client_id:21,thing_id:2,date_range:Last_Week";
  const filters = createFilterData(catalogue, filtersOfAddress(`?filter=${chosen}`), false);
  const values = filters.map(({ selectValue }) => selectValue);
  expect(values).toEqual([18, 20, 21, 2, previous("week").join("-")]);
});

test("the newest day comes first, and today has no column", () => {
  const ranges = [lastDays(7), today(), previous("day")];
  expect(ranges.map((range) => availabilityTitles(range).length - 1)).toEqual([7, 0, 1]);
  expect(availabilityTitles([readIsoTime("2020-02-29T12:00"), readIsoTime("2020-03-01")])).toEqual([
    "Overall",
    "01-Mar-2020",
    "29-Feb-2020",
  ]);
});

test("days can be chosen up to thirty from the other end of the range, and none to come", () => {
  const range: TimeRange = [readIsoTime("2020-03-01"), readIsoTime("2020-03-10T23:59:59")];
  const days = ["2020-02-08", "2020-02-09", "2020-03-31", "2020-04-01"];
  expect(days.filter((day) => !disabledDate(range, readIsoTime(day)))).toEqual(["2020-02-09", "2020-03-31"]);
  const [, tonight] = today();
  expect([tonight - 60, tonight + 60].map((day) => disabledDate(today(), day))).toEqual([false, true]);
});

test("the limits of bands and signal strengths", () => {
  const [red, amber, green] = ["#FF0000", "#FFC000", "#92D050"];
  expect([0, 79.99, 80, 97.99, 98].map(getAvailabilityBand)).toEqual([red, red, amber, amber, green]);
  expect([21, 20, 13, 12.5, 12, 6, 5, null].map(getSignalStrengthText).join()).toBe(
    "21 (Excellent),20 (Good),13 (Good),12.5 (),12 (Poor),6 (Poor),5 (No Signal),-",
  );
});

test("in the sheet an asset reaches over the lines of its devices", () => {
  const asset = { client_id: 11, vendor_id: 10, category: 18 };
  // The customer's day begins in the user's evening before.
  const data = [{ time: readIsoTime("2020-02-29T22:30"), data_availability: 0 }];
  const reply = {
    things: [
      { ...asset, thing_id: 1, overall: 98.25, data },
      { ...asset, thing_id: 11_002, device_ids: [5] },
    ],
    devices: [
      { id: 5, qr_code: "Q5", assigned_thing_count: 2, diagnostic_error: { PRC: 0, TMO: 1, CRC: 4 } },
    ],
  };
  const [heads, ...lines] = sheetOf({ rows: rowsOf(reply, catalogue), titles: ["Overall", "01-Mar-2020"] });
  expect(heads!.map((cell) => cell?.value).join("|")).toBe(
    "Asset Name|Asset Category|Start Date|Partner Name|Customer Name|Device QR Code|Device Type|Firmware Version|Hardware Version|Signal Strength|No. of Assets with Device|PRC|CRC|Errors|Overall|01-Mar-2020",
  );
  expect(lines.map((line) => line.map((cell) => cell?.value).join("|"))).toEqual([
    "Thing 1|DG|-|Partner 10|Customer 11||||||||||98.25|0",
    "-|DG|-|Partner 10|Customer 11|-|-|-|-|-|-|-|-|-|-|-",
    '|||||Q5|-|-|-|-|2|-|4|{"TMO":1}||',
  ]);
  expect(lines[1]!.map((cell) => cell?.rowSpan ?? 1).join("")).toBe("2222211111111122");
  expect(lines.map((line) => line.at(-1)?.backgroundColor)).toEqual(["#FF0000", undefined, undefined]);
});
