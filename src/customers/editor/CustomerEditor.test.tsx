import { act, fireEvent, screen, waitFor } from "@testing-library/react";
import { afterEach, expect, test, vi } from "vitest";
import { tellLostAnswer } from "@/data/requests/lost-answers";
import { showToastsWith } from "@/data/toast";
import { choose, entriesIn, press, textsOf, type } from "@/kit/fake-user";
import {
  address,
  applications,
  attach,
  holdFiles,
  machines,
  mill,
  names,
  north,
  open,
  png,
} from "../fixtures";

afterEach(() => vi.unstubAllGlobals());

const toast = vi.fn<Parameters<typeof showToastsWith>[0]>();
showToastsWith(toast);
const told = (...words: string[]) => waitFor(() => expect(toast.mock.lastCall).toEqual(words));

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
  await screen.findByDisplayValue("Mill");
  const asked = textsOf(".customer-edit-dialog label");
  const ofAll = ["Customer Type *", "Account Type", "Zoho Customer", "Logo", "Territory"];
  expect(asked).toEqual(expect.arrayContaining(ofAll));
  const ofSome = ["Max Device Count *", "Sales Owner", "Customer Success", "Hide end customers"];
  expect(asked.filter((label) => ofSome.includes(label))).toEqual(own);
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
  await screen.findByDisplayValue("Northfield");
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
  await waitFor(() => expect(screen.queryByDisplayValue("Northfield")).toBeNull());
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
  await screen.findByText("Mill");
  await press("Actions for Mill");
  fireEvent.click(await screen.findByText("Edit", { selector: "[role=menuitem] *" }));
  await screen.findByDisplayValue("Mill");
  fireEvent.click(screen.getAllByText("Close").at(-1)!);
  await waitFor(() => expect(document.querySelector("#customer_view_form")).toBeNull());
  fireEvent.click(screen.getByText("Dairy"));
  await screen.findByLabelText("Edit Details");
  await press("Edit Details");
  await screen.findByDisplayValue("Dairy");
  fireEvent.click(screen.getAllByText("Close").at(-1)!);
  await waitFor(() => expect(screen.queryByDisplayValue("Dairy")).toBeNull());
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
