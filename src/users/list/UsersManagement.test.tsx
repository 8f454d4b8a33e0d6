import { useState } from "react";
import { act, fireEvent, render, screen, waitFor, within } from "@testing-library/react";
import { MemoryRouter } from "react-router";
import { afterEach, expect, test, vi } from "vitest";
import { choose, press, textsOf, type } from "@/kit/fake-user";
import { askFirst } from "@/kit/feedback/ask-first";
import { ann, bo, platformWith, roleIds } from "../fixtures";
import type { UsersPageProps } from "../place";
import { UsersManagement } from "./UsersManagement";

vi.mock("@/kit/feedback/ask-first", async (original) => ({
  ...(await original<object>()),
  askFirst: vi.fn(),
}));

afterEach(() => vi.unstubAllGlobals());

const { admin, manager, tracking } = roleIds;

let platform: ReturnType<typeof platformWith>;

async function open(
  path: string,
  application_id: number,
  more: Partial<UsersPageProps> = {},
  answers: Record<string, object> = {},
) {
  // A customer's users may have a role in each of its applications.
  const of = path.includes("customer-management")
    ? "9/applications/all"
    : `55/applications/${application_id}`;
  platform = platformWith({ [`/clients/${of}/users/list`]: { user_details: [ann, bo] }, ...answers });
  vi.stubGlobal("fetch", platform.fetch);
  function Page() {
    const [pathname, go] = useState(path);
    const page = {
      client_id: 55,
      vendor_id: 1,
      application_id,
      logged_in_user_client_id: 55,
      logged_in_user_role_type: admin,
      enabled_features: ["UserManagement:Territory"],
      user_preferences: {},
      getViewAccess: () => true,
      location: { pathname, search: "" },
      history: { location: { search: "" }, push: go, replace: go, returnTo: go },
      match: { params: {} },
      ...more,
    } as unknown as UsersPageProps;
    return <UsersManagement {...page} />;
  }
  render(<Page />, { wrapper: MemoryRouter });
  await screen.findAllByText("Ann Lee", { exact: false, ignore: "[class*=notification] *" });
}

const table = () => [...document.querySelectorAll(".ant-table-row")].map((row) => textsOf("td", row));

/** What is asked before a change of Ann, and what is sent after "yes". */
async function change(action: string | RegExp) {
  await press("Actions for Ann Lee");
  fireEvent.click(await screen.findByText(action, { selector: "[role=menuitem] *" }));
  const { title, about, onOk } = vi.mocked(askFirst).mock.lastCall![0];
  await act(async () => onOk(() => {}));
  return [title, about, ...platform.taken().flat()];
}

const at = "/clients/9/users/7";

test.each([
  [
    "staff, with the customers' applications they see",
    "/iot-platform/user-management",
    17,
    [
      [
        "Ann LeeFitterann@example.com Verified+919000000001 UnverifiedLast login: 08:35, 03 Feb 2024",
        "admin",
        "MachinesFlow",
        "",
      ],
    ],
    [
      "Do you want to deactivate ?",
      "Ann Lee",
      "/clients/55/users/7/status",
      { application_details: [17], is_active: 0 },
    ],
    ["Ann Lee from Partners", "/clients/55/users/7/delete", { applications: [17] }],
  ],
  [
    "the users of one application, with their things",
    "/user-management",
    16,
    [
      [
        "Ann Lee InactiveFitterann@example.com Verified+919000000001 UnverifiedLast login: 08:35, 03 Feb 2024",
        "manager",
        "PumpBoiler",
        "",
      ],
      ["Bo +919000000003 Resend VerificationLast login: Invitation Sent", "tracking", "All", ""],
    ],
    [
      "Do you want to activate ?",
      "Ann Lee",
      "/clients/55/users/7/status",
      { application_details: [16], is_active: 1 },
    ],
    ["Ann Lee from Machines", "/clients/55/users/7/delete", { applications: [16] }],
  ],
  [
    "a customer's users by its clock, with a role in each application",
    "/iot-platform/customer-management/9/applications/all",
    17,
    [
      [
        "Ann Lee Fitterann@example.com Verified+919000000001 UnverifiedLast login: 12:35 PM, 03 Feb 2024",
        "MachinesForemanPartnersadmin",
        "",
      ],
      ["Bo +919000000003 Resend VerificationLast login: Invitation Sent", "Machinestracking", ""],
    ],
    [
      "Do you want to deactivate ?",
      "Ann Lee in all applications",
      `${at}/status`,
      { application_details: [16, 17], is_active: 0 },
    ],
    ["Ann Lee from all applications", `${at}/delete`, { applications: [16, 17] }],
  ],
] as const)("lists %s, and changes them there", async (_, path, application, rows, changed, deleted) => {
  await open(`${path}/users/view`, application);
  await waitFor(() => expect(table()).toEqual(rows));
  expect(await change(/ctivate/)).toEqual(changed);
  expect(await change("Delete")).toEqual(["Do you want to delete ?", ...deleted]);
});

test("the users of a customer with one application are listed and changed in that one", async () => {
  const details = { application_details: [{ application_id: 16, application_name: "Machines" }] };
  await open("/iot-platform/customer-management/9/applications/all/users/view", 17, {}, { details });
  // Active only where this customer has no application.
  expect(table()[0]![0]).toMatch(/^Ann Lee Inactive/);
  expect(await change(/ctivate/)).toEqual([
    "Do you want to activate ?",
    "Ann Lee",
    `${at}/status`,
    { application_details: [16], is_active: 1 },
  ]);
});

test("a second press on a title turns the order round", async () => {
  await open("/user-management/users/view", 16);
  const names = () => textsOf(".user-name").map((name) => name!.slice(0, 3));
  for (const _ of "12") fireEvent.click(screen.getAllByRole("columnheader", { name: "Name" })[0]!);
  expect(names()).toEqual(["Bo ", "Ann"]);
});

test("on a phone each user has a card", async () => {
  vi.stubGlobal("innerWidth", 390);
  await open("/user-management/users/view", 16);
  expect(textsOf(".row-card")).toEqual([
    "Ann Lee Inactive(manager)ann@example.com Verified+919000000001 Unverified",
    "Bo (tracking)+919000000003 Resend Verification",
  ]);
});

test("only an administrator changes an administrator, at the address as in the menu", async () => {
  await open("/iot-platform/user-management/users/7/edit", 17, { logged_in_user_role_type: manager });
  await screen.findByText("Access Denied");
  await press("Actions for Ann Lee");
  const items = await screen.findAllByRole("menuitem");
  expect(items.map((item) => [item.textContent, item.getAttribute("aria-disabled")])).toEqual([
    ["Deactivate", "true"],
    ["Edit", "true"],
    ["Delete", "true"],
  ]);
});

test("a user's details name all that somebody on the phone asks for", async () => {
  await open("/iot-platform/user-management/users/7/view", 17);
  await waitFor(() =>
    expect(textsOf(".user-details .facts > *")).toEqual([
      "NameAnn Lee ",
      "Emailann@example.com Verified",
      "Phone+919000000001 Resend Verification",
      "Roleadmin",
      "Last Login08:35, 03 Feb 2024",
      "DesignationFitter",
      "ApplicationsMachinesFlow",
      "TerritoriesPuneSouth",
    ]),
  );
});

test("a new user is sent as entered", async () => {
  await open("/iot-platform/user-management/users/add", 17);
  type("Full Name *", " Cy Day ");
  type("Designation", "Driver");
  type("Email", "cy@example.com");
  type("Whatsapp No", "+91 90000 00009");
  await choose(/^Role.\*/, "tracking");
  type("Employee Id", "E7");
  type("Tracking Id", "T8");
  await choose(/^Applications.\*/, "Flow");
  await choose(/^Customers/, "Mill");
  await press("Submit");
  expect(platform.taken()).toEqual([
    [
      "/clients/55/users/new",
      {
        contact_id: null,
        first_name: "Cy Day",
        last_name: "",
        email: "cy@example.com",
        mobile_no: "+919000000009",
        designation: "Driver",
        application_details: [{ application_id: 17, role_id: tracking, reports_to: 0 }],
        applications: [4],
        industries: [20],
        industry_sets: [],
        things: [],
        territory_ids: [],
        tracking_id: "T8",
        employee_id: "E7",
      },
    ],
  ]);
});

test("a customer's user is given a thing in one application, and keeps the roles in all", async () => {
  await open("/iot-platform/customer-management/9/applications/all/users/7/edit", 17);
  await screen.findByLabelText("Designation");
  type("Designation", "Driver");
  await choose("Select Things", "Boiler");
  await press("Submit");
  const [manages, administers] = ann.role_details!;
  expect(platform.taken()).toEqual([
    [
      "/clients/9/users/7/edit",
      {
        contact_id: 7,
        first_name: "Ann Lee",
        last_name: "",
        email: "ann@example.com",
        mobile_no: ["+919000000001", "+917000000002"],
        designation: "Driver",
        application_details: [{ ...manages, thing_ids: [6] }, administers],
        applications: [16, 4],
        industries: [],
        industry_sets: [],
        things: null,
        // An administrator of the partner's platform has all.
        territory_ids: "*",
        tracking_id: "",
        employee_id: "",
      },
    ],
  ]);
});

test("the roles of the plan tell what they may do, and an own one is changed", async () => {
  await open("/user-management/roles/view", 16, {
    plan_description: { pre_defined_role_type_ids: [1, 2, 5, 6] },
  });
  await screen.findByText("Master Access");
  await press("Auditor");
  expect(textsOf(".role-panel")).toEqual([
    "adminMaster Access",
    "manager",
    "AuditorCreated by Asha on 03 Feb 2024, 08:35View",
  ]);
  await press("Edit Auditor");
  await screen.findByLabelText("Role Name *");
  type("Role Name *", "Reader ");
  fireEvent.click(within(screen.getByRole("tree")).getByText("Add"));
  await press("Submit");
  expect(platform.taken()).toEqual([
    [
      "/clients/55/applications/16/users/roles/9/edit",
      {
        client_id: 55,
        application_id: 16,
        name: "Reader",
        description: "Reads along",
        access: ["V:V", "A:A"],
        acl_version: 3,
      },
    ],
  ]);
});
