import { act, fireEvent, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { getThingsParameterData } from "@/data/endpoints/data";
import { getClientThingsList } from "@/data/endpoints/things";
import { readIsoTime } from "@/data/time";
import type { ReportProps } from "../../framework/definition";
import { sampleRow, sampleThing } from "../../framework/samples";
import { FleetDailyReports } from "./FleetDailyReports";

vi.mock("@/data/endpoints/data");
vi.mock("@/data/endpoints/things");

test("a tab asks for its vehicle alone, and the run switch leaves the days on which it ran", async () => {
  vi.useFakeTimers({ toFake: ["Date"], now: readIsoTime("2026-03-03T12:00") * 1000 });
  vi.stubGlobal("innerWidth", 1440);
  const things = ["Van", "Car"].map((name, place) => sampleThing(place + 1, [], { name, category: 67 }));
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things });
  vi.mocked(getThingsParameterData).mockImplementation(async (_, { things: [id] }) => ({
    status: "success",
    data: [
      sampleRow(id!, "2026-03-01", { calculated_runhour: 3600, distance_travelled: 10 * id! }),
      sampleRow(id!, "2026-03-02", { calculated_runhour: 0, distance_travelled: 5 }),
    ],
  }));
  const location = { pathname: "/reports/vehicle/daily-reports", search: "" };
  const replace = vi.fn<(address: string) => void>();
  const page = { client_id: 5, application_id: 16, location, history: { location, replace } };
  const { container } = render(<FleetDailyReports {...(page as unknown as ReportProps)} />);
  const days = async () => {
    for (let turn = 0; turn < 5; turn++) await act(async () => {});
    const rows = container.querySelectorAll("tr.ant-table-row");
    return Array.from(rows, (row) =>
      Array.from(row.children, (cell) => cell.textContent)
        .slice(0, 2)
        .join(": "),
    );
  };

  expect(await days()).toEqual(["02 Mar 2026: 5.00", "01 Mar 2026: 10.00"]);
  fireEvent.click(screen.getByRole("tab", { name: "Car" }));
  expect(await days()).toEqual(["02 Mar 2026: 5.00", "01 Mar 2026: 20.00"]);
  expect(vi.mocked(getThingsParameterData).mock.lastCall).toMatchObject([
    { client_id: 5, application_id: 16 },
    { things: [2], upto_time: readIsoTime("2026-03-03T23:59:59") },
  ]);
  expect(replace.mock.lastCall?.[0]).toMatch(/things=all&period=Last_30_Days&tab=2$/);

  fireEvent.click(screen.getByRole("switch"));
  expect(await days()).toEqual(["01 Mar 2026: 10.00"]);
  expect(screen.queryByRole("button", { name: "Schedule" })).toBeNull();
});
