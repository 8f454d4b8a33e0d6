import { fireEvent, screen, waitFor } from "@testing-library/react";
import { afterEach, expect, test, vi } from "vitest";
import { isDialogOpen, press, textsOf, type } from "@/kit/fake-user";
import { address, applications, machines, mill, names, north, open, problems } from "../fixtures";

afterEach(() => vi.unstubAllGlobals());

/** What the open customer's overview says under this name. */
const fact = (name: string) => screen.queryByText(name, { selector: "dt" })?.nextElementSibling?.textContent;

test("a customer's tabs are about that customer, and its users are counted anew behind them", async () => {
  const change = {
    display_message: "{{Asha}} added {{Ravi}}.",
    activity: "addUser",
    req_timestamp: 1_700_000_000,
  };
  const answers: Record<string, object> = {
    "/clients/1/customers/list": { customers: [mill, north], applications },
    "clients=7": { customers: [mill], applications },
    "7/details": { customer_name: "Mill", customer_type: [5] },
    "invoices/list?customer_id=7": { invoices: [{ number: "INV-7" }] },
    "/clients/7/applications/all/users/list": {
      user_details: [
        { contact_id: 4, first_name: "Ann", role_details: [{ application_id: 16, role_id: 2 }] },
      ],
    },
  };
  open(1, "", answers);
  await screen.findByText("Mill");
  await press("2 Users of Mill");
  await screen.findByText(/^Ann/);
  await press("Invoices");
  await screen.findByText("INV-7");
  answers["/clients/7/change-logs/list"] = { change_log_data: [change], total_count: 1 };
  await press("Change Logs");
  await screen.findByText("Ravi");
  answers["/clients/1/customers/list"] = { customers: [{ ...mill, user_count: 3 }], applications };
  await press("Close");
  await screen.findByLabelText("3 Users of Mill");
  // Its things are those of its application.
  await press("3 Things of Mill");
  expect(address()).toBe("/7/applications/16/things/list");
});

test("a customer is shown without what couldn't be loaded, which is said where it is missing", async () => {
  const failure = { status: "failure", message: "Too busy." };
  const info = {
    ...{ customer_name: "Mill", customer_type: [5], account_type: "production", zoho_id: 4 },
    contact_details: [{ contact_id: 4, aadhar: { front: "https://files.example/a.png", back: "" } }],
  };
  const answers: Record<string, object> = {
    "clients=7": failure,
    "/clients/1/customers/list": failure,
    "/customers/7/details": failure,
    "/clients/7/applications/16/things/list": failure,
    "zoho-customers/list": failure,
    "/clients/1/applications/12/users/list": { user_details: [{ contact_id: 8, first_name: "Olive" }] },
    "/clients/1/territories/list": { data: [{ id: 3, name: "Pune" }] },
  };
  open(1, "/7/details/view", answers);
  const listed = { customers: [mill], applications };
  // Without each of these there is nothing to show of it.
  for (const [path, answer] of [
    ["/clients/1/customers/list", listed],
    ["clients=7", listed],
    ["/customers/7/details", info],
  ] as const) {
    await screen.findByText(/Too busy/, { selector: "#customer_view_form *" });
    expect(textsOf(".facts")).toEqual([]);
    answers[path] = answer;
    await press("Try again");
  }
  await screen.findByText("Olive");
  // Identity documents are the rental store's affair alone.
  expect(textsOf(".customer-section h3")).toEqual(["Details"]);
  expect(problems()).toEqual([
    "The customer's things could not be loaded. What depends on them is left out.",
  ]);
  expect(["Zoho Customer", "Sales Owner", "Territory"].map(fact)).toEqual([
    "Could not be loaded",
    "Olive",
    "Pune",
  ]);
});

test.each([
  ["partner without territories reads none of a customer's", [], undefined],
  ["partner with territories reads its own for a customer", ["UserManagement:Territory"], "Pune"],
])("a %s", async (_, enabled_features, territory) => {
  const answers = {
    "/clients/57/customers/list": { customers: [{ ...mill, vendor_id: 57 }], applications },
    "/customers/7/details": { customer_name: "Mill", customer_type: [5], client_currency: "inr", rating: 4 },
    "/clients/57/territories/list": { data: [{ id: 3, name: "Pune" }] },
  };
  open(57, "/7/details/view", answers, {}, { enabled_features });
  await waitFor(() => expect(["Rating", "Territory"].map(fact)).toEqual(["4", territory]));
  // It has no partners among its customers.
  await press("Customer list");
  expect(screen.queryByText("Show Partners Only")).toBeNull();
});

test.each([
  ["the owner to what a partner's customer is billed", 1, "billing-management"],
  ["a partner to the changes that only the owner follows", 57, "change-logs"],
  ["the rental store to a rider's users", 2067, "applications/all/users/view"],
])("no address leads %s", async (_, client_id, path) => {
  open(client_id, `/7/${path}`, {
    "/customers/list": { customers: [{ ...mill, vendor_id: 57 }], applications },
    "7/details": { customer_name: "Mill", customer_type: [5] },
  });
  expect(await screen.findByText("Access Denied")).toBeTruthy();
});

test("another customer is opened from the list beside the open one, and so are its things", async () => {
  const answers = {
    "/customers/list": {
      customers: [mill, { ...mill, id: 8, name: "Dairy", applications: [4, 16] }],
      applications: [...applications, { id: 4, name: "Energy" }],
    },
    "/7/details": { customer_name: "Mill", customer_type: [5] },
    "8/details": {
      customer_name: "Dairy",
      customer_type: [5],
      // Its tabs begin with the first of these.
      application_details: [{ application_id: 16 }, { application_id: 4 }],
    },
    "/clients/8/applications/16/things/list": { things: [{ id: 1, name: "DG 8", category: 18 }] },
  };
  const supportedViewsPage = (_: string, [first]: number[]) => first;
  open(1, "?search=Mill", answers, {}, { app_name: "kelvra-x", supportedViewsPage });
  fireEvent.click(await screen.findByText("Mill"));
  await screen.findByLabelText("Edit customer");
  // It holds all, whatever was searched for before.
  await press("Customer list");
  screen.getByText("Show Partners Only");
  // A press beside it leaves the customer open.
  const isListOpen = () => document.querySelector(".ant-drawer-open .customer-float-list") !== null;
  expect(isListOpen()).toBe(true);
  fireEvent.click([...document.querySelectorAll(".ant-drawer-mask")].at(-1)!);
  expect([isListOpen(), address()]).toEqual([false, "/7/details/view"]);
  await press("Customer list");
  type("Search by Customer Name", "dai");
  fireEvent.click(screen.getByText("Dairy", { selector: ".customer-float-rows *" }));
  await waitFor(() => expect(textsOf("#customer_view_form h2")).toEqual(["Dairy (ID: 8)"]));
  await screen.findByText("Dairy", { selector: ".facts *" });
  expect(isListOpen()).toBe(false);
  // It comes back as it was left.
  await press("Customer list");
  expect(document.querySelectorAll(".customer-float-rows button")).toHaveLength(1);
  fireEvent.click([...document.querySelectorAll(".ant-drawer-mask")].at(-1)!);
  const views = screen.getByText("View Things").closest("a")!.getAttribute("href");
  expect(views).toMatch(/\/dg-monitoring\/map-view\?client_id=8&thing_type=18/);
  fireEvent.click(screen.getByText("Things", { selector: "#customer_view_form [role=tab]" }));
  await screen.findByText("DG 8");
  expect(address()).toBe("/8/applications/16/things/list");
});

test("behind the drawer of a trial stands the list of trials", async () => {
  const trial = { ...mill, id: 6, name: "Trial", account_type: "sandbox" };
  open(1, "/6/details/view", {
    "/customers/list": { customers: [mill, trial], applications },
    "6/details": { customer_name: "Trial" },
  });
  await screen.findByLabelText("Edit customer");
  await press("Close");
  await waitFor(() => expect(names()).toEqual(["Trial"]));
});

test("nobody deletes a customer by a slip of the finger while editing it on a phone", async () => {
  vi.stubGlobal("innerWidth", 390);
  open(1, "/7/details/address/edit", {
    "/customers/list": { customers: [mill], applications },
    "7/details": { customer_name: "Mill", customer_type: [5] },
  });
  await screen.findByDisplayValue("Mill");
  expect(screen.queryByLabelText("Delete customer")).toBeNull();
});

test.each([
  ["things", "applications/16/things/list", { things: [{ id: 1, name: "DG 7", category: 18 }] }, "DG 7"],
  ["devices", "devices", { devices: [{ id: 5, qr_code: "KQ5" }] }, "KQ5"],
])("a customer's %s are those of that customer, also at /%s", async (tab, path, listed, name) => {
  const list = { customers: [mill], applications };
  open(1, `/7/${path}`, {
    [`/clients/7/applications/16/${tab}/list`]: listed,
    "/customers/list": list,
    "7/details": { customer_name: "Mill", application_details: [{ application_id: 16 }] },
  });
  await screen.findByText(name);
  // One may have been added.
  list.customers = [{ ...mill, thing_count: 30, device_count: 40 }];
  await press("Close");
  await screen.findByLabelText("30 Things of Mill");
  expect(screen.getByLabelText("40 Devices of Mill")).toBeTruthy();
});

test.each([
  ["an end customer", 7],
  ["a partner", 58],
])("the alerts of %s are set for its own things", async (_, id) => {
  const customers = [mill, { ...north, id: 58 }].map((one) => ({ ...one, vendor_id: 57 }));
  open(57, `/${id}/alerts`, {
    "/customers/list": { customers, applications },
    [`${id}/details`]: { customer_name: "Mill", application_details: [{ application_id: 16 }] },
    [`/clients/${id}/applications/16/things/list`]: {
      things: [{ id: 1, name: "DG 7", category: 18, active_status: "active" }],
      things_categories: [{ id: 18, name: "DG Set" }],
    },
    [`/clients/${id}/applications/16/things/1/alert-rules/list`]: {
      alert_rules: [
        {
          id: 1,
          name: "Low Fuel",
          is_active: true,
          rule_data: { limit: 25 },
          expression: { expression: "{{rule_data::limit}}" },
        },
      ],
    },
  });
  await screen.findByText("Low Fuel");
  // Whoever leaves before a typed limit is saved is asked first.
  type("limit of Low Fuel", "30");
  for (const way of ["Close", "Overview"]) {
    await press(way);
    await waitFor(() => expect(isDialogOpen()).toBe(true));
    expect(address()).toBe(`/${id}/alerts`);
    await press("Cancel");
    await waitFor(() => expect(isDialogOpen()).toBe(false));
  }
});

test.each([
  ["reads them", "/7/details/view", "Mill Works"],
  ["reads them on a phone", "/7/details/view", "Mill Works", 390],
  ["is refused an edit", "/7/details/address/edit", "Access Denied"],
  ["is refused the settings of its applications", "/7/applications/edit", "Access Denied"],
  ["is refused the form for a new one", "/contacts/new", "Access Denied"],
  ["reads who belongs to a group", "/customer-group/3/details/view", "Dairy"],
])("who may not edit customers %s", async (_, path, text, width = 1200) => {
  vi.stubGlobal("innerWidth", width);
  const customers = [mill, { ...mill, id: 8, name: "Dairy", customer_group_id: 3 }];
  const customer_groups = [{ id: 3, name: "Foods" }];
  const details = { customer_name: "Mill Works" };
  const answers = { "/customers/list": { customers, customer_groups, applications }, "7/details": details };
  open(1, path, answers, {}, { getViewAccess: () => false });
  await screen.findByText(text);
  expect(screen.queryByLabelText(/^(Edit|Delete)/)).toBeNull();
  expect(screen.queryByText(/^Delete/)).toBeNull();
});

test.each([
  ["a partner's new user may be given its customers", 57, true],
  ["an end customer's new user has none to be given", 7, false],
])("%s", async (_, id, hasCustomers) => {
  open(1, `/${id}/applications/all/users/add`, {
    "/customers/list": { customers: [mill, north], applications },
    [`${id}/details`]: { customer_name: "Mill", application_details: [{ application_id: 17 }] },
  });
  await screen.findByLabelText("Full Name *");
  expect(textsOf(".user-form label").includes("Customers")).toBe(hasCustomers);
});

test("a stored consent that is no address of a file is no link", async () => {
  open(1, "/7/details/view", {
    "customers/list": { customers: [mill], applications },
    "7/details": { customer_type: [5], client_preferences: { cto_file_url: "javascript:alert(1)" } },
    "things/list": { things: [{ id: 1, name: "Stack", category: 21 }] },
  });
  await screen.findByText("Other Details");
  expect(textsOf(".facts > *")).toContain("CTONA");
});

test("a partner's applications are told with what it sells of each, and a pen leads to their settings", async () => {
  const air = { ...machines, id: 6, name: "Air" };
  const sold = { 6: { plan_ids: [2] }, 16: { plan_ids: [3] } };
  open(1, "/57/applications/view", {
    "/customers/list": { customers: [{ ...north, applications: [17] }], applications: [machines, air] },
    "57/details": {
      customer_type: [2],
      application_details: [{ application_id: 17, application_name: "IoT Platform", applications: sold }],
    },
    "applications/list": { applications: [machines, air] },
  });
  await screen.findByLabelText("Edit IoT Platform");
  expect(textsOf(".application-resold, .application-plan strong")).toEqual([
    "Air",
    "Advance",
    "Machines",
    "Premium",
  ]);
  await press("Edit IoT Platform");
  expect(address()).toBe("/57/applications/edit?current_edit_id=17");
});
