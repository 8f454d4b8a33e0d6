import { cleanup, render, screen } from "@testing-library/react";
import { MemoryRouter } from "react-router";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { fakeAnswers } from "@/data/requests/fake-answers";
import { setUserZone, userZone } from "@/data/time";
import { choose, offered, press, textsOf } from "@/kit/fake-user";
import { NewReportTemplates } from "./NewReportTemplates";

vi.mock("../LoadedPage", () => ({
  LoadedPage: ({ name, page }: { name: string; page: PageProps }) => (
    <output>
      {`${name} of ${page.client_name} (${page.client_id}/${page.application_id})`}
      {` by the days of ${page.user_preferences.timezone}`}
      {page.getViewAccess(["Things:Edit"]) && ", with its rights"}
    </output>
  ),
}));

const answers = {
  "/clients/1100/customers/list": {
    customers: [
      { id: 1, name: "Owner" },
      { id: 31, name: "Dairy" },
      { id: 32, name: "Mill" },
    ],
  },
  "/clients/32/applications/dg-monitoring/access": {
    application_id: 16,
    client_name: "Mill",
    access_list: ["Things:Edit"],
    user_preferences: { timezone: "Asia/Dubai" },
    plan_details: { reports: { custom_report: true } },
  },
  "/clients/32/applications/16/things/list": { things: [{ id: 7, name: "DG", category: 18 }] },
  "/clients/31/applications/dg-monitoring/access": {
    application_id: 16,
    client_name: "Dairy",
    user_preferences: { timezone: "Europe/Rome" },
    plan_details: { reports: { fault_report: true } },
  },
  "/clients/31/applications/16/things/list": { things: [{ id: 9, name: "DG", category: 18 }] },
};

beforeEach(() => {
  vi.stubGlobal("innerWidth", 1440);
  setUserZone("Asia/Kolkata");
});
afterEach(() => {
  vi.unstubAllGlobals();
  setUserZone();
});

function open(path: string, changes: Record<string, object> = {}, search = "?client_id=32", user_id = 7) {
  vi.stubGlobal("fetch", fakeAnswers({ ...answers, ...changes }).fetch);
  const location = { pathname: `/iot-platform/reports${path}`, search };
  const partner = {
    user_id,
    client_id: 1100,
    application_id: 17,
    app_name: "iot-platform",
    customer_type: [2],
    enabled_features: [],
    user_preferences: { timezone: "Asia/Kolkata" },
  };
  const history = { location, push: vi.fn<(path: string) => void>(), name: vi.fn() };
  const pageAt = (shown: typeof location) => (
    <NewReportTemplates {...({ ...partner, location: shown, history } as unknown as PageProps)} />
  );
  const { rerender } = render(pageAt(location), { wrapper: MemoryRouter });
  history.push.mockImplementation((address) => {
    const [pathname = "", query = ""] = address.split("?");
    history.location = { pathname, search: `?${query}` };
    rerender(pageAt(history.location));
  });
  return history;
}

test("a partner finds the reports that a customer's plan has, on its clock, and goes on to another customer", async () => {
  const { push } = open("");
  const tile = await screen.findByText("Custom Report");
  expect(textsOf("a")).toEqual(["Fuel Fill & Drain Report", "Custom Report"]);
  expect(tile.closest("a")!.getAttribute("href")).toBe(
    "/iot-platform/reports/custom-reports?client_id=32&end_iot_views=1",
  );
  expect(userZone()).toBe("Asia/Dubai");
  const named = () => textsOf(".reports-section-customer .ant-select-content");
  expect(named()).toEqual(["Mill"]);

  await choose("Customer", "Dairy");
  expect(offered()).toEqual(["Dairy", "Mill"]);
  expect(push).toHaveBeenCalledExactlyOnceWith("/iot-platform/reports?client_id=31");
  await screen.findByText("Fault Report");
  expect([named(), textsOf("a")]).toEqual([["Dairy"], ["Fault Report", "Fuel Fill & Drain Report"]]);
  expect(userZone()).toBe("Europe/Rome");
});

test("who comes by the menu begins with the first customer, then with the one shown last, whom the address names", async () => {
  const comeByMenu = async (id: number, user_id?: number) => {
    const { name } = open("", {}, "", user_id);
    await vi.waitFor(() => expect(name).toHaveBeenCalledWith(`/iot-platform/reports?client_id=${id}`));
    cleanup();
  };
  await comeByMenu(31, 8);
  open("");
  await screen.findByText("Custom Report");
  cleanup();
  await comeByMenu(32);
  // Somebody else has seen none of it.
  await comeByMenu(31, 8);
});

test.each([
  ["/dg-test-reports", {}, "FuelFillDrainReport of Mill (32/16) by the days of Asia/Dubai, with its rights"],
  ["/elsewhere", {}, "Page not supported !"],
  ["", { "/clients/1100/customers/list": { status: "403", message: "No list" } }, "No list"],
  [
    "/fuel-fill-drain",
    { "/clients/32/applications/dg-monitoring/access": { status: "403", message: "No right" } },
    "No right",
  ],
])("below the reports of a customer, %s with %j shows: %s", async (path, changes, shown) => {
  open(path, changes);
  expect(await screen.findByText(shown)).toBeTruthy();
});

test("a partner sees the reports of an air-quality customer in that customer's own application", async () => {
  const changes = {
    "/clients/1100/customers/list": {
      customers: [
        { id: 32, name: "Mill", applications: [16] },
        { id: 33, name: "Park", applications: [6] },
      ],
    },
    "/clients/33/applications/environment-monitoring/access": {
      application_id: 6,
      client_name: "Park",
      access_list: ["Things:Edit"],
      user_preferences: { timezone: "Asia/Dubai" },
    },
  };
  open("/violation-summary-report", changes, "?client_id=33");
  expect(
    await screen.findByText("SMSSummaryReport of Park (33/6) by the days of Asia/Dubai, with its rights"),
  ).toBeTruthy();
});

test("who could not be told of the customers, or of the rights at one, finds the reports by another try", async () => {
  const refused = (message: string) => ({ status: "failure", message });
  open("", { "/clients/1100/customers/list": refused("Not now.") });
  await screen.findByText("Not now.");
  vi.stubGlobal(
    "fetch",
    fakeAnswers({ ...answers, "/clients/32/applications/dg-monitoring/access": refused("Not yet.") }).fetch,
  );
  await press("Try again");
  await screen.findByText("Not yet.");
  vi.stubGlobal("fetch", fakeAnswers(answers).fetch);
  await press("Try again");
  expect(await screen.findByText("Custom Report")).toBeTruthy();
});
