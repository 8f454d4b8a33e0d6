import { act, render } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import type { AccessKey, PageProps } from "@/data/access";
import { press } from "@/kit/fake-user";
import { DashboardClubbed } from "./DashboardClubbed";
import { getPagesMap } from "./dashboards";

vi.mock("../routes/pages", () => ({
  pages: {
    RentalDashboard: async () => () => "Orders of today",
    Dashboard: async () => () => "All machines",
    DgInIotPages: async () => (page: PageProps) =>
      `${page.clubbed ? "Figures" : "Map"} of ${page.client_name}`,
  },
}));

test.each<[string, AccessKey[], string, string[], string]>([
  ["without any begins with the customers", [], "/", ["/iot-platform/customer-management"], ""],
  [
    "begins with the first",
    ["Dashboard:Dashboard", "ThingsRental:ThingsRental"],
    "/iot-platform",
    ["/iot-platform/rent-dashboard"],
    "Order DashboardOrders of today",
  ],
  [
    "finds the one that the address names",
    ["Dashboard:Dashboard", "ThingsRental:ThingsRental"],
    "/iot-platform/iot-dashboard",
    [],
    "OEM DashboardAll machines",
  ],
  [
    "finds the figures of the customers' machines, not their map",
    ["Dashboard:Dashboard"],
    "/iot-platform/application-dashboard",
    [],
    "Things DashboardFigures of Hire",
  ],
])("a partner with a phone's dashboards %s", async (_name, enabled_features, pathname, addresses, text) => {
  const history = { replace: vi.fn<(path: string) => void>() };
  const page = {
    app_name: "iot-platform",
    application_id: 17,
    client_name: "Hire",
    enabled_features,
    history,
    viewDataAccess: () => pathname.includes("application"),
    supportedViewsPage: () => 18,
  };
  const location = { pathname, search: "", hash: "" };
  const props = { ...page, location, user_preferences: {} } as unknown as PageProps;
  const { container } = await act(async () => render(<DashboardClubbed {...props} />));
  expect(history.replace.mock.calls.flat()).toEqual(addresses);
  expect(container.textContent).toBe(text);
});

test("the title of a phone's dashboard leads to the others", async () => {
  const history = { push: vi.fn<(path: string) => void>() };
  const enabled_features = ["Dashboard:Dashboard", "ThingsRental:ThingsRental"];
  const page = { app_name: "iot-platform", application_id: 17, enabled_features, history };
  const location = { pathname: "/iot-platform/rent-dashboard" };
  const props = { ...page, location, user_preferences: {} } as unknown as PageProps;
  await act(async () => render(<DashboardClubbed {...props} />));
  await press("Order Dashboard");
  await press("OEM Dashboard");
  expect(history.push.mock.calls).toEqual([["/iot-platform/iot-dashboard"]]);
});

test.each<[string, number, AccessKey[], boolean, string[]]>([
  ["the owner", 12, ["ThingsRental:ThingsRental"], false, ["OEM Dashboard", "Things Dashboard"]],
  ["who rents machines out", 17, ["ThingsRental:ThingsRental"], false, ["Order Dashboard"]],
  [
    "a partner with everything",
    17,
    ["Dashboard:Dashboard", "ThingsRental:ThingsRental"],
    true,
    ["Order Dashboard", "OEM Dashboard", "Things Dashboard"],
  ],
])("the dashboards on the phone of %s", (_name, application_id, enabled_features, seesData, titles) => {
  const supportedViewsPage = () => 18;
  const page = { application_id, enabled_features, viewDataAccess: () => seesData, supportedViewsPage };
  expect(getPagesMap(page).map(({ title }) => title)).toEqual(titles);
});
