import type { EventEmitter } from "node:events";
import { fireEvent, render, screen } from "@testing-library/react";
import { afterEach, expect, test, vi } from "vitest";
import { updateReportsConfiguration } from "@/data/endpoints/customers";
import { textsOf } from "@/kit/fake-user";
import type { ReportProps } from "./definition";
import { ReportColumns } from "./ReportColumns";
import { defaultReportColumns } from "./switches";

vi.mock("@/data/endpoints/customers", () => ({
  updateReportsConfiguration: vi.fn(async () => ({ status: "success" })),
}));
// A colleague has switched off the drained fuel since the page was opened.
vi.mock("@/data/stored-preferences", () => ({
  storedPreferences: async () => ({
    reports: { fuel_fill_drain_report: { table: { fuel_drained: false } } },
  }),
}));

afterEach(() => vi.useRealTimers());

/** Its pages can't be loaded anew, and say so. */
declare const jsdom: { virtualConsole: EventEmitter };

test.each<[string, Partial<ReportProps>, string, number, string[]]>([
  ["a customer's", {}, "All users of Millbrook get these columns.", 5, []],
  [
    "a partner's",
    { dg_in_iot_mode: true, iotViewsVendorId: 1100 },
    "All your users get these columns, in the reports of all your customers.",
    1100,
    // The page is loaded anew, and has to be that customer's again.
    ["/reports?client_id=5"],
  ],
])(
  "%s columns are saved for all its users, whole, with what a colleague has switched",
  async (_, changes, reach, owner, address) => {
    const replace = vi.fn<(path: string) => void>();
    const page = {
      client_id: 5,
      client_name: "Millbrook",
      user_preferences: {},
      location: { pathname: "/reports", search: "" },
      history: { replace },
      ...changes,
    } as unknown as ReportProps;
    render(<ReportColumns report_name="fuel_fill_drain_report" page={page} onClose={() => {}} />);
    screen.getByText(reach);
    fireEvent.click(screen.getByRole("checkbox", { name: "Fuel filled" }));
    expect(textsOf(".ant-checkbox-wrapper-checked")).toEqual([
      "Fuel before refill/drain",
      "Fuel drained",
      "Fuel after refill/drain",
    ]);
    fireEvent.click(screen.getByRole("checkbox", { name: "Location" }));
    // The page would be loaded anew a second later.
    vi.useFakeTimers({ toFake: ["setTimeout"] });
    fireEvent.click(screen.getByRole("button", { name: "Save" }));
    const sent = vi.mocked(updateReportsConfiguration);
    await vi.waitFor(() => expect(sent).toHaveBeenCalled());
    const table = {
      "Fuel before refill/drain": true,
      fuel_filled: false,
      fuel_drained: false,
      "Fuel after refill/drain": true,
      location: true,
    };
    expect(sent.mock.lastCall).toEqual([
      owner,
      { reports: { fuel_fill_drain_report: { summary: {}, table } } },
    ]);
    await vi.waitFor(() => expect(replace.mock.calls.flat()).toEqual(address));
    // The application reads its columns when it starts.
    const refused = vi.fn<(error: Error) => void>();
    jsdom.virtualConsole.removeAllListeners("jsdomError").on("jsdomError", refused);
    const reload = expect.objectContaining({ message: expect.stringContaining("navigation") });
    await vi.waitFor(() => {
      vi.runAllTimers();
      expect(refused).toHaveBeenCalledWith(reload);
    });
  },
);

test("a daily report has figures in its summary to switch, too, beside the columns of its days", async () => {
  const page = { client_id: 5, user_preferences: {}, location: { search: "" } } as ReportProps;
  render(<ReportColumns report_name="daily_report" page={page} onClose={() => {}} />);
  for (const name of ["Total energy", "Fuel filled"]) fireEvent.click(screen.getByRole("checkbox", { name }));
  fireEvent.click(screen.getByRole("button", { name: "Save" }));
  const { summary, table } = defaultReportColumns(5).daily_report;
  const daily_report = {
    summary: { ...summary, total_energy: false },
    table: { ...table, fuel_filled: false },
  };
  await vi.waitFor(() =>
    expect(vi.mocked(updateReportsConfiguration).mock.lastCall).toEqual([5, { reports: { daily_report } }]),
  );
});

test("columns that are refused are said to be, and can be chosen again or left", async () => {
  const refusal = { status: "403" as const, message: "Access denied" };
  vi.mocked(updateReportsConfiguration).mockResolvedValueOnce(refusal as never);
  const page = { client_id: 5, user_preferences: {}, location: { search: "" } } as ReportProps;
  const onClose = vi.fn();
  render(<ReportColumns report_name="fuel_fill_drain_report" page={page} onClose={onClose} />);
  fireEvent.click(screen.getByRole("checkbox", { name: "Location" }));
  fireEvent.click(screen.getByRole("button", { name: "Save" }));
  await screen.findAllByText("Access denied");
  expect(onClose).not.toHaveBeenCalled();
  fireEvent.click(screen.getByText("Cancel"));
  expect(onClose).toHaveBeenCalledOnce();
});
