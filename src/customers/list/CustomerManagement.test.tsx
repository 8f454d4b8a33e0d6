import { useEffect } from "react";
import { act, fireEvent, render, screen, waitFor } from "@testing-library/react";
import { MemoryRouter } from "react-router";
import { delay } from "es-toolkit";
import { afterEach, expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { fakeAnswers } from "@/data/requests/fake-answers";
import { tellLostAnswer } from "@/data/requests/lost-answers";
import { showToastsWith } from "@/data/toast";
import { choose, entriesIn, isDialogOpen, offered, press, textsOf, type } from "@/kit/fake-user";
import { spreadsheetFile } from "@/kit/files/spreadsheet";
import { PageAt } from "@/kit/PageAt";
import { phone } from "@/phone";
import { CustomerManagement } from "./CustomerManagement";

afterEach(() => vi.unstubAllGlobals());

const toast = vi.fn<Parameters<typeof showToastsWith>[0]>();
showToastsWith(toast);
const told = (...words: string[]) => waitFor(() => expect(toast.mock.lastCall).toEqual(words));

const applications = [{ id: 16, name: "Machines" }];
const mill = {
  id: 7,
  name: "Mill",
  vendor_id: 1,
  account_type: "production",
  customer_type: [5],
  applications: [16],
  user_count: 2,
  thing_count: 3,
  device_count: 4,
  territory_id: 3,
  sales_owner_users: [8],
};
const north = { id: 57, name: "Northfield", vendor_id: 1, is_vendor: 1, account_type: "production" };

const machines = {
  id: 16,
  name: "Machines",
  plans: [
    { plan_id: 2, plan_name: "Advance", plan_description: "For many" },
    { plan_id: 3, plan_name: "Premium", plan_description: "For all" },
  ],
};

/** Files are stored only after this. */
let storage: Promise<void>;

/** Where the page has been, below the application's root. */
let addresses: string[] = [];
/** What the menu does, too. */
let goTo: (path: string) => void;

/** As in the application, the list comes back as it was left. */
function Page({ history, ...page }: PageProps) {
  const { pathname, search } = page.location;
  useEffect(() => void addresses.push(pathname + search), [pathname, search]);
  useEffect(() => void (goTo = history.push));
  const returnTo = (path: string) =>
    history.returnTo(addresses.findLast((left) => left.split("?")[0] === path) ?? path);
  return <CustomerManagement {...page} history={{ ...history, returnTo }} />;
}
const address = () => addresses.at(-1)!.replace(/^\/[^/]+\/customer-management/, "");

/** The page at an address of its own. `changed` is what the platform answers once something was stored. */
function open(client_id: number, path: string, answers: Record<string, object>, changed = {}, more = {}) {
  addresses = [];
  storage = Promise.resolve();
  const platform = fakeAnswers(answers);
  let asked: string[] = [];
  vi.stubGlobal("fetch", async (address: string, request: RequestInit = { method: "GET" }) => {
    // A file takes longer than the page to draw that it is on its way.
    if (request.body instanceof FormData)
      return Promise.all([storage, delay(20)]).then(() => new Response(null, { status: 204 }));
    if (/customers\/list|\.xlsx$/.test(address))
      asked.push(address.replace(/.*(?=\/c(lients|ustomer-add))/, ""));
    const answer = await platform.fetch(address, request);
    const { status } = (await answer.clone().json()) as { status: string };
    if (request.method !== "GET" && status === "success") Object.assign(answers, changed);
    return answer;
  });
  const isOwner = client_id === 1;
  const page = {
    client_id,
    client_name: "Kelvra",
    application_id: isOwner ? 12 : 17,
    logged_in_user_client_id: client_id,
    logged_in_user_role_type: 1,
    enabled_features: [],
    user_preferences: { timezone: "Asia/Dubai", currency: "aed", time_format: "12_hr" },
    getViewAccess: () => true,
    t: (key: string) => key,
    match: { params: {} },
    ...more,
  } as unknown as PageProps;
  const start = `/${isOwner ? "kelvra-x" : "iot-platform"}/customer-management${path}`;
  render(<PageAt Page={Page} start={start} {...page} />, { wrapper: MemoryRouter });
  return {
    ...platform,
    /** Which customers and sample files were asked for since the last time. */
    asked() {
      const taken = asked;
      asked = [];
      return taken;
    },
  };
}

/** Who is in the list. */
const names = () => textsOf(".ant-table-row strong");
const problems = () => textsOf("[role=alert] p");
/** What the open customer's overview says under this name. */
const fact = (name: string) => screen.queryByText(name, { selector: "dt" })?.nextElementSibling?.textContent;

test("customers that can't be loaded are no empty list, and no answer to a new filter", async () => {
  const failure = { status: "failure", message: "Too busy." };
  const answers: Record<string, object> = { "customers/list": failure };
  const platform = open(1, "", answers);
  await screen.findByText(/Too busy/);
  const counts = { user_count: 9, thing_count: 1, device_count: 2 };
  answers["customers/list"] = { customers: [{ ...north, ...counts }, mill], applications };
  await press("Try again");
  const all = ["Mill", "Northfield *"];
  await waitFor(() => expect(names()).toEqual(all));
  const sortBy = (title: string) => fireEvent.click(screen.getAllByText(title, { selector: "th *" })[0]!);
  for (const [title, sorted] of [
    ["Things", all.toReversed()],
    ["Users", all],
    ["Devices", all.toReversed()],
    ["Customer Name", all],
  ] as const) {
    sortBy(title);
    expect({ title, names: names() }).toEqual({ title, names: sorted });
  }
  expect(platform.asked()).toEqual(["/clients/1/customers/list", "/clients/1/customers/list"]);

  answers["customers/list"] = failure;
  await choose("Partner", "Northfield");
  await waitFor(() => expect(problems()).toEqual(["This list could not be loaded. Too busy."]));
  answers["customers/list"] = { customers: [{ ...mill, id: 8, name: "Dairy", vendor_id: 57 }], applications };
  await press("Try again");
  await waitFor(() => expect(names()).toEqual(["Dairy"]));
  expect(problems()).toEqual([]);
  const ofPartner = "/clients/1/customers/list?account_type=production&vendors=57";
  expect(platform.asked()).toEqual([ofPartner, ofPartner, "/clients/1/customers/list"]);

  // Partners alone are of any account type, and who was chosen before narrows nothing any more.
  await choose("Customers", "Dairy");
  expect(platform.asked()).toEqual([`${ofPartner}&clients=[8]`]);
  const trial = { ...north, id: 58, name: "Eastfield", account_type: "sandbox" };
  answers["customers/list"] = { customers: [north, trial], applications };
  await press("Partners Only");
  await waitFor(() => expect(names()).toEqual(["Eastfield *", "Northfield *"]));
  expect(platform.asked()).toEqual(["/clients/1/customers/list?vendor_only=true"]);
  answers["customers/list"] = { customers: [mill], applications };
  fireEvent.click(screen.getByText("All Customers"));
  await waitFor(() => expect(names()).toEqual(["Mill"]));
  expect(platform.asked()).toEqual(["/clients/1/customers/list?account_type=production"]);
});

test("who may not see the customers reads why", async () => {
  open(57, "", { "customers/list": { status: 403, message: "Your access has ended." } });
  await screen.findByText("Your access has ended.");
  expect(screen.queryByText("New Customer")).toBeNull();
});

test("who has no customers is asked to add some, and not who has none of the chosen kind", async () => {
  const answers = {
    "applications=[16]": { customers: [] },
    "/customers/list": { customers: [] as object[] },
  };
  open(57, "", answers);
  const invitation = await screen.findByText(/^No Customers! Please add/);
  Object.assign(answers["/customers/list"], { customers: [mill], applications });
  await act(async () => tellLostAnswer());
  await screen.findByText("Mill");
  await choose("Applications", "Machines");
  await screen.findByText("No customer matches.");
  expect(invitation.isConnected).toBe(false);
});

test("a customer that was renamed and rated, with a new logo, has its new name in drawer and list, and keeps the rest", async () => {
  const info = {
    customer_name: "Mill",
    customer_type: [5],
    account_type: "production",
    client_time_zone: "Asia/Kolkata",
    client_currency: "inr",
    client_time_format: "24_hr",
    address_corp: { city: "Pune" },
    address_site: { city: "Satara" },
    client_logo: "https://files.example/mill.png",
    rating: 4,
    application_details: [{ application_id: 16, plan_id: 2, template_id: 17, alert_delivery_media: ["sms"] }],
  };
  const trial = { ...mill, id: 6, name: "Trial", account_type: "sandbox" };
  const answers = {
    "customers/list": { customers: [mill, trial], applications },
    "7/details": info,
    "applications/list": { applications: [machines] },
    "upload?app=kelvra": { data: { url: "https://files.example", fields: {} } },
  };
  const platform = open(1, "", answers, {
    "customers/list": { customers: [{ ...mill, name: "Mill Works" }, trial], applications },
    "7/details": { ...info, customer_name: "Mill Works" },
  });
  fireEvent.click(await screen.findByText("Mill"));
  await screen.findByText("Asia/Kolkata");
  await press("Edit customer");
  await screen.findByLabelText("Customer Name *");
  type("Customer Name *", "Mill Works ");
  // Of the site, which comes last.
  type("City", "Wai");
  const logo = () => screen.getByAltText<HTMLImageElement>("Logo").src;
  expect(logo()).toBe(info.client_logo);
  await attach("Logo", ...png);
  await screen.findByText("a.file");
  // It is shown before it is stored.
  expect(logo()).toMatch(/^blob:/);
  fireEvent.click(document.querySelectorAll(".ant-rate [role=radio]")[1]!);
  await press("Save Changes");
  await screen.findByText("Mill Works", { selector: ".facts *" });
  await told("success", "Industry updated successfully: Mill Works");
  expect(platform.taken()).toEqual([
    [
      "/customers/7/edit",
      {
        ...info,
        customer_name: "Mill Works",
        address_site: { city: "Wai" },
        client_logo: expect.stringMatching(/^https?:\/\/.+\/\d+\.file$/),
        rating: 2,
        category: "",
        zoho_id: "",
        territory_id: 3,
        sales_owner_users: [8],
        client_preferences: {},
        application_details: [
          {
            application_id: 16,
            plan_id: 2,
            template_id: 17,
            max_users: null,
            feature_list: [],
            applications: [],
            alert_delivery_media: ["sms"],
          },
        ],
      },
    ],
  ]);
  expect(textsOf("#customer_view_form h2")).toEqual(["Mill Works (ID: 7)"]);
  await press("Close");
  // The list still is that of the real accounts.
  expect(names()).toEqual(["Mill Works"]);
});

/** Chooses a file at the button of this name. */
async function attach(button: string, type: string, start: readonly number[]) {
  const choice = await screen.findByLabelText(button);
  const files = [new File([new Uint8Array(start)], "a.file", { type })];
  fireEvent.change(choice.parentElement!.querySelector("input")!, { target: { files } });
}
/** Files stay on their way until what it gives is called. */
function holdFiles() {
  let store = () => {};
  storage = new Promise((resolve) => (store = resolve));
  return () => store();
}
const png = ["image/png", [0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]] as const;

test("a rider's new pictures stand in the drawer once they are saved, and the other sides stay", async () => {
  const sides = { front: "https://files.example/old.png", back: "https://files.example/back.png" };
  const infoWith = (aadhar: object, driving_licence?: object) => ({
    customer_name: "Ria",
    contact_details: [{ contact_id: 4, first_name: "Ria", mobile_no: ["+911"], aadhar, driving_licence }],
  });
  const answers = {
    "customers/list": { customers: [{ id: 9, name: "Ria", vendor_id: 2067 }] },
    "9/details": infoWith(sides),
    "documents/edit": { status: "failure", message: "Not readable." },
    "upload?app=kelvra": { data: { url: "https://files.example", fields: {} } },
  };
  const renewed = { ...sides, front: "https://files.example/new.png" };
  const stored = { front: "https://files.example/licence.png", back: "https://files.example/rules.png" };
  const platform = open(2067, "/9/details/view", answers, { "9/details": infoWith(renewed, stored) });
  const pictures = (within: string) =>
    [...document.querySelectorAll<HTMLImageElement>(`${within} img`)].map(({ src }) => src);
  await waitFor(() => expect(pictures(".customer-overview")).toEqual(Object.values(sides)));
  expect(platform.asked()).toEqual([
    "/clients/2067/customers/list?user_details=true",
    "/clients/2067/customers/list?account_type=all&clients=9&user_details=true",
  ]);
  await press("Edit Documents");
  const uploaded = (side: string) =>
    expect.stringMatching(new RegExp(`^https://files\\.example/.*/${side}_.*\\.png$`));
  const aadhar = { front: uploaded("aadhar_front"), back: "https://files.example/newer.png" };
  const licence = { front: uploaded("driving_front"), back: uploaded("driving_back") };
  const isClosed = () => screen.getByText("Save Changes").closest("button")!.disabled;
  const store = holdFiles();
  await attach("Replace: Aadhaar Card, front", ...png);
  await waitFor(() => expect(pictures("#doc_upload_form")).not.toContain(sides.front));
  await waitFor(() => expect(isClosed()).toBe(true));
  store();
  await waitFor(() => expect(pictures("#doc_upload_form")).toEqual([aadhar.front, sides.back]));
  // The rider replaces the other side himself.
  Object.assign(answers, { "9/details": infoWith({ ...sides, back: aadhar.back }) });
  await attach("Select File: Driving License, front", ...png);
  await waitFor(() => expect(pictures("#doc_upload_form")).toContainEqual(licence.front));
  await attach("Select File: Driving License, back", ...png);
  await waitFor(() => expect(pictures("#doc_upload_form")).toContainEqual(licence.back));
  await press("Save Changes");
  await told("error", "Not readable.");
  expect(pictures("#doc_upload_form")).toHaveLength(4);
  answers["documents/edit"] = { status: "success", message: "" };
  await press("Save Changes");
  const shown = [renewed.front, renewed.back, stored.front, stored.back];
  await waitFor(() => expect(pictures(".customer-overview")).toEqual(shown));
  expect(toast).toHaveBeenCalledWith("success", "Document Updated! Ria");
  const sent = [
    "/vendors/2067/clients/9/users/4/documents/edit",
    { aadhar, aadhar_verified: 1, driving_licence: licence, dl_verified: 1 },
  ];
  expect(platform.taken()).toEqual([sent, sent]);
});

test("a partner's new customer is listed whatever was searched for, and it is told that its user was refused", async () => {
  const own = {
    customer_type: [2],
    application_details: [{ application_id: 17, alert_delivery_media: ["email", "sms"] }],
  };
  const answers = {
    "customers/list": { customers: [{ ...mill, vendor_id: 57 }], applications },
    "57/details": own,
    "applications/list": { applications: [machines], templates: [{ id: 17, application_id: 16 }] },
    "70/applications/16/users/roles/list": { roles_list: [{ id: 6, role_type: 1 }] },
    "customers/add": { new_customer_id: 70 },
    "users/new": { status: "failure", message: "This address is taken." },
  };
  const platform = open(57, "?search=Mill", answers, {
    "customers/list": {
      customers: [
        { ...mill, vendor_id: 57 },
        { id: 70, name: "Dairy" },
      ],
      applications,
    },
  });
  await screen.findByText("Mill");
  await press("New Customer");
  await screen.findByLabelText("Customer Name *");
  type("Customer Name *", "Dairy ");
  type("Full Name", "Ann Lee");
  type("Email", "ann@example.com");
  const entered = (label: string) => screen.getByLabelText<HTMLInputElement>(label).value;
  expect([entered("Full Name"), entered("Email")]).toEqual(["Ann Lee", "ann@example.com"]);
  await press("Continue");
  await press("Premium");
  // Only the owner has add-ons to give.
  expect(textsOf(".plan-selector h4")).toEqual(["Select Plan *"]);
  // While it still turns, the button takes no press.
  await waitFor(() => expect(document.querySelector(".ant-btn-loading")).toBeNull());
  await press("Add Customer");
  await screen.findByText("Customer added successfully");
  screen.getByText(/This address is taken/, { selector: ".customer-added *" });
  const noAddress = { country: "", state: "", city: "", address: "", pin_code: "" };
  expect(platform.taken()).toEqual([
    [
      "/customers/add",
      {
        customer_name: "Dairy",
        customer_type: [5],
        category: "",
        application_details: [
          {
            application_id: 16,
            plan_id: 3,
            template_id: 17,
            max_users: null,
            feature_list: [],
            alert_delivery_media: ["email", "sms"],
          },
        ],
        address_corp: noAddress,
        address_site: noAddress,
        client_time_zone: "Asia/Dubai",
        client_currency: "aed",
        client_time_format: "12_hr",
        territory_id: 0,
      },
    ],
    [
      "/clients/70/users/new",
      {
        contact_id: null,
        first_name: "Ann Lee",
        last_name: "",
        email: "ann@example.com",
        mobile_no: "",
        designation: "",
        application_details: [{ application_id: 16, role_id: 6, reports_to: 0 }],
        applications: [16],
        industries: [],
        industry_sets: [],
        things: "*",
        territory_ids: [],
      },
    ],
  ]);
  await press("Close");
  await waitFor(() => expect(names()).toEqual(["Dairy", "Mill"]));
});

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

test("on a phone a partner finds one customer alone, and adds others in either way", async () => {
  vi.stubGlobal("innerWidth", 390);
  const dairy = { ...mill, id: 8, name: "Dairy" };
  const platform = open(57, "", {
    "clients=8": { customers: [dairy], applications },
    "/clients/57/customers/list": { customers: [mill, dairy], applications },
  });
  await screen.findByText("Mill");
  platform.asked();
  await press("Filters");
  await choose("Filter by Customer", "Dairy");
  await waitFor(() => expect(textsOf(".row-card-title")).toEqual(["Dairy"]));
  expect(platform.asked()).toEqual(["/clients/57/customers/list?clients=8"]);
  for (const [way, path] of [
    ["Quick Add", "/contacts/new?quick_add=true"],
    ["Detailed Addition", "/contacts/new"],
  ]) {
    await press("Add");
    await press(way!);
    expect(address()).toBe(path);
    await press("Close");
  }
  expect(textsOf(".row-card-title")).toEqual(["Dairy"]);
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

test("a filter still holds after a customer was deactivated, until all are cleared or its last customer is deleted", async () => {
  const dairy = { ...mill, id: 8, name: "Dairy", vendor_id: 57 };
  const trial = { ...mill, id: 9, name: "Trial", account_type: "sandbox" };
  const answers = {
    "vendors=57": { customers: [dairy], applications },
    "sales_owner_users=[8]": { customers: [mill], applications },
    "applications/12/users/list": {
      user_details: [{ contact_id: 8, first_name: "Olive", last_name: "Hart" }],
    },
    "list?account_type=production": { customers: [north, mill, dairy], applications },
    "/customers/list": { customers: [north, mill, dairy, trial], applications },
  };
  const platform = open(1, "", answers, {
    "vendors=57": { customers: [{ ...dairy, status: "inactive" }], applications },
  });
  await screen.findByText("Mill");
  await choose("Partner", "Northfield");
  await waitFor(() => expect(names()).toHaveLength(1));
  // So it does when the list is renewed after a lost answer, and when that fails, too.
  const reply: object = answers["vendors=57"];
  for (const [status, told] of [
    ["failure", ["This list could not be loaded. Too busy."]],
    ["success", []],
  ]) {
    Object.assign(reply, { status, message: "Too busy." });
    await act(async () => tellLostAnswer());
    await waitFor(() => expect(problems()).toEqual(told));
    expect(names()).toEqual(["Dairy"]);
  }
  await press("Actions for Dairy");
  await press("Deactivate");
  await press("Ok");
  await screen.findByText("Inactive", { selector: ".ant-table-row *" });
  expect(platform.taken()).toEqual([["/customers/8/deactivate"]]);
  expect(names()).toEqual(["Dairy"]);
  type("Search by Customer Name", "Dairy");
  await press("Clear All Filters");
  await waitFor(() => expect(names()).toEqual(["Dairy", "Mill", "Northfield *"]));
  await choose("Sales Owner", "Olive Hart");
  await waitFor(() => expect(names()).toEqual(["Mill"]));
  answers["sales_owner_users=[8]"].customers = [];
  await choose("Customer Status", "Active");
  const archived = { ...mill, id: 10, status: "archived" };
  answers["/customers/list"].customers = [north, dairy, archived, trial];
  await press("Actions for Mill");
  await press("Delete");
  await press("Ok");
  await waitFor(() => expect(names()).toEqual(["Dairy", "Northfield *"]));
});

test("a customer that is deleted in its drawer on a phone is gone from the list, unless that was refused", async () => {
  vi.stubGlobal("innerWidth", 390);
  const customers = [mill, { ...mill, id: 8, name: "Dairy" }];
  const deletion = { status: "failure", message: "It has things." };
  const answers: Record<string, object> = {
    "customers/list": { customers, applications },
    "7/details": { customer_name: "Mill" },
    "8/details": { customer_name: "Dairy" },
    "7/delete": deletion,
  };
  const platform = open(1, "/7/details/view", answers);
  await screen.findByLabelText("Delete customer");
  const remove = async () => {
    await press("Delete customer");
    await screen.findAllByText("Do you want to delete Mill ?");
    await press("Ok");
  };
  await remove();
  await told("error", "It has things.");
  expect(textsOf("#customer_view_form h2")).toEqual(["Mill ID: 7"]);
  expect(platform.taken()).toEqual([["/customers/7/delete"]]);
  deletion.status = "success";
  answers["customers/list"] = { customers: customers.slice(1), applications };
  await remove();
  await waitFor(() => expect(document.querySelector("#customer_view_form")).toBeNull());
  expect(platform.taken()).toEqual([["/customers/7/delete"]]);
  await waitFor(() => expect(textsOf(".row-card-title")).toEqual(["Dairy"]));
  fireEvent.click(screen.getByText("Dairy"));
  await screen.findByLabelText("Back");
  await press("Back");
  expect(document.querySelector("#customer_view_form")).toBeNull();
});

test("nobody deletes a customer by a slip of the finger while editing it on a phone", async () => {
  vi.stubGlobal("innerWidth", 390);
  open(1, "/7/details/address/edit", {
    "/customers/list": { customers: [mill], applications },
    "7/details": { customer_name: "Mill", customer_type: [5] },
  });
  await screen.findByLabelText("Customer Name *");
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
  screen.getByLabelText("40 Devices of Mill");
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
  ["add", "IndustryManagement:Add", [false, 0]],
  ["edit", "IndustryManagement:Edit", [true, 1]],
])("who may only %s customers is offered that in the list", async (_, right, offered) => {
  const getViewAccess = (keys: string[]) => keys.includes(right);
  open(1, "", { "/customers/list": { customers: [mill], applications } }, {}, { getViewAccess });
  await screen.findByText("Mill");
  const isClosed = screen.getByText("New Customer").closest("button")!.disabled;
  expect([isClosed, screen.queryAllByLabelText("Actions for Mill").length]).toEqual(offered);
});

test("a search shows its first matches in the own columns, and stands in the address", async () => {
  const customers = Array.from({ length: 12 }, (_, place) => ({
    id: place + 101,
    vendor_id: 57,
    name: `Mill ${place + 10}`,
    thing_count: 0,
  }));
  const table = ["things", "name"].map((dataIndex, order) => ({
    title: "",
    dataIndex,
    order,
    checked: true,
  }));
  const currentUserPreferences = { page_preferences: { customers_list: { table } } };
  open(57, "?search=M", { "customers/list": { customers, applications } }, {}, { currentUserPreferences });
  await waitFor(() => expect(names()).toHaveLength(10));
  expect(textsOf(".ant-table-thead th")).toEqual(["Things", "Customer Name", "Actions"]);
  await press("Next Page");
  expect(names()).toEqual(["Mill 20", "Mill 21"]);
  // Who has turned to it stays there when the list is loaded anew.
  customers[11]!.thing_count = 4;
  await act(async () => tellLostAnswer());
  await screen.findByLabelText("4 Things of Mill 21");
  expect(names()).toEqual(["Mill 20", "Mill 21"]);
  type("Search by Customer Name", "Mill");
  expect(names()[0]).toBe("Mill 10");
  expect(address()).toBe("?search=Mill");
  type("Search by Customer Name", "Dairy");
  screen.getByText("No customer matches.");
  // The menu's entry leads to all of them again.
  await act(async () => goTo("/iot-platform/customer-management"));
  expect(names()).toHaveLength(10);
  // Their order stays, too, when they are loaded anew.
  for (const _press of [1, 2]) fireEvent.click(screen.getAllByText("Things", { selector: "th *" })[0]!);
  expect(names()[0]).toBe("Mill 21");
  customers[11]!.thing_count = 5;
  await act(async () => tellLostAnswer());
  await screen.findByLabelText("5 Things of Mill 21");
  expect(names()[0]).toBe("Mill 21");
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

test.each([
  ["a real account", 1, "production", ["Sales Owner", "Customer Success"]],
  ["a trial", 1, "sandbox", ["Max Device Count *"]],
  ["a partner's trial, whose limit is the partner's own", 57, "sandbox", []],
])("staff are asked only for what belongs to %s", async (_, vendor_id, account_type, own) => {
  open(1, "/7/details/address/edit", {
    "/customers/list": { customers: [{ ...mill, vendor_id, account_type }], applications },
    "7/details": {
      ...{ customer_name: "Mill", customer_type: [5], account_type },
      client_preferences: { max_device_count: 12 },
    },
    "57/details": { customer_type: [2], account_type: "sandbox" },
    "applications/list": { applications: [machines] },
  });
  await screen.findByLabelText("Customer Name *");
  const shared = ["Customer Name *", "Customer Type *", "Account Type", "Zoho Customer", "Logo", "Territory"];
  const asked = textsOf(".customer-edit-dialog label");
  expect(asked.slice(0, asked.indexOf("Time Zone")).toSorted()).toEqual([...shared, ...own].toSorted());
  const [limit] = screen.queryAllByLabelText<HTMLInputElement>("Max Device Count *");
  expect(limit?.value).toBe(own.includes("Max Device Count *") ? "12" : undefined);
});

test("a customer's form begins with all that is stored, and keeps what is entered", async () => {
  const address = (city: string) => ({
    country: "India",
    state: "MH",
    city,
    address: `4 ${city} Road`,
    pin_code: "411007",
  });
  const catalogue = { status: "failure", message: "Too busy.", applications: [machines] };
  const list = { customers: [mill], applications };
  open(1, "/7/details/address/edit", {
    "/customers/list": list,
    "7/details": {
      customer_name: "Mill",
      customer_type: [5],
      account_type: "production",
      client_time_zone: "Asia/Dubai",
      client_currency: "aed",
      client_time_format: "12_hr",
      zoho_id: 46,
      address_corp: address("Pune"),
      address_site: address("Satara"),
    },
    "zoho-customers/list": {
      zoho_customers: [
        { id: 45, name: "Dairy Ltd" },
        { id: 46, name: "Mill Ltd" },
      ],
    },
    "/clients/1/applications/12/users/list": {
      user_details: [
        { contact_id: 7, first_name: "Sam" },
        { contact_id: 8, first_name: "Olive" },
      ],
    },
    "/clients/1/territories/list": {
      data: [
        { id: 2, name: "Delhi", parent_id: 0 },
        { id: 3, name: "Pune", parent_id: 0 },
      ],
    },
    "applications/list": catalogue,
  });
  await screen.findByText(/Too busy/, { selector: ".customer-edit-dialog *" });
  catalogue.status = "success";
  await press("Try again");
  await screen.findByText("Olive", { selector: ".customer-edit-dialog *" });
  const addressOf = (city: string) => [
    "Country: India",
    "State: MH",
    `City: ${city}`,
    `Address: 4 ${city} Road`,
    "Zipcode: 411007",
  ];
  expect(entriesIn(".customer-edit-dialog")).toEqual([
    "Customer Name *: Mill",
    "Customer Type *: End Customer",
    "Account Type: Production",
    "Zoho Customer: Mill Ltd",
    "Sales Owner: Olive",
    "Customer Success: Select users",
    "Logo: Select FilePNG or JPEG",
    "Territory: Pune",
    "Time Zone: Asia/Dubai",
    "Time Format: 12 hours (06:30 PM)",
    "Currency: Emirati dirham (aed)",
    "Rating: ",
    ...addressOf("Pune"),
    ...addressOf("Satara"),
  ]);
  // What is entered stays while the list is loaded anew behind the form.
  type("Customer Name *", "Mill Works");
  list.customers = [{ ...mill, user_count: 9 }];
  await act(async () => tellLostAnswer());
  await screen.findByLabelText("9 Users of Mill");
  expect(entriesIn(".customer-edit-dialog")[0]).toBe("Customer Name *: Mill Works");
});

test("staff read what a partner's new type changes, and save it with what holds for its end customers", async () => {
  const group = (group_name: string, feature_key: string) => ({
    group_name,
    is_optional: 1,
    feature_list: [{ feature_key, feature_name: group_name, is_optional: 1, is_selected: 1 }],
  });
  const feature_groups = [
    group("Firmware", "FirmwareManagement:FirmwareManagement"),
    group("Rental", "ThingsRental:ThingsRental"),
  ];
  const platformApplication = { id: 17, name: "IoT Platform", features: { feature_groups } };
  const platform = open(1, "/57/details/view", {
    "/customers/list": { customers: [north], applications },
    "57/details": {
      customer_name: "Northfield",
      customer_type: [2],
      account_type: "production",
      application_details: [
        {
          application_id: 17,
          template_id: 1,
          features_list: ["FirmwareManagement:FirmwareManagement"],
          applications: { 16: { plan_ids: [3], template_ids: [17] } },
        },
      ],
    },
    "applications/list": {
      applications: [platformApplication, machines],
      templates: [{ id: 17, application_id: 16 }],
    },
  });
  await screen.findByLabelText("Edit customer");
  await press("Edit customer");
  await screen.findByLabelText("Customer Name *");
  const told = () => textsOf(".customer-edit-dialog [role=alert] p");
  const changes = ["Added features: Rental", "Plans to sell of Machines: Advance"];
  // Tried, taken back, and chosen.
  for (const expected of [changes, [], changes]) {
    await choose("Customer Type *", "Rental Partner");
    expect(told()).toEqual(expected);
  }
  await press("Hide end customers");
  await press("Update end customers too");
  await press("Save Changes");
  await waitFor(() => expect(screen.queryByLabelText("Customer Name *")).toBeNull());
  const feature_list = ["FirmwareManagement:FirmwareManagement", "ThingsRental:ThingsRental"];
  const sold = { 16: { plan_ids: [2], template_ids: [17] } };
  expect(platform.taken()).toMatchObject([
    [
      "/customers/57/edit",
      {
        customer_name: "Northfield",
        customer_type: [2, 4],
        hide_end_customers: true,
        update_end_customers: true,
        application_details: [{ application_id: 17, feature_list, applications: sold }],
      },
    ],
  ]);
});

test("a user limit is saved only while it leaves room for the users that there are, and again after a refusal", async () => {
  const edit = { status: 403, message: "Not your customer." };
  const entry = { application_id: 16, plan_id: 2, template_id: 17, max_users: 10, alert_delivery_media: [] };
  const user = (contact_id: number) => ({ contact_id, is_user: 1, application_subscribed: [16] });
  const platform = open(392, "/7/applications/edit", {
    "/customers/list": { customers: [{ ...mill, vendor_id: 392 }], applications },
    "7/details": {
      customer_name: "Mill",
      customer_type: [5],
      application_details: [entry],
      contact_details: [user(1), user(2)],
    },
    "7/edit": edit,
    "applications/list": { applications: [machines] },
  });
  await screen.findByLabelText("Maximum Users");
  type("Maximum Users", "1");
  const limit = screen.getByLabelText<HTMLInputElement>("Maximum Users");
  fireEvent.blur(limit);
  await screen.findAllByText(/^Subscription value cannot be less/);
  await press("Ok");
  expect(limit.value).toBe("10");
  type("Maximum Users", "1");
  await press("Save");
  expect(platform.taken()).toEqual([]);
  type("Maximum Users", "2");
  await press("Premium");
  await press("Save");
  await screen.findByText("Not your customer.", { selector: ".application-settings *" });
  Object.assign(edit, { status: "success" });
  await press("Save");
  await waitFor(() => expect(document.querySelector(".application-settings")).toBeNull());
  const sent = ["/customers/7/edit", { application_details: [{ max_users: 2, plan_id: 3 }] }];
  expect(platform.taken()).toMatchObject([sent, sent]);
});

test("customers are merged into the chosen one, after the others were named, and again after a refusal", async () => {
  const customers = ["Dairy", "Farm", "Barn", "Yard"].map((name, place) => ({
    ...mill,
    id: place + 8,
    name,
    vendor_id: 57,
  }));
  const list = { customers: [mill, north, ...customers], applications, vendors: [{ id: 57 }] };
  const answers = { "customers/list": list };
  const merge = { status: "failure", message: "Not both." };
  const platform = open(1, "", { ...answers, "customers/merge": merge });
  await screen.findByText("Mill");
  // Who is gone can't be merged any more.
  await press("Select Yard");
  await press("Actions for Yard");
  await press("Delete");
  list.customers = [mill, north, ...customers.slice(0, 3)];
  await press("Ok");
  await waitFor(() => expect(names()).toHaveLength(5));
  expect(platform.taken()).toEqual([["/customers/11/delete"]]);
  // All at once are those that a search has found, and not the partners who stay in sight,
  type("Search by Customer Name", "Mill");
  expect(names()).toEqual(["Mill", "Northfield *"]);
  fireEvent.click(document.querySelector("th [type=checkbox]")!);
  screen.getByText("1 Customers Selected");
  await press("Deselect All");
  type("Search by Customer Name", "Nobody");
  expect(names()).toEqual(["Northfield *"]);
  screen.getByText("No customer matches.");
  type("Search by Customer Name", "");
  // and those of one partner.
  fireEvent.click(document.querySelector("th [type=checkbox]")!);
  screen.getByText("3 Customers Selected");
  await press("Deselect All");
  await press("Select Dairy");
  // Who is ticked stays so while others are searched for.
  type("Search by Customer Name", "Farm");
  await press("Select Farm");
  type("Search by Customer Name", "");
  await press("Select Barn");
  // Another partner's is none of them.
  expect(screen.getByLabelText<HTMLInputElement>("Select Mill").disabled).toBe(true);
  await press("Show Selected Only");
  expect(names()).toEqual(["Dairy", "Farm", "Barn"]);
  await press("Merge Customers");
  await press("Cancel");
  await waitFor(() => expect(isDialogOpen()).toBe(false));
  await press("Merge Customers");
  screen.getByText("3 selected");
  await press("Merge");
  await told("error", "Please select a primary customer!");
  expect(platform.taken()).toEqual([]);
  await choose("Primary customer", "Farm");
  expect(offered()).toEqual(["Dairy", "Farm", "Barn"]);
  expect(screen.getByText(/^Will be deleted/).textContent).toBe("Will be deleted: Dairy, Barn");
  await press("Merge");
  await told("error", "Not both.");
  merge.status = "success";
  list.customers = [mill, north, customers[1]!];
  await press("Merge");
  await told("success", "Customer merge successful! Farm");
  const sent = ["/vendors/57/customers/merge", { primary_customer_id: 9, customer_ids: [8, 9, 10] }];
  expect(platform.taken()).toEqual([sent, sent]);
  await waitFor(() => expect(names()).toEqual(["Farm", "Mill", "Northfield *"]));
  // Who is gone can't be chosen any more either.
  fireEvent.mouseDown(screen.getByLabelText("Customers", { selector: "input" }));
  expect(offered()).toEqual(["Farm", "Mill"]);
});

test("the owner adds a customer for a partner as that one sells", async () => {
  const catalogue = {
    status: "failure",
    message: "Too busy.",
    applications: [machines],
    templates: [{ id: 17, application_id: 16 }],
  };
  const platform = open(1, "/contacts/new", {
    "customers/list": { customers: [north, mill], applications },
    "57/details": {
      customer_type: [2],
      account_type: "sandbox",
      application_details: [
        { application_id: 17, applications: { 16: { plan_ids: [3] } }, alert_delivery_media: ["sms"] },
      ],
    },
    "applications/list": catalogue,
    "customers/add": { new_customer_id: 70 },
  });
  await screen.findByText(/Too busy/);
  catalogue.status = "success";
  await press("Try again");
  await screen.findByLabelText("Customer Name *");
  type("Customer Name *", "Dairy");
  await choose("Customer Type *", "End Customer");
  await screen.findByText("Kelvra");
  // The list behind has a filter of that name.
  fireEvent.mouseDown(screen.getAllByLabelText("Partner", { selector: "input" })[0]!);
  fireEvent.click(await screen.findByTitle("Northfield"));
  await screen.findByText("Sandbox");
  // It reads times and prices as who adds it.
  expect(entriesIn(".add-customer").slice(2, 10)).toEqual([
    expect.stringMatching(/^Partner: Northfield/),
    "Account Type: Sandbox",
    "Zoho Customer: Select Zoho customer",
    "Logo: Select FilePNG or JPEG",
    "Territory: Select territory name",
    "Time Zone: Asia/Dubai",
    "Time Format: 12 hours (06:30 PM)",
    "Currency: Emirati dirham (aed)",
  ]);
  await press("Add Customer");
  await screen.findByText("Customer added successfully");
  expect(platform.taken()).toMatchObject([
    [
      "/customers/add",
      {
        customer_name: "Dairy",
        vendor_id: 57,
        account_type: "sandbox",
        application_details: [{ application_id: 16, plan_id: 3, alert_delivery_media: ["sms"] }],
      },
    ],
  ]);
});

test("a rider is added with address, number and documents, and no plan to choose", async () => {
  const answers = {
    "customers/list": { customers: [{ id: 9, name: "Ria", vendor_id: 2067 }], applications },
    "2067/details": {
      customer_type: [4],
      application_details: [
        { application_id: 17, applications: { 16: { plan_ids: [3] } }, alert_delivery_media: ["sms"] },
      ],
    },
    "applications/list": {
      applications: [{ ...machines, plans: machines.plans.slice(1) }],
      templates: [{ id: 17, application_id: 16 }],
    },
    "roles/list": { roles_list: [{ id: 6, role_type: 1 }] },
    "customers/add": { new_customer_id: 70 },
    "upload?app=kelvra": { data: { url: "https://files.example", fields: {} } },
  };
  const enabled_features = ["UserManagement:Territory"];
  const platform = open(2067, "/contacts/new", answers, {}, { enabled_features });
  await screen.findByLabelText("Customer Name *");
  // Riders have no territory, and neither currency nor time format of their own.
  expect(entriesIn(".add-customer").map((entry) => entry.split(":")[0])).toEqual([
    "Customer Name *",
    "Logo",
    "Time Zone",
    "Full Name",
    "Email",
    "Mobile Number *",
    "Country",
    "State",
    "City",
    "Address",
    "Zipcode",
  ]);
  // Riders are added one by one, and their only address stands beside their name.
  expect(screen.queryByText("Quick Add")).toBeNull();
  expect(screen.queryByText("Address (Optional)")).toBeNull();
  type("Customer Name *", "Sia Roy");
  type("City", "Pune");
  type("Full Name", "Sia Roy");
  type("Mobile Number *", "+919000000009");
  const isClosed = () => screen.getByLabelText<HTMLButtonElement>("Add Customer").disabled;
  const store = holdFiles();
  await attach("Select File: Aadhaar Card, front", ...png);
  await waitFor(() => expect(document.querySelectorAll(".add-customer img")).toHaveLength(1));
  // The picture is shown before it is stored.
  await waitFor(() => expect(isClosed()).toBe(true));
  store();
  await waitFor(() => expect(isClosed()).toBe(false));
  await attach("Select File: Aadhaar Card, back", ...png);
  await waitFor(() => expect(document.querySelectorAll(".add-customer img")).toHaveLength(2));
  await attach("Logo", ...png);
  fireEvent.click(await screen.findByLabelText("Remove a.file"));
  expect(screen.queryByText("a.file")).toBeNull();
  await attach("Logo", ...png);
  await screen.findByText("a.file");
  await waitFor(() => expect(isClosed()).toBe(false));
  await press("Add Customer");
  await screen.findByText("Customer added successfully");
  const [front, back] = ["front", "back"].map((side) =>
    expect.stringMatching(new RegExp(`^https://files\\.example/.*/aadhar_${side}_.*\\.png$`)),
  );
  expect(platform.taken()).toMatchObject([
    [
      "/customers/add",
      {
        customer_name: "Sia Roy",
        customer_type: [5],
        client_logo: expect.stringMatching(/^https?:\/\/.+\/\d+\.file$/),
        address_corp: { city: "Pune" },
        application_details: [{ application_id: 16, plan_id: 3, alert_delivery_media: ["sms"] }],
      },
    ],
    [
      "/clients/70/users/new",
      {
        first_name: "Sia Roy",
        email: "",
        mobile_no: "+919000000009",
        application_details: [{ application_id: 16, role_id: 6 }],
        documents: { aadhar: { front, back, verified: 1 } },
      },
    ],
  ]);
});

test("what is ticked in an application's settings is saved with all that stood there, and stands among its applications then", async () => {
  const entry = {
    application_id: 16,
    plan_id: 2,
    template_id: 17,
    max_users: 10,
    alert_delivery_media: ["email"],
  };
  const ordered = machines.plans.map((plan, place) => ({ ...plan, plan_order: 2 - place }));
  const info = { customer_name: "Mill", customer_type: [5], application_details: [entry] };
  const saved = { ...entry, application_name: "Machines", plan_id: 3, alert_delivery_media: ["whatsapp"] };
  const platform = open(
    1,
    "/7/applications/edit",
    {
      "/customers/list": { customers: [mill], applications },
      "7/details": info,
      "applications/list": {
        applications: [
          { ...machines, plans: ordered },
          { ...machines, id: 6, name: "Air" },
        ],
      },
    },
    { "7/details": { ...info, application_details: [saved] } },
  );
  await screen.findByText("Premium");
  expect(textsOf("#customer_view_form h2")).toEqual(["Application Settings (Mill) "]);
  expect(textsOf(".plan-card")).toEqual(["Premium For all", "Advance For many"]);
  expect(textsOf(".plan-card[aria-pressed=true] strong")).toEqual(["Advance"]);
  const isNothingChosen = () => screen.queryByText("Please select one or more applications !") !== null;
  expect(isNothingChosen()).toBe(false);
  await choose("Select applications *:", "Machines");
  expect(isNothingChosen()).toBe(true);
  await press("Save");
  await told("error", "Please select an application");
  await choose("Select applications *:", "Machines");
  await press("Premium");
  await press("Whatsapp");
  await press("Automated Fuel Delivery");
  fireEvent.click(screen.getByLabelText("Save"));
  // Until it is saved, nobody leaves it.
  fireEvent.click(screen.getAllByLabelText("Close").at(-1)!);
  expect(address()).toBe("/7/applications/edit");
  await waitFor(() => expect(document.querySelector(".application-settings")).toBeNull());
  expect(platform.taken()).toEqual([
    [
      "/customers/7/edit",
      {
        customer_name: "Mill",
        customer_type: [5],
        account_type: "production",
        category: "",
        zoho_id: "",
        territory_id: 3,
        sales_owner_users: [8],
        client_preferences: {},
        fuel_delivery: [{ id: 1804, email: expect.any(String), mobile_no: "" }],
        application_details: [
          {
            ...entry,
            plan_id: 3,
            alert_delivery_media: ["email", "whatsapp"],
            feature_list: [],
            applications: [],
          },
        ],
      },
    ],
  ]);
  await screen.findByText("Whatsapp", { selector: ".application-features *" });
  expect(textsOf(".application-plan strong")).toEqual(["Premium"]);
});

test("an Enterprise plan, which only the owner can change, isn't saved by a partner", async () => {
  const entry = { application_id: 16, plan_id: 17, plan_customizable: true, alert_delivery_media: [] };
  open(57, "/7/applications/edit", {
    "/customers/list": { customers: [{ ...mill, vendor_id: 57 }], applications },
    "7/details": { customer_name: "Mill", customer_type: [5], application_details: [entry] },
    "applications/list": { applications: [machines] },
  });
  await screen.findByText("Enterprise", { selector: ".plan-card *" });
  screen.getByText("Only the platform owner can change an Enterprise plan.");
  expect(screen.getByLabelText<HTMLButtonElement>("Save").disabled).toBe(true);
  await press("Close");
  expect(address()).toBe("/7/applications/view");
});

test("several customers are added at once, from a sheet and by hand, and are still there to be sent again after a refusal", async () => {
  const own = {
    customer_type: [2],
    application_details: [{ application_id: 17, alert_delivery_media: ["email"] }],
  };
  const add = { status: "failure", message: "Name is taken." };
  const list = { customers: [{ ...mill, vendor_id: 57 }], applications };
  const plans = [{ plan_id: 5, plan_name: "Start" }, machines.plans[1]!];
  const catalogue = {
    status: "failure",
    message: "Too busy.",
    // The last one is a partner's own.
    applications: [machines, { id: 6, name: "Air", plans }, { id: 17, name: "IoT Platform" }],
    templates: [
      { id: 17, application_id: 16 },
      { id: 9, application_id: 6 },
    ],
  };
  const platform = open(57, "", {
    "customers/list": list,
    "57/details": own,
    "applications/list": catalogue,
    "customers/add": add,
  });
  await screen.findByText("Mill");
  // Only staff merge customers, and have partners among them.
  expect(screen.queryByLabelText("Select Mill")).toBeNull();
  expect(screen.queryByText("Partners Only")).toBeNull();
  await press("Quick Add");
  await screen.findByText(/Too busy/);
  catalogue.status = "success";
  await press("Try again");
  await screen.findByLabelText("Customer Name 1");
  await press("Excel");
  // The sample has the columns that are asked for here.
  const save = vi.spyOn(phone, "saveFile").mockResolvedValue("opened");
  platform.asked();
  await press("Download a sample excel file");
  expect(platform.asked()).toEqual(["/customer-add-excel/Customers-Application-Plan.xlsx"]);
  await waitFor(() => expect(save.mock.lastCall?.[0]).toBe("customer_addition_sample_excel.xlsx"));
  const upload = async (...customers: string[][]) => {
    const titles = ["Customer Name", "Application", "Plan"];
    const files = [new File([await spreadsheetFile([titles, ...customers], "Customers")], "customers.xlsx")];
    fireEvent.change(document.querySelector("input[type=file]")!, { target: { files } });
    await waitFor(() => expect(document.querySelector(".spreadsheet-picked[aria-busy=false]")).toBeTruthy());
    await press("Upload");
  };
  await upload(["Dairy", "Machines", "Gold"]);
  await screen.findByText("Invalid Plan name at row number 1");
  // It can be mended and picked again.
  await upload(["Dairy", "Machines", "Advance"]);
  const firstName = () => screen.getByLabelText<HTMLInputElement>("Customer Name 1").value;
  await waitFor(() => expect(firstName()).toBe("Dairy"));
  await press("Excel");
  await upload();
  await screen.findByText("The sheet holds no customers.");
  expect(firstName()).toBe("Dairy");
  await press("Add New");
  type("Customer Name 2", "Farm ");
  await choose("Application 2", "Air");
  expect(offered()).toEqual(["Machines", "Air"]);
  screen.getByText("Start");
  await choose("Plan 2", "Premium");
  await press("Add Customers");
  await screen.findByText("Name is taken.");
  add.status = "success";
  list.customers.push({ ...mill, id: 70, name: "Dairy" });
  await press("Add Customers");
  await waitFor(() => expect(screen.queryByLabelText("Customer Name 1")).toBeNull());
  screen.getByText("Customers added successfully");
  const customer = (customer_name: string, application_id: number, template_id: number, plan_id: number) => ({
    customer_name,
    customer_type: [5],
    application_details: [
      {
        application_id,
        plan_id,
        template_id,
        max_users: null,
        feature_list: [],
        alert_delivery_media: ["email"],
      },
    ],
  });
  const sent = ["/customers/add", [customer("Dairy", 16, 17, 2), customer("Farm", 6, 9, 3)]];
  expect(platform.taken()).toEqual([sent, sent]);
  await waitFor(() => expect(names()).toEqual(["Dairy", "Mill"]));
});

test("the boards' consent goes up with a station's customer, and without it nothing is saved", async () => {
  const cto = "https://files.example/cto.pdf";
  const client_preferences = {
    cpcb_category: "Sugar",
    cpcb_category_specific_email: "sugar@board.example",
    cpcb_code: "MH-1",
    cpcb_industry_in_ganga_basin: 0,
    cpcb_user_id: "central",
    cpcb_password: "secret-1",
    spcb_user_id: "state",
    spcb_password: "secret-2",
    spcb_user_long_id: "state-0001",
    spcb_org_name: "Mill Works",
    cto_file_url: cto,
  };
  const policy = {
    status: "failure",
    message: "No storage.",
    data: { url: "https://files.example", fields: {} },
  };
  const platform = open(1, "/7/details/view", {
    "customers/list": { customers: [mill], applications },
    "7/details": {
      customer_name: "Mill",
      customer_type: [5],
      application_details: [{ application_id: 16, plan_id: 2 }],
      client_preferences,
    },
    "applications/list": { applications: [machines] },
    "things/list": { things: [{ id: 1, name: "Stack", category: 21 }] },
    "upload?app=kelvra": policy,
  });
  await screen.findByText("Other Details");
  expect(screen.getByText("Download file").closest("a")!.href).toBe(cto);
  await press("Edit Other Details");
  await screen.findByLabelText("CPCB Code");
  expect(entriesIn(".customer-edit-dialog")).toEqual([
    "CPCB Category: Sugar",
    "CPCB Category Specific Email: sugar@board.example",
    "CPCB Code: MH-1",
    "CPCB Industry in Ganga Basin: No",
    "CPCB User ID: central",
    // Passwords never come onto the page.
    "CPCB Password: ",
    "SPCB User ID (Workflow): state",
    "SPCB Password (Workflow): ",
    "SPCB User Long Id (Workflow): state-0001",
    "SPCB Organization Name (Workflow): Mill Works",
    "CTO: ReplacePDF",
  ]);
  type("CPCB Code", "MH-2");
  await attach("CTO", "application/pdf", [...new TextEncoder().encode("%PDF-1.7")]);
  await screen.findByText("a.file");
  await press("Save Changes");
  await told("error", "No storage.");
  expect(platform.taken()).toEqual([]);
  policy.status = "success";
  await press("Save Changes");
  await waitFor(() => expect(screen.queryByLabelText("CPCB Code")).toBeNull());
  const cto_file_url = expect.stringMatching(/^https?:\/\/.+-a\.file$/);
  const saved = { client_preferences: { ...client_preferences, cpcb_code: "MH-2", cto_file_url } };
  expect(platform.taken()).toEqual([["/customers/7/edit", expect.objectContaining(saved)]]);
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

test("a group shows its members, and leaves them in the list once it is deleted", async () => {
  const members = [7, 8].map((id) => ({
    ...mill,
    id,
    name: id === 7 ? "Mill" : "Dairy",
    customer_group_id: 3,
  }));
  const groups = { customer_groups: [{ id: 3, name: "Foods" }], applications };
  const details = { status: "failure", message: "Too busy." };
  const deletion = { status: "failure", message: "It is in use." };
  const list = { customers: members, ...groups };
  const platform = open(1, "", {
    "customers/list": list,
    "/customer-groups/3/details": details,
    "/customer-groups/3/delete": deletion,
    "/customers/8/details": { customer_name: "Dairy" },
  });
  fireEvent.click(await screen.findByText("Foods"));
  await screen.findByText(/Too busy/);
  details.status = "success";
  await press("Try again");
  await waitFor(() =>
    expect(textsOf("#customer_view_form .ant-table-row strong")).toEqual(["Dairy", "Mill"]),
  );
  await press("Close");
  expect(address()).toBe("");
  fireEvent.click(screen.getByText("Foods"));
  await screen.findByText("Dairy", { selector: "#customer_view_form *" });
  // Each of them is a press away.
  fireEvent.click(screen.getByText("Dairy", { selector: "#customer_view_form *" }));
  expect(address()).toBe("/8/details/view");
  await press("Close");
  fireEvent.click(screen.getByText("Foods"));
  const remove = async () => {
    await press("Delete Group");
    await screen.findAllByText(/^All contacts will be deleted/);
    await press("Ok");
    expect(platform.taken()).toEqual([[expect.stringMatching(/\/customer-groups\/3\/delete$/)]]);
  };
  await remove();
  await screen.findByText("It is in use.");
  expect(address()).toBe("/customer-group/3/details/view");
  deletion.status = "success";
  list.customers = members.map((one) => ({ ...one, customer_group_id: 0 }));
  await remove();
  await waitFor(() => expect(document.querySelector("#customer_view_form")).toBeNull());
  await waitFor(() => expect(names()).toEqual(["Dairy", "Mill"]));
});

test("an edit that was begun in the list leads back there, and one that was begun in the drawer into it", async () => {
  open(1, "", {
    "/customers/list": { customers: [mill, { ...mill, id: 8, name: "Dairy" }], applications },
    "7/details": { customer_name: "Mill", customer_type: [5] },
    "8/details": {
      customer_name: "Dairy",
      customer_type: [5],
      application_details: [{ application_id: 16, application_name: "Machines" }],
    },
    "applications/list": { applications: [machines] },
  });
  const editedName = async () => (await screen.findByLabelText<HTMLInputElement>("Customer Name *")).value;
  await screen.findByText("Mill");
  await press("Actions for Mill");
  fireEvent.click(await screen.findByText("Edit", { selector: "[role=menuitem] *" }));
  expect(await editedName()).toBe("Mill");
  fireEvent.click(screen.getAllByText("Close").at(-1)!);
  await waitFor(() => expect(document.querySelector("#customer_view_form")).toBeNull());
  fireEvent.click(screen.getByText("Dairy"));
  await screen.findByLabelText("Edit Details");
  await press("Edit Details");
  expect(await editedName()).toBe("Dairy");
  fireEvent.click(screen.getAllByText("Close").at(-1)!);
  await waitFor(() => expect(screen.queryByLabelText("Customer Name *")).toBeNull());
  expect(textsOf("#customer_view_form h2")).toEqual(["Dairy (ID: 8)"]);
  fireEvent.click(screen.getByText("Applications", { selector: "#customer_view_form [role=tab]" }));
  fireEvent.click(await screen.findByLabelText("Edit Machines"));
  await screen.findByText("Premium");
  await press("Cancel");
  expect(address()).toBe("/8/applications/view");
});

test("who edits a customer goes on from its details to its applications, and both are saved at once", async () => {
  const entry = { application_id: 16, plan_id: 2, template_id: 17, alert_delivery_media: ["email"] };
  const info = { customer_name: "Mill", customer_type: [5], application_details: [entry], rating: 4 };
  const platform = open(1, "/7/details/address/edit", {
    // It was moved since the list was loaded.
    "clients=7": { customers: [{ ...mill, territory_id: 5 }], applications },
    "/customers/list": { customers: [mill], applications },
    "7/details": info,
    "applications/list": { applications: [machines] },
  });
  await screen.findByLabelText("Customer Name *");
  type("Customer Name *", " ");
  await press("Next");
  await told("error", "Please enter customer name");
  type("Customer Name *", "Mill Works");
  await press("Next");
  expect(address()).toBe("/7/applications/edit");
  await press("Premium");
  // What a colleague has saved meanwhile stays.
  info.rating = 2;
  await press("Save");
  await waitFor(() => expect(address()).toBe("/7/applications/view"));
  const sent = {
    customer_name: "Mill Works",
    rating: 2,
    territory_id: 5,
    application_details: [{ ...entry, plan_id: 3 }],
  };
  expect(platform.taken()).toMatchObject([["/customers/7/edit", sent]]);
});

test("a customer gets another application beside those that it has, and can't lose one that its people use", async () => {
  const [air, energy] = [
    { ...machines, id: 6, name: "Air" },
    { ...machines, id: 4, name: "Energy" },
  ];
  const entry = { application_id: 16, plan_id: 2, template_id: 17, alert_delivery_media: ["email"] };
  const platform = open(
    1,
    "/7/applications/view",
    {
      "/customers/list": { customers: [{ ...mill, applications: [16, 4] }], applications },
      "7/details": {
        customer_name: "Mill",
        customer_type: [5],
        application_details: [entry, { ...entry, application_id: 4, application_name: "Energy" }],
        contact_details: [{ contact_id: 1, is_user: 1, application_subscribed: [16] }],
      },
      "applications/list": {
        applications: [machines, energy, air],
        templates: [{ id: 9, application_id: 6 }],
      },
    },
    {
      "/customers/list": {
        customers: [{ ...mill, applications: [16, 6] }],
        applications: [...applications, { id: 6, name: "Air" }],
      },
    },
  );
  await screen.findByLabelText("Edit Energy");
  await press("Edit Energy");
  await screen.findByText("Premium");
  expect(textsOf(".application-settings .ant-tabs-tab")).toEqual(["Energy", "Machines"]);
  await choose("Select applications *:", "Machines");
  await choose("Select applications *:", "Air");
  fireEvent.click(screen.getByText("Air", { selector: ".ant-tabs-tab *" }));
  await press("Premium");
  await press("Save");
  await waitFor(() => expect(document.querySelector(".application-settings")).toBeNull());
  const sent = [entry, { application_id: 4 }, { application_id: 6, plan_id: 3, template_id: 9 }];
  expect(platform.taken()).toMatchObject([["/customers/7/edit", { application_details: sent }]]);
  await press("Close");
  await screen.findByTitle("Machines, Air");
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

test("a link to a customer who is gone says so, and leads to the others", async () => {
  open(1, "/99/details/view", { "/customers/list": { customers: [mill], applications } });
  await screen.findByText("This customer could not be found.");
  await press("Close");
  expect(address()).toBe("");
  expect(names()).toEqual(["Mill"]);
});
