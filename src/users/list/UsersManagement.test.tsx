import { act, cleanup, fireEvent, render, screen, waitFor, within } from "@testing-library/react";
import { MemoryRouter } from "react-router";
import { afterEach, expect, test, vi } from "vitest";
import { LIST_RENEWAL } from "@/data/time";
import { choose, entriesIn, offered, press, textsOf, type } from "@/kit/fake-user";
import { askFirst } from "@/kit/feedback/ask-first";
import { PageAt } from "@/kit/PageAt";
import { ann, auditor, bo, entry, platformWith, roleIds, roles, territories } from "../fixtures";
import type { UsersPageProps } from "../place";
import { UsersManagement } from "./UsersManagement";

vi.mock("@/kit/feedback/ask-first", async (original) => ({
  ...(await original<object>()),
  askFirst: vi.fn(),
}));

// What jsdom leaves out.
Element.prototype.scrollIntoView = vi.fn();

afterEach(() => {
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

const { admin, manager, tracking } = roleIds;

let platform: ReturnType<typeof platformWith>;

async function open(
  path: string,
  application_id: number,
  more: Partial<UsersPageProps> = {},
  answers: Record<string, object> = {},
  first = "Ann Lee",
) {
  // A customer's users may have a role in each of its applications.
  const of = path.includes("customer-management")
    ? "9/applications/all"
    : `55/applications/${application_id}`;
  platform = platformWith({
    [`/clients/${of}/users/list`]: { user_details: [ann, bo] },
    // Whoever asks in another client's name, or for another application, gets nothing.
    "/clients/9/applications/17/users/roles/list": { roles_list: [] },
    ...(path.includes("customer-management") && {
      "/clients/55/applications/all/users/roles/list": { roles_list: [] },
      "/clients/55/applications/17/users/roles/list": { roles_list: [] },
      "/customers/55/details": {},
    }),
    ...answers,
  });
  vi.stubGlobal("fetch", platform.fetch);
  const page = {
    client_id: 55,
    vendor_id: 1,
    application_id,
    logged_in_user_client_id: 55,
    logged_in_user_role_type: admin,
    enabled_features: ["UserManagement:Territory"],
    user_preferences: {},
    getViewAccess: () => true,
    match: { params: {} },
    ...more,
  } as unknown as UsersPageProps;
  render(<PageAt Page={UsersManagement} start={path} {...page} />, { wrapper: MemoryRouter });
  await screen.findAllByText(first, { exact: false, ignore: "[class*=notification] *" });
}

const isLocked = (label: string | RegExp) =>
  screen.getByLabelText(label, { selector: "input" }).hasAttribute("disabled");

/** Who is in the list, each with his menu. */
const names = () =>
  screen.queryAllByLabelText(/^Actions for /).map((menu) => menu.ariaLabel!.replace("Actions for ", ""));

/** What stands in each row, by the titles of its columns. */
function table() {
  const titles = textsOf(".ant-table-thead th");
  return [...document.querySelectorAll(".ant-table-row")].map((row) =>
    Object.fromEntries(textsOf("td", row).map((text, place) => [titles[place], text])),
  );
}

/** Whatever else the form asks for. */
const formHolds = (...entries: string[]) =>
  expect(entriesIn(".user-form")).toEqual(expect.arrayContaining(entries));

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
      {
        Name: "Ann LeeFitterann@example.com Verified+919000000001 UnverifiedLast login: 08:35, 03 Feb 2024",
        Role: "admin",
        Applications: "MachinesFlow",
      },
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
      { Name: expect.stringMatching(/^Ann Lee Inactive/), Role: "manager", Things: "PumpBoiler" },
      {
        Name: "Bo +919000000003 Resend VerificationLast login: Invitation Sent",
        Role: "tracking",
        Things: "All",
      },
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
      {
        Name: expect.stringMatching(/^Ann Lee Fitter.*12:35 PM, 03 Feb 2024$/),
        Role: "MachinesForemanPartnersadmin",
      },
      { Name: expect.stringMatching(/^Bo/), Role: "Machinestracking" },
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
  await waitFor(() => expect(table()).toMatchObject(rows));
  expect(await change(/ctivate/)).toEqual(changed);
  expect(await change("Delete")).toEqual(["Do you want to delete ?", ...deleted]);
});

test("the users of a customer with one application are changed in that one, or it is told why not", async () => {
  const details = { application_details: [{ application_id: 16, application_name: "Machines" }] };
  const refused = { "users/7/status": { status: "failure", message: "Ann has left." } };
  const path = "/iot-platform/customer-management/9/applications/all/users/view";
  await open(path, 17, {}, { details, ...refused });
  // Active only where this customer has no application.
  expect(table()[0]!["Name"]).toMatch(/^Ann Lee Inactive/);
  expect(await change(/ctivate/)).toEqual([
    "Do you want to activate ?",
    "Ann Lee",
    `${at}/status`,
    { application_details: [16], is_active: 1 },
  ]);
  await screen.findByText("Ann has left.");
});

test("of a customer with several applications, the users of one can be listed and changed alone", async () => {
  const onChanged = vi.fn();
  await open("/iot-platform/customer-management/9/applications/all/users/view", 17, { onChanged });
  await choose("Application", "Partners");
  await waitFor(() => expect(names()).toEqual(["Ann Lee"]));
  expect(await change("Delete")).toEqual([
    "Do you want to delete ?",
    "Ann Lee from Partners",
    `${at}/delete`,
    { applications: [17] },
  ]);
  // The customer's page around them counts its users, too.
  expect(onChanged).toHaveBeenCalledOnce();
  // Who looks into a form comes back to the same application.
  await press("Actions for Ann Lee");
  fireEvent.click(await screen.findByText("Edit", { selector: "[role=menuitem] *" }));
  await screen.findByDisplayValue("Ann Lee");
  await press("Cancel");
  await waitFor(() => expect(screen.queryByDisplayValue("Ann Lee")).toBeNull());
  expect(names()).toEqual(["Ann Lee"]);
  await choose("Application", "All");
  await waitFor(() => expect(names()).toEqual(["Ann Lee", "Bo"]));
  // Who has confirmed nothing is invited again, in the customer's name.
  await press("Resend Verification");
  expect(platform.taken()).toEqual([["/clients/9/users/8/invitation", { channel: "mobile" }]]);
});

test("who turns to another customer sees the users of that one, and all again after a search", async () => {
  const listOf = (...user_details: object[]) => ({ user_details });
  platform = platformWith({
    "/clients/9/applications/all/users/list": listOf(ann),
    "/clients/10/applications/all/users/list": listOf(bo),
  });
  vi.stubGlobal("fetch", platform.fetch);
  const [replace, push] = [vi.fn<(path: string) => void>(), vi.fn<(path: string) => void>()];
  const pageOf = (customer_id: number, search = "") => {
    const pathname = `/iot-platform/customer-management/${customer_id}/applications/all/users/view`;
    const location = { pathname, search };
    const viewer = { client_id: 55, application_id: 17, enabled_features: [], user_preferences: {} };
    const page = { ...viewer, getViewAccess: () => true, location, history: { replace, push, location } };
    return (
      <MemoryRouter>
        <UsersManagement {...(page as unknown as UsersPageProps)} />
      </MemoryRouter>
    );
  };
  const { rerender, unmount } = render(pageOf(9));
  await waitFor(() => expect(names()).toEqual(["Ann Lee"]));
  rerender(pageOf(10));
  await waitFor(() => expect(names()).toEqual(["Bo"]));
  rerender(pageOf(10, "?user_search=ann"));
  expect(names()).toEqual([]);
  // The menu's entry has no search in its address.
  rerender(pageOf(10));
  expect(names()).toEqual(["Bo"]);
  type("Search Users by Name or Email or Mobile", "bo");
  expect(replace.mock.calls.flat()).toEqual([expect.stringMatching(/users\/view\?user_search=bo$/)]);
  // It stays there while a form is open, so that a reload shows the same list.
  rerender(pageOf(10, "?user_search=bo"));
  await press("Add User");
  expect(push.mock.calls.flat()).toEqual([expect.stringMatching(/users\/add\?user_search=bo$/)]);
  // A page that is opened with a search in its address has a narrowed list from the start.
  unmount();
  render(pageOf(10, "?user_search=ann"));
  await screen.findByText("No user matches this search.");
});

/** The users of an application on a page that stays open. They may change meanwhile. */
async function stayAt(pathname: string) {
  vi.useFakeTimers();
  const list = { user_details: [ann] };
  platform = platformWith({ "/clients/55/applications/16/users/list": list });
  vi.stubGlobal("fetch", platform.fetch);
  const location = { pathname, search: "" };
  const page = {
    client_id: 55,
    application_id: 16,
    enabled_features: [],
    user_preferences: {},
    getViewAccess: () => true,
    logged_in_user_role_type: admin,
    location,
    history: { location },
  };
  render(<UsersManagement {...(page as unknown as UsersPageProps)} />, { wrapper: MemoryRouter });
  await act(() => vi.advanceTimersByTimeAsync(500));
  return list;
}

test("a list that stays open shows whom a colleague has added meanwhile, in the order that was chosen", async () => {
  const list = await stayAt("/user-management/users/view");
  expect(names()).toEqual(["Ann Lee"]);
  // The second press sorts from Z to A.
  const sortByName = () => fireEvent.click(screen.getAllByRole("columnheader", { name: "Name" })[0]!);
  sortByName();
  sortByName();
  list.user_details = [ann, bo];
  await act(() => vi.advanceTimersByTimeAsync(LIST_RENEWAL));
  expect(names()).toEqual(["Bo", "Ann Lee"]);
});

test.each([
  ["a new user", "add"],
  ["a user who is edited", "7/edit"],
])("what is typed into the form of %s stays when the list behind it is renewed", async (_, opened) => {
  const list = await stayAt(`/user-management/users/${opened}`);
  // The form slides in, and asks for the user once more.
  for (let step = 0; step < 3; step++) await act(() => vi.advanceTimersByTimeAsync(500));
  type("Full Name *", "Cy Day");
  list.user_details = [{ ...ann, designation: "Driver" }, bo];
  await act(() => vi.advanceTimersByTimeAsync(LIST_RENEWAL));
  expect(names()).toHaveLength(2);
  formHolds("Full Name *: Cy Day");
});

test("a customer's new user gets a role in each chosen application, with its things", async () => {
  await open("/iot-platform/customer-management/9/applications/all/users/add", 17);
  type("Full Name *", "Cy");
  // Copied from a letter.
  type("Email", " cy@example.com ");
  await choose(/^Applications/, "Machines");
  await choose(/^Applications/, "Partners");
  await press("Submit");
  await waitFor(() => expect(screen.getAllByText("Please select a role")).toHaveLength(2));
  await choose("Machines *", "Foreman");
  await choose("Select Things", "Crane");
  // Who administers one application isn't given everything in the other.
  await choose("Partners *", "admin");
  await press("Submit");
  expect(platform.taken()).toEqual([
    [
      "/clients/9/users/new",
      {
        contact_id: null,
        first_name: "Cy",
        last_name: "",
        email: "cy@example.com",
        mobile_no: "",
        designation: "",
        application_details: [
          { application_id: 16, role_id: manager, reports_to: 0, thing_ids: [5] },
          { application_id: 17, role_id: admin, reports_to: 0, thing_ids: [] },
        ],
        // An administrator of the partner's platform reaches what the partner sells.
        applications: [16, 4],
        industries: "*",
        industry_sets: [],
        things: [],
        territory_ids: "*",
        tracking_id: "",
        employee_id: "",
      },
    ],
  ]);
});

test("staff are listed with their applications, an application's users with their things, and a customer's with neither", async () => {
  const columnsAt = async (path: string, application: number) => {
    cleanup();
    await open(`${path}/users/view`, application);
    return textsOf(".ant-table-thead th");
  };
  expect([
    await columnsAt("/iot-platform/user-management", 17),
    await columnsAt("/user-management", 16),
    await columnsAt("/iot-platform/customer-management/9/applications/all", 17),
  ]).toEqual([
    ["Name", "Role", "Applications", "Action"],
    ["Name", "Role", "Things", "Action"],
    ["Name", "Role", "Action"],
  ]);
});

test("a second press on a title turns the order round", async () => {
  await open("/user-management/users/view", 16);
  for (const _ of "12") fireEvent.click(screen.getAllByRole("columnheader", { name: "Name" })[0]!);
  expect(names()).toEqual(["Bo", "Ann Lee"]);
  // Ann is a manager, and Bo tracks.
  const turnRoles = () => fireEvent.click(screen.getAllByRole("columnheader", { name: "Role" })[0]!);
  turnRoles();
  expect(names()).toEqual(["Ann Lee", "Bo"]);
  turnRoles();
  expect(names()).toEqual(["Bo", "Ann Lee"]);
});

test("on a phone each user has a card, which leads to the details and back", async () => {
  vi.stubGlobal("innerWidth", 390);
  await open("/user-management/users/view", 16);
  expect(textsOf(".row-card")).toEqual([
    "Ann Lee Inactive(manager)ann@example.com Verified+919000000001 Unverified",
    "Bo (tracking)+919000000003 Resend Verification",
  ]);
  // Roles are looked after at a desk.
  expect(screen.queryByText("Roles")).toBeNull();
  await press("Resend Verification");
  expect(platform.taken()).toEqual([["/clients/55/users/8/invitation", { channel: "mobile" }]]);
  expect(await change(/ctivate/)).toEqual([
    "Do you want to activate ?",
    "Ann Lee",
    "/clients/55/users/7/status",
    { application_details: [16], is_active: 1 },
  ]);
  // Whoever is active is opened by it.
  expect(textsOf("button.row-card-title")).toEqual(["Bo "]);
  fireEvent.click(document.querySelector("button.row-card-title")!);
  expect(textsOf(".user-details .facts > *")).toEqual([
    "Email-",
    "Phone+919000000003 Resend Verification",
    "Roletracking",
    "Last LoginInvitation Sent",
    "Applications-",
  ]);
  await press("Back to the users");
  expect(document.querySelector(".user-details")).toBeNull();
});

test("on a phone, a customer's user has all his roles on his card, and his first one in the details", async () => {
  vi.stubGlobal("innerWidth", 390);
  await open("/iot-platform/customer-management/9/applications/all/users/view", 17);
  expect(textsOf(".user-card-role").slice(0, 2)).toEqual(["(manager)", "(admin)"]);
  await press("Ann Lee");
  expect(textsOf(".user-details .facts > *")).toContain("Rolemanager");
});

test.each([
  ["the list tells no last login", 1200, ".ant-table-row td", "Dan +919000000003 Resend Verification"],
  ["a phone's list has nothing to verify", 390, ".row-card", "Dan (tracking)+919000000003"],
])("of somebody who can't sign in %s", async (_, width, part, told) => {
  vi.stubGlobal("innerWidth", width);
  const role_details = [{ ...entry(16, tracking), login_allowed: false }];
  const dan = { ...bo, first_name: "Dan", role_details, things: [] };
  const list = { "/clients/55/applications/16/users/list": { user_details: [dan] } };
  await open("/user-management/users/view", 16, {}, list, "Dan");
  expect(textsOf(part)[0]).toBe(told);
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

test("who may only look at users is offered nothing else, and adds none by the address either", async () => {
  const getViewAccess = () => false;
  await open("/user-management/users/add", 16, { getViewAccess, logged_in_user_role_type: manager });
  await screen.findByText("Access Denied");
  expect(screen.queryByLabelText("Full Name *")).toBeNull();
  const buttons = screen.getAllByLabelText<HTMLButtonElement>("No access");
  expect(buttons.map(({ disabled }) => disabled)).toEqual([true, true]);
  expect(screen.getByText("Add User").closest("button")!.disabled).toBe(true);
});

test("on a phone, a client without users is told so, and can add one", async () => {
  vi.stubGlobal("innerWidth", 390);
  const list = { "/clients/55/applications/16/users/list": { user_details: [] } };
  await open("/user-management/users/view", 16, {}, list, "No user added!");
  expect(screen.queryByPlaceholderText(/^Search/)).toBeNull();
  await press("Add User");
  await screen.findByLabelText("Full Name *");
});

test("who may add users and change their status is offered that, and no edit", async () => {
  const getViewAccess: UsersPageProps["getViewAccess"] = (keys = []) =>
    keys.includes("UserManagement:Add") || keys.includes("UserManagement:Deactivate");
  await open("/user-management/users/view", 16, { getViewAccess, logged_in_user_role_type: manager });
  await press("Actions for Ann Lee");
  const items = await screen.findAllByRole("menuitem");
  const offered = items.filter((item) => item.getAttribute("aria-disabled") !== "true");
  expect(offered.map(({ textContent }) => textContent)).toEqual(["Activate"]);
  await press("Add User");
  await screen.findByLabelText("Full Name *");
});

test("on a wide desk the territories are a press away", async () => {
  vi.stubGlobal("innerWidth", 1079);
  await open("/iot-platform/user-management/users/view", 17);
  expect(screen.queryByText("Territory")).toBeNull();
  cleanup();
  vi.stubGlobal("innerWidth", 1200);
  const push = vi.fn();
  const history = { push, location: { search: "" } } as unknown as UsersPageProps["history"];
  await open("/iot-platform/user-management/users/view", 17, { history });
  await press("Territory");
  expect(push.mock.calls).toEqual([["/iot-platform/user-management/territory/view"]]);
});

test("the owner's staff find a partner's territories in a window of their own, and a customer's nowhere", async () => {
  vi.stubGlobal("innerWidth", 1200);
  const path = "/kelvra-x/customer-management/9/applications/all/users/view";
  const links = () =>
    screen.queryAllByText("Territory", { selector: "a" }).map((link) => link.getAttribute("href"));
  await open(path, 12, { ...ofOwner, isTerVendor: 1 });
  expect(links()).toEqual(["/kelvra-x/customer-management/9/territory/view"]);
  cleanup();
  await open(path, 12, { ...ofOwner, isTerVendor: 0 });
  expect(links()).toEqual([]);
});

test("the owner's staff give a partner's user more of that partner's territories and customers", async () => {
  const cy = {
    ...bo,
    first_name: "Cy",
    role_details: [entry(17, manager)],
    applications: [16],
    territory_ids: [4],
    industries: [20],
    things: [],
  };
  const customers = [
    { id: 20, name: "Dairy" },
    { id: 21, name: "Bakery" },
  ];
  await open(
    "/kelvra-x/customer-management/9/applications/all/users/8/edit",
    12,
    { ...ofOwner, isTerVendor: 1 },
    {
      "/clients/9/applications/all/users/list": { user_details: [cy] },
      "/clients/9/territories/list": { data: territories },
      "/clients/9/customers/list": { applications: [{ id: 16, name: "Machines" }], customers },
    },
    "Cy",
  );
  await screen.findByDisplayValue("Cy");
  formHolds("Select Territory: South", "Customers: Dairy");
  await choose("Select Territory", "Pune");
  await choose(/^Customers/, "Bakery");
  await press("Submit");
  const reach = { territory_ids: [3, 4], industries: [20, 21], applications: [16] };
  expect(platform.taken()).toMatchObject([["/clients/9/users/8/edit", reach]]);
});

test("a manager's own form holds all that is stored, leaves role and reach alone, and takes a new address only with its code", async () => {
  const own = { ...ann, role_details: [entry(17, manager)], industries: [20] };
  const list = { user_details: [own] };
  await open(
    "/iot-platform/user-management/users/7/edit",
    17,
    { user_id: 7, logged_in_user_role_type: manager },
    { "/clients/55/applications/17/users/list": list },
  );
  await screen.findByDisplayValue("Ann Lee");
  expect(entriesIn(".user-form")).toEqual([
    "Full Name *: Ann Lee",
    "Designation: Fitter",
    "Email: ann@example.com",
    "Whatsapp No: +9190000 00001",
    "Role *: manager",
    "Applications *: MachinesFlow",
    "Select Territory: PuneSouth",
    "Customers: Mill",
  ]);
  const access = [/^Role/, /^Applications/, /^Select Territory/, /^Customers/];
  expect(access.map(isLocked)).toEqual([true, true, true, true]);
  type("Email", "ann@new.example");
  await press("Submit");
  await screen.findByText("Please verify email id");
  expect(platform.taken()).toEqual([]);
  await press("Save");
  type(/^OTP/, "0123");
  list.user_details = [{ ...own, email: "ann@new.example" }];
  await press("Verify");
  await waitFor(() => expect(screen.queryByLabelText(/^OTP/)).toBeNull());
  // From now on colleagues write there.
  await waitFor(() => expect(table()[0]!["Name"]).toContain("ann@new.example"));
  // The code was asked for and checked.
  platform.taken();
  await press("Submit");
  expect(platform.taken()).toMatchObject([["/clients/55/users/7/edit", { email: "ann@new.example" }]]);
});

test("who has confirmed his new number keeps it in his form, beside the address that he had", async () => {
  await open("/user-management/users/7/edit", 16, { user_id: 7 });
  await screen.findByDisplayValue("Ann Lee");
  expect([/^Role/, "Things"].map(isLocked)).toEqual([true, true]);
  type("Whatsapp No", "+91 90000 00007");
  await press("Submit");
  await screen.findByText("Please verify whatsapp number");
  expect(platform.taken()).toEqual([]);
  await press("Save");
  type(/^OTP/, "0123");
  await press("Verify");
  await waitFor(() => expect(screen.queryByLabelText(/^OTP/)).toBeNull());
  formHolds("Email: ann@example.com", "Whatsapp No: +9190000 00007");
  platform.taken();
  await press("Submit");
  const numbers = { email: "ann@example.com", mobile_no: ["+919000000007", "+917000000002"] };
  expect(platform.taken()).toMatchObject([["/clients/55/users/7/edit", numbers]]);
});

test("a user is found by number, and the details name all that somebody on the phone asks for", async () => {
  const cy = { ...ann, contact_id: 9, first_name: "Cy", mobile_no: ["+919000000009"] };
  const users = { user_details: [cy, { ...ann, email_verified: false }] };
  const invitation = { status: "failure", message: "No such mailbox." };
  const answers = { "/clients/55/applications/17/users/list": users, "users/7/invitation": invitation };
  const clock = { user_preferences: { time_format: "12_hr" } } as Partial<UsersPageProps>;
  await open("/iot-platform/user-management/users/view", 17, clock, answers);
  type("Search Users by Name or Email or Mobile", "00001");
  await waitFor(() => expect(names()).toEqual(["Ann Lee"]));
  await press("Ann Lee");
  fireEvent.click((await screen.findAllByText("Resend Verification", { selector: ".user-details *" }))[0]!);
  await screen.findByText("No such mailbox.");
  invitation.status = "success";
  platform.taken();
  // Each invitation goes to the address or number beside it.
  for (const channel of ["email", "mobile"]) {
    const links = await screen.findAllByText("Resend Verification", { selector: ".user-details *" });
    fireEvent.click(links[channel === "email" ? 0 : 1]!);
    // A second press would send a second one.
    expect(screen.getAllByText("Resend Verification", { selector: ".user-details *" })).toHaveLength(1);
    await waitFor(() => expect(platform.taken()).toEqual([["/clients/55/users/7/invitation", { channel }]]));
    await waitFor(() => expect(document.querySelector(".user-details .ant-spin")).toBeNull());
  }
  await waitFor(() =>
    expect(textsOf(".user-details .facts > *")).toEqual([
      "NameAnn Lee ",
      "Emailann@example.com Resend Verification",
      "Phone+919000000001 Resend Verification",
      "Roleadmin",
      "Last Login08:35 AM, 03 Feb 2024",
      "DesignationFitter",
      "ApplicationsMachinesFlow",
      "TerritoriesPuneSouth",
    ]),
  );
  // The list stays beside them, also after a change.
  expect(screen.getByLabelText("Actions for Ann Lee").closest("[hidden]")).toBeNull();
  await press("Deactivate");
  const inactive = [{ application_id: 17, is_active: 0 }];
  users.user_details = [cy, { ...ann, email_verified: false, activation_status_details: inactive }];
  await act(async () => vi.mocked(askFirst).mock.lastCall![0].onOk(() => {}));
  expect(platform.taken()).toMatchObject([["/clients/55/users/7/status", { is_active: 0 }]]);
  await waitFor(() => expect(textsOf(".user-details .facts > *")[0]).toBe("NameAnn Lee Inactive"));
  // The next press takes it back.
  await press("Activate");
  await act(async () => vi.mocked(askFirst).mock.lastCall![0].onOk(() => {}));
  expect(platform.taken()).toMatchObject([["/clients/55/users/7/status", { is_active: 1 }]]);
  // Nobody looks on at somebody who is gone.
  await press("Delete");
  users.user_details = [cy];
  await act(async () => vi.mocked(askFirst).mock.lastCall![0].onOk(() => {}));
  await waitFor(() => expect(document.querySelector(".user-details")).toBeNull());
  expect(platform.taken()).toEqual([["/clients/55/users/7/delete", { applications: [17] }]]);
  await screen.findByText("No user matches this search.");
  expect(screen.queryByText("This user could not be found.")).toBeNull();
});

test("a new user is sent as entered", async () => {
  await open("/iot-platform/user-management/users/add", 17);
  type("Full Name *", " Cy Day ");
  type("Designation", "Driver");
  type("Email", "cy@example");
  screen.getByText("Enter a valid email id");
  type("Email", "cy@example.com");
  type("Whatsapp No", "+91 90000 00009");
  await choose(/^Role.\*/, "tracking");
  await choose(/^Applications.\*/, "Flow");
  // A partner's platform is no choice for its own staff.
  expect(offered()).toEqual(["Flow", "Machines"]);
  await press("Submit");
  await screen.findByText("Please enter either tracking or employee id");
  type("Employee Id", "E7");
  type("Tracking Id", "T8");
  await choose("Select Territory", "South");
  expect(textsOf(".ant-select-tree-treenode-disabled")).toEqual([]);
  await choose(/^Customers/, "Mill");
  expect(offered()).toEqual(["All", "Mill"]);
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
        territory_ids: [4],
        tracking_id: "T8",
        employee_id: "E7",
      },
    ],
  ]);
});

test("where nobody has made territories yet, a user can be given them all", async () => {
  const none = { "/clients/55/territories/list": { data: [] } };
  await open("/iot-platform/user-management/users/add", 17, {}, none);
  await choose(/^Role.\*/, "manager");
  await choose("Select Territory", "All Territories");
  expect(entriesIn(".user-form")).toContain("Select Territory: All Territories");
});

test("a new user of one application sees the chosen things, and all of them only as long as that is ticked", async () => {
  const list = { things: [{ id: 5, name: "Pump" }] };
  // Also where somebody from above adds him.
  const above = { logged_in_user_client_id: 1 };
  await open("/user-management/users/view", 16, above, { "/clients/55/applications/16/things/list": list });
  // Somebody adds one before the form is opened.
  list.things = [...list.things, { id: 6, name: "Boiler" }];
  await press("Add User");
  await screen.findByLabelText("Full Name *");
  type("Full Name *", "Cy");
  type("Email", "cy@example.com");
  await choose(/^Role.\*/, "Foreman");
  await choose("Things", "Boiler");
  // Ticked, and unticked again.
  await choose("Things", "All");
  await choose("Things", "All");
  await press("Submit");
  const application_details = [{ application_id: 16, role_id: manager, reports_to: 0 }];
  expect(platform.taken()).toMatchObject([
    ["/clients/55/users/new", { first_name: "Cy", application_details, applications: [16], things: [6] }],
  ]);
  // The next one begins with nothing of that.
  await waitFor(() => expect(screen.queryByLabelText("Full Name *")).toBeNull());
  await press("Add User");
  await screen.findByLabelText("Full Name *");
  formHolds("Full Name *: ", "Email: ", "Whatsapp No: +91", "Role *: Select a Role", "Things: Select Thing");
  // In an application there are neither territories nor customers to give.
  expect(textsOf(".user-form label").filter((label) => /Territory|Customers/.test(label!))).toEqual([]);
});

test("an edit keeps what a colleague has saved since the list was loaded, and is there to be sent again", async () => {
  const users = { user_details: [ann, bo] };
  const edit: object = { status: 403, message: "Not your user" };
  const answers = { "/clients/55/applications/16/users/list": users, "users/7/edit": edit };
  await open("/user-management/users/view", 16, {}, answers);
  users.user_details = [{ ...ann, email: "ann@new.example" }, bo];
  await press("Actions for Ann Lee");
  fireEvent.click(await screen.findByText("Edit", { selector: "[role=menuitem] *" }));
  await screen.findByDisplayValue("Ann Lee");
  formHolds("Full Name *: Ann Lee", "Email: ann@new.example", "Role *: Foreman", "Things: PumpBoiler");
  type("Designation", "Driver");
  await press("Submit");
  await screen.findByText("Not your user");
  Object.assign(edit, { status: "success" });
  users.user_details = [{ ...ann, email: "ann@new.example", designation: "Driver" }, bo];
  await press("Submit");
  await waitFor(() => expect(table()[0]!["Name"]).toContain("Driver"));
  const edited = { designation: "Driver", email: "ann@new.example" };
  // The role in another application is no part of this form.
  const sent = [
    "/clients/55/users/7/edit",
    { ...edited, application_details: ann.role_details!.slice(0, 1) },
  ];
  expect(platform.taken()).toMatchObject([sent, sent]);
  // The next user's form is that user's.
  await press("Actions for Bo");
  fireEvent.click((await screen.findAllByText("Edit", { selector: "[role=menuitem] *" })).at(-1)!);
  await screen.findByDisplayValue("Bo");
  formHolds("Full Name *: Bo", "Designation: ", "Email: ", "Whatsapp No: +9190000 00003", "Things: All");
  // Who is tracked has a number for that, too.
  formHolds("Role *: tracking", "Employee Id: ", "Tracking Id: ");
});

test("who gives a user one more territory leaves those that he can't see himself", async () => {
  const user = { ...ann, role_details: [entry(17, manager)], territory_ids: [99, 4] };
  const list = { data: territories.filter(({ name }) => name === "India" || name === "South") };
  const answers = {
    "/clients/55/applications/17/users/list": { user_details: [user] },
    "/clients/55/territories/list": list,
  };
  const ofManager = { logged_in_user_role_type: manager };
  await open("/iot-platform/user-management/users/view", 17, ofManager, answers);
  // Somebody adds one before the form is opened.
  list.data = territories;
  await press("Actions for Ann Lee");
  fireEvent.click(await screen.findByText("Edit", { selector: "[role=menuitem] *" }));
  await screen.findByDisplayValue("Ann Lee");
  await choose("Select Territory", "West");
  // Only an administrator gives all.
  expect(textsOf(".ant-select-tree-treenode-disabled")).toEqual(["India"]);
  // Its customers come with it, and aren't given by themselves.
  formHolds("Select Territory: WestSouth", "Customers: Mill");
  await press("Submit");
  const reach = { territory_ids: [2, 4, 99], industries: [] };
  expect(platform.taken()).toMatchObject([["/clients/55/users/7/edit", reach]]);
});

test("a customer's user is given a thing in one application, and keeps the roles in all", async () => {
  await open("/iot-platform/customer-management/9/applications/all/users/7/edit", 17);
  await screen.findByDisplayValue("Ann Lee");
  formHolds("Applications *: MachinesPartners", "Machines *: Foreman", "Partners *: admin");
  // The partner's platform has no things to give.
  expect(screen.getAllByLabelText("Select Things", { selector: "input" })).toHaveLength(1);
  type("Full Name *", "Ann Day");
  type("Designation", "Driver");
  type("Email", "ann@new.example");
  // Only one's own address needs a code.
  expect(screen.queryByText("Save")).toBeNull();
  await choose("Select Things", "Mixer");
  await press("Submit");
  const [manages, administers] = ann.role_details!;
  expect(platform.taken()).toEqual([
    [
      "/clients/9/users/7/edit",
      {
        contact_id: 7,
        first_name: "Ann Day",
        last_name: "",
        email: "ann@new.example",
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

const catalogue = {
  version: 3,
  access_groups: [{ group_name: "View", access_list: [{ key: "V:V", name: "View" }] }],
};
const bothGroups = [
  ...catalogue.access_groups,
  { group_name: "Add", access_list: [{ key: "A:A", name: "Add" }] },
];

test("the roles of the plan tell what they may do, and an own one is changed", async () => {
  // Nobody needs to know when the platform's own ones were made.
  const ofSystem = roles.map((role) => ({ ...role, created_by: "System", created_on: auditor.created_on }));
  const access_list = { ...catalogue, access_groups: bothGroups };
  const list = { roles_list: [...ofSystem, auditor], access_list };
  const plan_description = { pre_defined_role_type_ids: [1, 2, 5, 6] };
  await open("/user-management/roles/view", 16, { plan_description }, { "roles/list": list });
  await screen.findByText("Master Access");
  await press("Auditor");
  expect(textsOf(".role-panel")).toEqual([
    "adminCreated by SystemMaster Access",
    "managerCreated by System",
    "AuditorCreated by Asha on 03 Feb 2024, 08:35View",
  ]);
  // A colleague describes it anew before the form is opened.
  list.roles_list = [...ofSystem, { ...auditor, description: "Reads all" }];
  await press("Edit Auditor");
  await screen.findByLabelText("Role Name *");
  expect(screen.getByDisplayValue("Reads all")).toBeTruthy();
  type("Role Name *", "Reader ");
  type("Description", "Reads and adds");
  fireEvent.click(within(screen.getByRole("tree")).getByText("Add"));
  list.roles_list = [...ofSystem, { ...auditor, name: "Reader", access: ["V:V", "A:A"] }];
  await press("Submit");
  // Its panel is still open, and tells what it may do now.
  await waitFor(() =>
    expect(textsOf(".role-panel").at(-1)).toBe("ReaderCreated by Asha on 03 Feb 2024, 08:35ViewAdd"),
  );
  expect(platform.taken()).toEqual([
    [
      "/clients/55/applications/16/users/roles/9/edit",
      {
        client_id: 55,
        application_id: 16,
        name: "Reader",
        description: "Reads and adds",
        access: ["V:V", "A:A"],
        acl_version: 3,
      },
    ],
  ]);
});

const ofOwner = { client_id: 1, logged_in_user_client_id: 1 };
const staffOfOwner = {
  "/clients/1/applications/12/users/list": { user_details: [{ ...ann, role_details: [entry(12, admin)] }] },
};

test("a customer's own roles name their application, and are changed and deleted in it alone, or it is told why not", async () => {
  const role_details = [{ role_id: 9, role_name: "Auditor" }];
  const applications = [
    { application_id: 16, application_name: "Machines", role_details },
    { application_id: 17, application_name: "Partners" },
  ];
  const path = "/iot-platform/customer-management/9/applications/all";
  const deletion = { status: "failure", message: "Bo is one." };
  const list = { roles_list: [...roles, auditor] };
  await open(
    `${path}/roles/view`,
    17,
    {},
    {
      details: { application_details: applications },
      // Another application has other roles.
      "/applications/17/users/roles/list": { roles_list: roles },
      "roles/list": list,
      "roles/9/delete": deletion,
    },
  );
  await screen.findByText("Auditor");
  const panelOfAuditor = () => textsOf(".role-panel").filter((text) => text?.startsWith("Auditor"));
  expect(panelOfAuditor()).toEqual(["AuditorCreated by Asha on 03 Feb 2024, 08:35Machines"]);
  expect(screen.queryByLabelText("Delete Auditor")).toBeNull();
  await press("Close");
  await choose("Application", "Machines");
  await press("Roles");
  await screen.findByLabelText("Delete Auditor");
  await press("Edit Auditor");
  await screen.findByLabelText("Role Name *");
  type("Description", "Reads all");
  await press("Submit");
  await waitFor(() => expect(screen.queryByLabelText("Role Name *")).toBeNull());
  const changed = { name: "Auditor", description: "Reads all", access: ["V:V"] };
  expect(platform.taken()).toEqual([
    ["/clients/9/applications/16/users/roles/9/edit", { client_id: 9, application_id: 16, ...changed }],
  ]);
  await press("Delete Auditor");
  const { title, about, onOk } = vi.mocked(askFirst).mock.lastCall![0];
  expect([title, about]).toEqual(["Do you want to delete ?", "Auditor"]);
  await act(async () => onOk(() => {}));
  await screen.findByText("Bo is one.");
  expect(panelOfAuditor()).toHaveLength(1);
  deletion.status = "success";
  list.roles_list.pop();
  await act(async () => onOk(() => {}));
  await waitFor(() => expect(panelOfAuditor()).toEqual([]));
  const sent = ["/clients/9/applications/16/users/roles/9/delete"];
  expect(platform.taken()).toEqual([sent, sent]);
});

test("a new role is asked for its name, and sent again as it was entered after a refusal", async () => {
  const answer = { status: "failure", message: "Too many roles" };
  const list = { roles_list: [...roles, auditor], access_list: catalogue };
  const answers = { ...staffOfOwner, "roles/new": answer, "roles/list": list };
  await open("/kelvra-x/user-management/roles/view", 12, ofOwner, answers);
  await screen.findByText("Auditor");
  await press("New Role");
  await screen.findByLabelText("Role Name *");
  type("Role Name *", " ");
  type("Description", "Reads along");
  fireEvent.click(within(screen.getByRole("tree")).getByText("View"));
  await press("Submit");
  await screen.findByText("Please enter role name");
  expect(platform.taken()).toEqual([]);
  type("Role Name *", "Reader ");
  await press("Submit");
  await screen.findByText("Too many roles");
  answer.status = "success";
  list.roles_list = [...roles, { ...auditor, id: 10, name: "Reader" }];
  await press("Submit");
  await waitFor(() => expect(screen.queryByLabelText("Role Name *")).toBeNull());
  const role = {
    client_id: 1,
    application_id: 12,
    name: "Reader",
    description: "Reads along",
    access: ["V:V"],
    acl_version: 3,
  };
  const sent = ["/clients/1/applications/12/users/roles/new", role];
  expect(platform.taken()).toEqual([sent, sent]);
  // It is there at once, also for the next user, and what a colleague has deleted is gone.
  const names = ["admin", "manager", "tracking", "fuel", "Reader"];
  await waitFor(() => expect(textsOf(".role-panel strong")).toEqual(names));
  fireEvent.click(document.querySelector(".role-list [aria-label=Close]")!);
  expect(document.querySelector(".role-list")).toBeNull();
  await press("Add User");
  await screen.findByLabelText("Full Name *");
  fireEvent.mouseDown(screen.getByLabelText(/^Role.\*/, { selector: "input" }));
  expect(textsOf(".ant-select-item-option")).toEqual(names);
});

test("a role with every right still has it under another name", async () => {
  const boss = { id: 9, name: "Boss", role_type: manager, access: ["*"], is_deletable: 1 };
  const roles = { roles_list: [boss], access_list: catalogue };
  await open("/user-management/roles/9/edit", 16, {}, { "roles/list": roles });
  await screen.findByLabelText("Role Name *");
  type("Role Name *", "Chief");
  roles.roles_list = [{ ...boss, name: "Chief" }];
  await press("Submit");
  await waitFor(() => expect(textsOf(".role-panel").join()).toContain("Chief"));
  const role = { client_id: 55, application_id: 16, name: "Chief", access: "*", acl_version: 3 };
  expect(platform.taken()).toEqual([["/clients/55/applications/16/users/roles/9/edit", role]]);
});

test("who may only edit roles can't delete or add any, also not by the address", async () => {
  const getViewAccess: UsersPageProps["getViewAccess"] = (keys = []) => keys.includes("RoleManagement:Edit");
  await open("/kelvra-x/user-management/roles/add", 12, { ...ofOwner, getViewAccess }, staffOfOwner);
  await screen.findByText("Access Denied");
  const buttons = [...document.querySelectorAll<HTMLButtonElement>(".role-list button:enabled")];
  const names = buttons.map((button) => button.getAttribute("aria-label") ?? button.textContent);
  expect(names.filter((name) => /^(Edit|Delete|New) /.test(name))).toEqual(["Edit Auditor"]);
});

test.each([
  ["territories", "/iot-platform/user-management", 17],
  ["things", "/user-management", 16],
])("a user whose %s can't be loaded keeps them after an edit", async (list, path, application) => {
  const role_details = [entry(application, manager)];
  const cy = { ...ann, contact_id: 9, first_name: "Cy", role_details };
  const answers = {
    [`/clients/55/applications/${application}/users/list`]: { user_details: [ann, cy] },
    [`${list}/list`]: { status: "failure", message: "Too busy." },
  };
  await open(`${path}/users/9/edit`, application, {}, answers);
  await screen.findByText(new RegExp(`^The ${list} could not be loaded`));
  // The list behind the form has only their number.
  const isNoted = screen.queryByText(/^The names of the things could not be loaded/) !== null;
  expect(isNoted).toBe(list === "things");
  type("Designation", "Driver");
  await press("Submit");
  const kept = { things: [5, 6], territory_ids: [3, 4], applications: [16, 4] };
  expect(platform.taken()).toMatchObject([["/clients/55/users/9/edit", { designation: "Driver", ...kept }]]);
});

test.each([
  ["users", "/clients/55/applications/17/users/list"],
  ["roles", "/clients/55/applications/17/users/roles/list"],
  ["partner's details", "/customers/55/details"],
  ["customers", "/clients/55/customers/list"],
])("without the %s the page says why there are no users, and another try brings them", async (_, refused) => {
  const answer = { status: "failure", message: "Too busy.", user_details: [ann] };
  await open("/iot-platform/user-management/users/view", 17, {}, { [refused]: answer }, answer.message);
  expect([table(), screen.queryByText("No user added!")]).toEqual([[], null]);
  answer.status = "success";
  await press("Try again");
  await waitFor(() => expect(names()).toEqual(["Ann Lee"]));
  expect(screen.queryByText("Too busy.")).toBeNull();
});

test("roles that can't be loaded aren't told as none, and come with another try", async () => {
  const answer = { status: "success", message: "Too busy.", roles_list: [auditor] };
  await open("/user-management/users/view", 16, {}, { "roles/list": answer });
  answer.status = "failure";
  await press("Roles");
  await screen.findByText("Too busy.");
  expect(screen.queryByText("No roles found!")).toBeNull();
  answer.status = "success";
  await press("Try again");
  await screen.findByText("Auditor");
});

const withoutRoles = { "roles/list": { roles_list: [] } };
const noRoles = { pre_defined_role_type_ids: [] };
test.each([
  ["a user who is gone", "/user-management/users/99/view", {}, "This user could not be found."],
  ["a role that is gone", "/user-management/roles/99/edit", {}, "This role could not be found."],
  ["roles where there are none", "/user-management/roles/view", withoutRoles, "No roles found!"],
  ["roles that the plan lacks", "/user-management/roles/view", {}, "Your plan includes no roles.", noRoles],
])("who looks for %s is told so, beside the users", async (_, path, answers, text, plan_description?) => {
  await open(path, 16, { plan_description }, answers);
  expect(await screen.findByText(text)).toBeTruthy();
});

test("an administrator's details and form say that all is his", async () => {
  const all = { ...ann, territory_ids: "*", industries: "*" };
  const list = { "/clients/55/applications/17/users/list": { user_details: [all] } };
  // He looks at himself here, and an administrator may change his own role, too.
  await open("/iot-platform/user-management/users/7/view", 17, { user_id: 7 }, list);
  await waitFor(() => expect(textsOf(".user-details .facts > *").at(-1)).toBe("TerritoriesAll Territories"));
  fireEvent.click(document.querySelector(".user-details [aria-label=Edit]")!);
  await screen.findByDisplayValue("Ann Lee");
  const reach = [
    "Role *: admin",
    "Applications *: MachinesFlow",
    "Select Territory: All Territories",
    "Customers: All",
  ];
  formHolds(...reach);
  // Nothing of it can be taken from him but by another role.
  expect([/^Role/, /^Applications/, /^Select Territory/].map(isLocked)).toEqual([false, true, true]);
  await choose(/^Customers/, "All");
  formHolds(...reach);
});

test.each([
  ["with", [{ id: 1 }], ["manager", "tracking", "fuel"]],
  ["without", [], ["manager", "tracking"]],
])(
  "a customer %s fuel deliveries is offered the roles of its application's plan",
  async (_, fuel_delivery, names) => {
    const role_details = roles.map(({ id, name }) => ({ role_id: id, role_name: name }));
    const plan_details = { pre_defined_role_type_ids: [manager, tracking, roleIds.fuel] };
    const machines = { application_id: 16, application_name: "Machines", role_details, plan_details };
    const details = { fuel_delivery, application_details: [machines] };
    const path = "/iot-platform/customer-management/9/applications/all/users/add";
    const enabled_features = ["UserManagement:Tracking"] as UsersPageProps["enabled_features"];
    await open(path, 17, { enabled_features }, { details });
    fireEvent.mouseDown(await screen.findByLabelText(/^Role/, { selector: "input" }));
    expect(offered()).toEqual(names);
  },
);

test("at a customer, an administrator has all things of his application, and nobody can take them from him", async () => {
  const role_details = roles.map(({ id, name }) => ({ role_id: id, role_name: name }));
  const machines = { application_id: 16, application_name: "Machines", role_details };
  const path = "/iot-platform/customer-management/9/applications/all/users/add";
  await open(path, 17, {}, { details: { application_details: [machines] } });
  await choose(/^Role/, "admin");
  // It is chosen already, and another press would take it away.
  await choose("Select Things", "All");
  expect(entriesIn(".user-form")).toContain("Select Things: All");
  // Who becomes a manager is given things one by one.
  await choose(/^Role/, "manager");
  await choose("Select Things", "Mixer");
  expect(entriesIn(".user-form")).toContain("Select Things: Mixer");
});
