import { act, fireEvent, render, screen } from "@testing-library/react";
import { MemoryRouter } from "react-router";
import { expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { getAllApplications } from "@/data/endpoints/customers";
import { getApplicationThingCategories } from "@/data/endpoints/things";
import type { Customer, CustomerInfo } from "@/data/records";
import { press, textsOf } from "@/kit/fake-user";
import { phone } from "@/phone";
import { customerRowsOf } from "../list/rows";
import { customersViewerOf } from "../viewer";
import { CustomerApplicationsView } from "./CustomerApplicationsView";

vi.mock("@/data/endpoints/customers");
vi.mock("@/data/endpoints/things");

const status = "success";
const feature = (group_name: string, feature_key: string) => ({
  group_name,
  feature_list: [{ feature_key, feature_name: group_name }],
});

/** What the platform's owner, or somebody else, reads of a customer's applications, card by card. */
async function open(
  listed: Partial<Customer>,
  info: Partial<CustomerInfo>,
  onEdit = (_: number) => {},
  viewer = {},
) {
  vi.mocked(getApplicationThingCategories).mockResolvedValue({
    status,
    applications: [{ id: 16, categories: [18, 71] }],
    things_categories: [
      { id: 18, name: "DG Set" },
      { id: 71, name: "Tank" },
    ],
  } as never);
  vi.mocked(getAllApplications).mockResolvedValue({
    status,
    applications: [
      {
        id: 16,
        name: "DG Monitoring",
        plans: [
          { plan_id: 2, plan_name: "Advance", plan_description: "For many" },
          { plan_id: 3, plan_name: "Premium", plan_description: "For all" },
          { plan_id: 17, plan_name: "Enterprise", plan_description: "Made to measure" },
        ],
        features: {
          feature_groups: [
            feature("Panel View", "AccessData:PanelView"),
            feature("Lock", "RemoteLock:RemoteLock"),
          ],
        },
      },
      {
        id: 4,
        name: "Energy",
        plans: [
          { plan_id: 1, plan_name: "One meter", plan_description: "For a start" },
          { plan_id: 2, plan_name: "Meters", plan_description: "All of them" },
        ],
      },
    ],
  } as never);
  const page = {
    client_id: 1,
    application_id: 12,
    app_name: "kelvra-x",
    enabled_features: [],
    getViewAccess: () => true,
    ...viewer,
  } as unknown as PageProps;
  const reply = {
    status,
    customers: [{ id: 7, name: "Mill", ...listed }],
    applications: [
      { id: 4, name: "Energy" },
      { id: 16, name: "DG Monitoring" },
    ],
  };
  const [row] = customerRowsOf(reply);
  const details = {
    row: row!,
    info: { status, ...info },
    availableThingCategories: [],
    isPomoAvailable: false,
  };
  const { container } = await act(async () =>
    render(
      <CustomerApplicationsView
        {...{ page, details, onEdit }}
        viewer={customersViewerOf(page)}
        row={row!}
        names={reply.applications}
      />,
      { wrapper: MemoryRouter },
    ),
  );
  return [...container.querySelectorAll("section")].map((card) =>
    [...card.querySelectorAll("h3, a, h4, strong, p, li")].map((part) =>
      part instanceof HTMLAnchorElement ? new URL(part.href).pathname : part.textContent,
    ),
  );
}

test("each application of a customer stands with its plan, features, add-ons and asset types", async () => {
  const onEdit = vi.fn<(id: number) => void>();
  const info = {
    allowed_thing_categories: [71],
    fuel_delivery: [{ id: 1 }],
    application_details: [
      {
        application_id: 16,
        application_name: "DG Monitoring",
        plan_id: 17,
        features_list: ["AccessData:PanelView" as const],
        alert_delivery_media: ["email", "sms"],
      },
      { application_id: 4, application_name: "Energy", plan_id: 2 },
    ],
  };
  const cards = await open({ applications: [16, 4] }, info, onEdit);
  expect(cards).toEqual([
    [
      ...["DG Monitoring", "/enterprise/7/dg-monitoring/"],
      ...["Solution Plan", "Enterprise", "Made to measure"],
      ...["Solution Features", "Panel View"],
      ...["Add Ons", "SMS", "Automated Fuel Delivery"],
      ...["Asset Types", "Tank"],
    ],
    [
      ...["Energy", "/enterprise/7/energy/"],
      ...["Solution Plan", "Meters", "All of them"],
      ...["Solution Features", "Dashboard", "User Management", "Thing Management"],
    ],
  ]);
  fireEvent.click(screen.getByRole("button", { name: "Edit Energy" }));
  expect(onEdit).toHaveBeenCalledWith(4);
});

test("a customer without applications has no empty page", async () => {
  await open({ applications: [] }, {});
  expect(screen.getByText("No Applications Subscribed")).toBeTruthy();
});

test("plans that can't be loaded are said to be missing, and can be asked for again", async () => {
  vi.mocked(getAllApplications).mockResolvedValueOnce({ status: "failure", message: "Too busy." });
  const application_details = [{ application_id: 16, application_name: "DG Monitoring", plan_id: 2 }];
  expect(await open({ applications: [16] }, { application_details })).toEqual([]);
  screen.getByText(/Too busy/);
  await press("Try again");
  expect(textsOf("h3, .application-plan strong")).toEqual(["DG Monitoring", "Advance"]);
});

test("for customers of partner 1140 a plan's features are listed only beside add-ons", async () => {
  const entry = { application_id: 16, application_name: "DG Monitoring", plan_id: 2 };
  const ofPartner = { applications: [16], vendor_id: 1140 };
  const plan = ["DG Monitoring", "/enterprise/7/dg-monitoring/", "Solution Plan", "Advance", "For many"];
  const features = ["Solution Features", "Dashboard", "User Management", "Thing Management"];
  const assets = ["Asset Types", "-"];
  expect(await open(ofPartner, { application_details: [entry] })).toEqual([[...plan, ...assets]]);
  const alerted = { ...entry, alert_delivery_media: ["whatsapp"] };
  expect(await open(ofPartner, { application_details: [alerted] })).toEqual([
    [...plan, ...features, "Add Ons", "Whatsapp", ...assets],
  ]);
});

test("asset types that can't be loaded aren't told as none", async () => {
  vi.mocked(getApplicationThingCategories).mockResolvedValueOnce({ status: "failure" } as never);
  const application_details = [{ application_id: 16, application_name: "DG Monitoring", plan_id: 2 }];
  const [card] = await open({ applications: [16] }, { allowed_thing_categories: [71], application_details });
  expect(card!.slice(-2)).toEqual(["Asset Types", "Could not be loaded"]);
});

test("a partner's user without the right to edit reads the plans, and a tailored one is called Enterprise", async () => {
  const application_details = [
    {
      ...{ application_id: 16, application_name: "DG Monitoring", plan_id: 31, plan_customizable: true },
      alert_delivery_media: ["sms"],
    },
    { application_id: 4, application_name: "Energy", plan_id: 2 },
  ];
  const views = { viewDataAccess: () => true, supportedViewsPage: () => 18 };
  const getViewAccess = () => false;
  const partner = { client_id: 57, application_id: 17, app_name: "iot-platform", getViewAccess, ...views };
  const info = { application_details, fuel_delivery: [{ id: 1804 }] };
  const cards = await open({ applications: [16, 4] }, info, undefined, partner);
  // Each leads to its own pages.
  expect(cards.map(([, path]) => path)).toEqual([
    "/iot-platform/dg-monitoring/map-view",
    "/enterprise/7/energy/",
  ]);
  expect(textsOf("h3, .application-plan strong")).toEqual([
    "DG Monitoring",
    "Enterprise",
    "Energy",
    "Meters",
  ]);
  expect(screen.queryByLabelText(/^Edit/)).toBeNull();
  // Only the platform's owner deals with fuel, and limits the things.
  expect(cards[0]!.slice(cards[0]!.indexOf("Add Ons"))).toEqual(["Add Ons", "SMS"]);
  expect(cards.flat()).not.toContain("Asset Types");
});

test("a partner's platform tells which plans it may sell, and the older web application has nothing but its link", async () => {
  const cards = await open(
    { is_vendor: 1, applications: [17, 1], slug: "mill-works" },
    {
      allowed_thing_categories: "*",
      application_details: [
        {
          application_id: 17,
          application_name: "IoT Platform",
          plan_id: 0,
          applications: { 4: { plan_ids: [1] }, 16: { plan_ids: [2, 3] } },
        },
      ],
    },
  );
  const fixedFeatures = ["Solution Features", "Dashboard", "User Management"];
  expect(cards).toEqual([
    [
      ...["IoT Platform", "/enterprise/7/iot-platform/"],
      ...["Energy", "End Customer Solution Plan", "One meter", "For a start", ...fixedFeatures],
      ...["DG Monitoring", "End Customer Solution Plan", "Advance", "For many", ...fixedFeatures],
      "Thing Management",
      ...["Premium", "For all"],
      ...["Asset Types", "All Assets"],
    ],
    ["Pollution Monitoring"],
  ]);
  const openWindow = vi.spyOn(window, "open").mockReturnValue(null);
  document.cookie = "PHPSESSID=session-1";
  fireEvent.click(screen.getByRole("button", { name: /^Access Webapp/ }));
  const page =
    /\?session_id=session-1&industry_id=7&rd=.*\/enterprise\/mill-works\/pollution-monitoring\/dashboard$/;
  expect(openWindow.mock.calls).toEqual([[expect.stringMatching(page), "_blank", "noreferrer"]]);
  // A phone has no such windows: its shell opens the page.
  const tellShell = vi.spyOn(window, "postMessage").mockReturnValue();
  const { platform } = phone;
  Object.assign(phone, { platform: "android" });
  fireEvent.click(screen.getByRole("button", { name: /^Access Webapp/ }));
  Object.assign(phone, { platform });
  const message = { type: "newwindow", url: expect.stringMatching(page), target: "_blank" };
  expect([openWindow.mock.calls.length, tellShell.mock.calls]).toEqual([1, [[message, "/"]]]);
});
