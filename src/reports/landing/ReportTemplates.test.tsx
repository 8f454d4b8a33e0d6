import { fireEvent, render, screen, waitFor } from "@testing-library/react";
import { MemoryRouter } from "react-router";
import { expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { getScheduledReportsList, updateScheduledReport } from "@/data/endpoints/reports";
import type { HubProps } from "@/data/page-paths";
import { ReportTemplates } from "./ReportTemplates";

vi.mock("@/data/endpoints/customers", () => ({
  getCustomerInfo: async () => ({
    status: "success",
    application_details: [{ application_id: 16, alert_delivery_media: ["sms"] }],
  }),
}));
vi.mock("@/data/endpoints/things", () => ({
  getClientThingsList: async () => ({
    status: "success",
    things: [
      { id: 1, name: "Khed Tank", category: 71 },
      { id: 2, name: "Khed Air", category: 73, current_assigned_customer: 31 },
    ],
  }),
}));
vi.mock("@/data/endpoints/reports", () => ({
  getScheduledReportsList: vi.fn(async () => ({ status: "success", data: [schedule] })),
  updateScheduledReport: vi.fn(async () => ({ status: "success" })),
}));
const schedule = { id: 9, name: "Stores", report_type: "DG Run Report", frequency: 6, status: 2 };

const open = (changes: Partial<PageProps & HubProps>) => {
  const page = { client_id: 5, application_id: 16, user_preferences: {}, ...changes } as PageProps;
  render(<ReportTemplates {...page} />, { wrapper: MemoryRouter });
};
const offered = async () => {
  await screen.findByText("Alert Usage Report");
  return screen.getAllByRole("region").map((group) => group.getAttribute("aria-label"));
};

test.each<[string, Partial<PageProps & HubProps>, string[]]>([
  ["a customer", {}, ["Fuel Tank", "Compressor", "All Assets"]],
  [
    "a partner who looks at one customer",
    { dg_in_iot_mode: true, filter_client_id: 31 },
    ["Compressor", "All Assets"],
  ],
])(
  "%s finds the reports of the machines that there are, and no schedules without the right",
  async (_, page, groups) => {
    open(page);
    expect(await offered()).toEqual(groups);
    expect(screen.queryByText("Scheduled Reports")).toBeNull();
    expect(getScheduledReportsList).not.toHaveBeenCalled();
  },
);

test("who may schedule reports finds those that are, and starts a paused one again", async () => {
  open({ isScheduledReport: true });
  fireEvent.click(await screen.findByRole("button", { name: "Actions for DG Run Report [Stores]" }));
  fireEvent.click(await screen.findByText("Start"));
  fireEvent.click(await screen.findByText("Yes"));
  await waitFor(() => expect(getScheduledReportsList).toHaveBeenCalledTimes(2));
  expect(getScheduledReportsList).toHaveBeenCalledWith(5);
  expect(vi.mocked(updateScheduledReport).mock.calls).toEqual([
    [{ customer_id: 5, report_id: 9 }, { status: 1 }],
  ]);
});
