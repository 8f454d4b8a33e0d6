import { fireEvent, render, screen } from "@testing-library/react";
import { afterEach, expect, test, vi } from "vitest";
import { updateReportsConfiguration } from "@/data/endpoints/customers";
import { textsOf } from "@/kit/fake-user";
import type { ReportProps } from "./definition";
import { ReportColumns } from "./ReportColumns";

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

test.each<[string, Partial<ReportProps>, number, string[]]>([
  ["a customer's", {}, 5, []],
  // The page is loaded anew, and has to be that customer's again.
  ["a partner's", { dg_in_iot_mode: true, iotViewsVendorId: 1100 }, 1100, ["/reports?client_id=5"]],
])(
  "%s columns are saved for all its users, whole, with what a colleague has switched",
  async (_, changes, owner, address) => {
    const replace = vi.fn<(path: string) => void>();
    const page = {
      client_id: 5,
      user_preferences: {},
      location: { pathname: "/reports", search: "" },
      history: { replace },
      ...changes,
    } as unknown as ReportProps;
    render(<ReportColumns report_name="fuel_fill_drain_report" page={page} onClose={() => {}} />);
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
  },
);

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
