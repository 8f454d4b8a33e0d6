import { fireEvent, render, screen } from "@testing-library/react";
import { MemoryRouter } from "react-router";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { fakeAnswers } from "@/data/requests/fake-answers";
import { setUserZone, userZone } from "@/data/time";
import { press } from "@/kit/fake-user";
import { NewReportTemplates } from "./NewReportTemplates";

vi.mock("../LoadedPage", () => ({
  LoadedPage: ({ name, page }: { name: string; page: PageProps }) => (
    <output>
      {`${name} of ${page.client_name} (${page.client_id}/${page.application_id})`}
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
};

beforeEach(() => {
  vi.stubGlobal("innerWidth", 1440);
  setUserZone("Asia/Kolkata");
});
afterEach(() => {
  vi.unstubAllGlobals();
  setUserZone();
});

function open(path: string, changes: Record<string, object> = {}, search = "?client_id=32") {
  vi.stubGlobal("fetch", fakeAnswers({ ...answers, ...changes }).fetch);
  const location = { pathname: `/iot-platform/reports${path}`, search };
  const history = { location, push: vi.fn<(path: string) => void>(), name: vi.fn() };
  const partner = {
    client_id: 1100,
    application_id: 17,
    app_name: "iot-platform",
    customer_type: [2],
    enabled_features: [],
    user_preferences: { timezone: "Asia/Kolkata" },
    location,
    history,
  };
  render(<NewReportTemplates {...(partner as unknown as PageProps)} />, { wrapper: MemoryRouter });
  return history;
}

test("a partner finds the reports that a customer's plan has, on its clock, and goes on to another customer", async () => {
  const { push } = open("");
  const tile = await screen.findByRole("link", { name: "Custom Report" });
  const tiles = screen.getAllByRole("link").map(({ textContent }) => textContent);
  expect(tiles).toEqual(["Fuel Fill & Drain Report", "Custom Report"]);
  expect(tile.getAttribute("href")).toBe("/iot-platform/reports/custom-reports?client_id=32&end_iot_views=1");
  expect(userZone()).toBe("Asia/Dubai");

  fireEvent.mouseDown(screen.getByRole("combobox", { name: "Customer" }));
  const options = document.querySelectorAll(".ant-select-item-option");
  expect([...options].map(({ textContent }) => textContent)).toEqual(["Dairy", "Mill"]);
  fireEvent.click(options[0]!);
  expect(push).toHaveBeenCalledExactlyOnceWith("/iot-platform/reports?client_id=31");
});

test("who comes by the menu begins with a customer, whom the address names from then on", async () => {
  const customers = { "/clients/1100/customers/list": { customers: [{ id: 32, name: "Mill" }] } };
  const { name } = open("", customers, "");
  await vi.waitFor(() => expect(name).toHaveBeenCalledWith("/iot-platform/reports?client_id=32"));
});

test.each([
  ["/dg-test-reports", {}, "FuelFillDrainReport of Mill (32/16), with its rights"],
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
  expect(await screen.findByRole("link", { name: "Custom Report" })).toBeTruthy();
});
