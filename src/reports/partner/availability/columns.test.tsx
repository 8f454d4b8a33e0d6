import type { ReactNode } from "react";
import { render } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { getDataAvailabilityList } from "@/data/endpoints/data";
import { readIsoTime } from "@/data/time";
import { sampleThing } from "../../framework/samples";
import { getTableColumns } from "./columns";
import { type Catalogue, filtersOfAddress } from "./filters";
import { loadPage } from "./requests";

vi.mock("@/data/endpoints/data");

const catalogue: Catalogue = {
  things: [sampleThing(1, []), sampleThing(2, [])],
  categories: [
    { id: 18, name: "DG" },
    { id: 71, name: "Tank" },
  ],
  customers: [
    { id: 10, name: "Partner 10" },
    { id: 11, name: "Customer 11" },
    { id: 12, name: "Customer 12" },
  ],
  hasVendors: true,
};

test("a page of assets is asked for with all filters, and holds each figure under its name", async () => {
  const things = [
    {
      ...{ thing_id: 1, client_id: 11, vendor_id: 10, category: 18, overall: 98.25 },
      first_data_time: readIsoTime("2020-01-05"),
      device_ids: [5],
      data: [
        { time: readIsoTime("2020-03-01"), data_availability: 97 },
        { time: readIsoTime("2020-02-29"), data_availability: 0 },
      ],
    },
    {
      ...{ thing_id: 2, client_id: 12, vendor_id: 10, category: 71, overall: 70 },
      device_ids: [6, 5],
      data: [{ time: readIsoTime("2020-02-29"), data_availability: 70 }],
    },
  ];
  const device = {
    id: 5,
    qr_code: "Q5",
    device_type_name: "Gateway",
    firmware_version: "1.2",
    circuit_version: "C3",
    signal_strength: 21,
    assigned_thing_count: 2,
    diagnostic_error: { PRC: 3, CRC: 4 },
  };
  vi.mocked(getDataAvailabilityList).mockResolvedValue({
    status: "success",
    things,
    devices: [device, { id: 6, qr_code: "Q6", signal_strength: 7 }],
    total: 60,
  } as never);
  const chosen = "category:18,vendor_id:10,client_id:11,thing_id:1,date_range:1582934400-1583107199";
  const filters = filtersOfAddress(`?filter=${chosen}`);
  const { rows, total } = await loadPage({ client_id: 1, filters, catalogue }, 3, 25);
  expect(getDataAvailabilityList).toHaveBeenCalledWith(
    1,
    { thing_ids: [1], from_time: 1_582_934_400, upto_time: 1_583_107_199 },
    { page_no: 3, results_per_page: 25, category_id: 18, vendor_id: 10, client_id: 11 },
  );
  const columns = getTableColumns(filters.range);
  const tellingOf = (row: (typeof rows)[number]) => {
    const cellOf = ({ dataIndex, render: draw }: (typeof columns)[number]) => {
      const value = row[dataIndex as never];
      return (draw ? draw(value, row, 0) : value) as ReactNode;
    };
    const { container } = render(
      columns.map((column) => (
        <div key={String(column.title)}>
          {String(column.title)}: {cellOf(column)} {String(column.onCell?.(row).style?.background ?? "")}
        </div>
      )),
    );
    return Array.from(container.children, ({ textContent }) => textContent!.trim());
  };
  expect([total, ...tellingOf(rows[0]!)]).toEqual([
    60,
    "Asset Name: Thing 1",
    "Asset Category: DG",
    "Start Date: 05-01-2020",
    "Partner Name: Partner 10",
    "Customer Name: Customer 11",
    "Device QR Code: Q5",
    "Device Type: Gateway",
    "Firmware Version: 1.2",
    "Hardware Version: C3",
    "Signal Strength: 21 (Excellent)",
    "No. of Assets with Device: 2",
    "PRC: 3",
    "CRC: 4",
    "Errors: {}",
    "Overall: 98.25 #92D050",
    "01-Mar-2020: 97 #FFC000",
    "29-Feb-2020: 0 #FF0000",
  ]);
  // It has two devices, one below the other.
  expect(tellingOf(rows[1]!)).toEqual([
    "Asset Name: Thing 2",
    "Asset Category: Tank",
    "Start Date: -",
    "Partner Name: Partner 10",
    "Customer Name: Customer 12",
    "Device QR Code: Q6Q5",
    "Device Type: -Gateway",
    "Firmware Version: -1.2",
    "Hardware Version: -C3",
    "Signal Strength: 7 (Poor)21 (Excellent)",
    "No. of Assets with Device: -2",
    "PRC: -3",
    "CRC: -4",
    "Errors: -{}",
    "Overall: 70 #FF0000",
    "01-Mar-2020: -",
    "29-Feb-2020: 70 #FF0000",
  ]);
});
