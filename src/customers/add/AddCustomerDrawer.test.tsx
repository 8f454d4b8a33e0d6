import { fireEvent, render, screen, waitFor } from "@testing-library/react";
import { noop } from "es-toolkit";
import { MemoryRouter } from "react-router";
import { afterEach, expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { fakeAnswers } from "@/data/requests/fake-answers";
import { choose, press, textsOf, type } from "@/kit/fake-user";
import { sampleOffer } from "../editor/sample-offer";
import { AddCustomerDrawer } from "./AddCustomerDrawer";
import { noAdministrator } from "./administrator";
import { AdministratorFields } from "./AdministratorFields";

afterEach(() => vi.unstubAllGlobals());

const owner = {
  client_id: 1,
  client_name: "Kelvra",
  application_id: 12,
  logged_in_user_client_id: 1,
  logged_in_user_role_type: 1,
  enabled_features: ["UserManagement:Territory"],
  user_preferences: { timezone: "Asia/Dubai", currency: "aed", time_format: "12_hr" },
  getViewAccess: () => true,
  t: (key: string) => key,
} as unknown as PageProps;

async function open(answers: Record<string, object>, page = owner) {
  const platform = fakeAnswers({
    "/clients/1/customers/list": { customers: [{ id: 57, name: "Northfield", is_vendor: 1 }] },
    "applications/list": {
      applications: [
        {
          id: 16,
          name: "Machines",
          plans: [
            { plan_id: 2, plan_name: "Advance" },
            { plan_id: 3, plan_name: "Premium" },
          ],
        },
      ],
      templates: [{ id: 17, application_id: 16 }],
    },
    ...answers,
  });
  vi.stubGlobal("fetch", platform.fetch);
  render(<AddCustomerDrawer page={page} onSaved={() => {}} onClose={() => {}} />, { wrapper: MemoryRouter });
  await screen.findByLabelText("Customer Name *");
  type("Customer Name *", "Dairy");
  return platform;
}

const tick = (...names: string[]) => {
  for (const name of names) fireEvent.click(screen.getAllByText(name).at(-1)!);
};

const shownAddresses = () => textsOf(".new-customer-block:not(.is-aside) h4");

/** On a busy machine the button follows what was entered only after a while. */
async function pressOnceReady(name: string) {
  await waitFor(() => expect(screen.getByLabelText<HTMLButtonElement>(name).disabled).toBe(false));
  await press(name);
}

/** To the applications. */
async function goOn() {
  await pressOnceReady("Continue");
  await screen.findByText("Previous");
  // While it still turns, the button takes no press.
  await waitFor(() => expect(document.querySelector(".ant-btn-loading")).toBeNull());
}

test("what staff tick for a new customer is sent, and is there to be sent again after a failure", async () => {
  const addition = { status: "failure", message: "Too busy." };
  const platform = await open({ "customers/add": addition });
  screen.getByText("Please select customer type");
  await choose("Customer Type *", "End Customer");
  // On a wide screen the addresses are behind an entry at the side.
  fireEvent.click(screen.getByText(/^Address Details/, { selector: "nav *" }));
  expect(shownAddresses()).toEqual(["Corporate Address", "Site Address"]);
  // That of the site comes last.
  type("City", "Satara");
  // Its first user couldn't be added without an address or number.
  type("Full Name", "Ann Lee");
  const problems = () => textsOf(".add-customer [class*=explain-error]");
  await waitFor(() => expect(problems()).toEqual(["Please enter the user's email or number"]));
  expect(screen.getByLabelText<HTMLButtonElement>("Continue").disabled).toBe(true);
  type("Full Name", "");
  await goOn();
  tick("Premium", "Whatsapp", "Automated Fuel Delivery");
  await press("Add Customer");
  await screen.findByText("Too busy.");
  Object.assign(addition, { status: 403, message: "Not your customer." });
  await press("Add Customer");
  await screen.findByText("Not your customer.", { selector: ".add-customer *" });
  expect(screen.getByLabelText<HTMLButtonElement>("Add Customer").disabled).toBe(true);
  const dairy = {
    vendor_id: 1,
    customer_name: "Dairy",
    customer_type: [5],
    address_corp: { city: "" },
    address_site: { city: "Satara" },
    fuel_delivery: [{ id: 1804, email: expect.any(String), mobile_no: "" }],
    application_details: [
      {
        application_id: 16,
        plan_id: 3,
        template_id: 17,
        alert_delivery_media: ["email", "mobile_app", "whatsapp"],
      },
    ],
  };
  expect(platform.taken()).toMatchObject([
    ["/customers/add", dairy],
    ["/customers/add", dairy],
  ]);
});

test("another partner is chosen once its details are loaded, and neither territory nor add-ons that were chosen before go with it", async () => {
  const details = { status: "failure", message: "Too busy." };
  const territories = [
    { id: 1, name: "India", parent_id: 0 },
    { id: 2, name: "West", parent_id: 1 },
  ];
  const platform = await open(
    {
      "/clients/1/territories/list": { data: territories },
      "57/details": details,
      "applications/list": {
        applications: [{ id: 16, name: "Machines", plans: [{ plan_id: 3, plan_name: "Premium" }] }],
        templates: [{ id: 17, application_id: 16 }],
      },
    },
    { ...owner, isServed: () => false },
  );
  await choose("Customer Type *", "End Customer");
  await screen.findByText("Kelvra");
  await choose("Territory", "West");
  tick("Automated Fuel Delivery", "Whatsapp");
  await choose("Partner", "Northfield");
  await screen.findByText("Could not fetch partner details !");
  const applications = { 16: { plan_ids: [3], template_ids: [17] } };
  Object.assign(details, {
    status: "success",
    application_details: [{ application_id: 17, applications }],
  });
  let answer = () => {};
  const answered = new Promise<void>((resolve) => (answer = resolve));
  vi.stubGlobal("fetch", async (address: string, request: RequestInit) => {
    await answered;
    return platform.fetch(address, request);
  });
  await choose("Partner", "Northfield");
  // Until then it would be added to the former one.
  expect(screen.getByLabelText<HTMLButtonElement>("Add Customer").disabled).toBe(true);
  answer();
  await waitFor(() => expect(screen.queryByText("Automated Fuel Delivery")).toBeNull());
  tick("SMS");
  await pressOnceReady("Add Customer");
  await screen.findByText("Customer added successfully");
  expect(textsOf(".customer-added > *")).toEqual(["Dairy is now in your list of customers."]);
  // Nobody is led to a page that isn't there.
  expect(screen.queryByText("Add Thing Now")).toBeNull();
  const [[, body] = []] = platform.taken();
  const machines = { application_id: 16, plan_id: 3, alert_delivery_media: ["email", "mobile_app", "sms"] };
  expect(body).toMatchObject({ vendor_id: 57, territory_id: 0, application_details: [machines] });
  expect(body).not.toHaveProperty("fuel_delivery");
});

test("whoever turns out to be a partner is added as the owner's own, and not as the trial of the one chosen before", async () => {
  const territories = [
    { id: 4, name: "Asia", parent_id: 0 },
    { id: 5, name: "East", parent_id: 4 },
  ];
  const platform = await open({
    "/clients/57/territories/list": { data: territories },
    "57/details": { account_type: "sandbox", application_details: [{ application_id: 17 }] },
    "applications/list": {
      applications: [
        { id: 17, name: "IoT Platform" },
        { id: 16, name: "Machines", plans: [{ plan_id: 2, plan_name: "Advance" }] },
      ],
    },
  });
  await choose("Customer Type *", "End Customer");
  await screen.findByText("Kelvra");
  await choose("Partner", "Northfield");
  await screen.findByText("Sandbox");
  await choose("Territory", "East");
  await choose("Customer Type *", "End Customer");
  await choose("Customer Type *", "Reseller");
  await goOn();
  // The details can still be corrected.
  const isHidden = () => screen.getByLabelText("Customer Name *").closest("[hidden]") !== null;
  expect(isHidden()).toBe(true);
  await press("Previous");
  expect(isHidden()).toBe(false);
  type("Customer Name *", "Dairy Farm");
  await goOn();
  await press("Add Customer");
  await screen.findByText("Customer added successfully");
  const own = {
    customer_name: "Dairy Farm",
    vendor_id: 1,
    account_type: "production",
    customer_type: [2],
    territory_id: 0,
  };
  expect(platform.taken()).toMatchObject([["/customers/add", own]]);
});

test("a new partner may use and sell what staff have ticked", async () => {
  const plansOf = (name: string) => [
    { plan_id: 2, plan_name: `${name} Advance` },
    { plan_id: 3, plan_name: `${name} Premium` },
  ];
  const platform = await open({
    "/clients/1/territories/list": {
      data: [
        { id: 1, name: "India", parent_id: 0 },
        { id: 2, name: "West", parent_id: 1 },
      ],
    },
    "applications/list": {
      applications: [
        {
          id: 17,
          name: "IoT Platform",
          features: {
            feature_groups: [
              {
                group_name: "Firmware",
                is_optional: 1,
                feature_list: [
                  {
                    feature_key: "FirmwareManagement:FirmwareManagement",
                    feature_name: "Firmware",
                    is_optional: 1,
                  },
                ],
              },
            ],
          },
        },
        { id: 16, name: "Machines", plans: plansOf("Machines") },
        { id: 4, name: "Energy", plans: plansOf("Energy") },
      ],
      templates: [
        { id: 17, application_id: 16 },
        { id: 9, application_id: 4 },
      ],
    },
  });
  await choose("Territory", "West");
  await choose("Customer Type *", "Reseller");
  await choose("Account Type", "Development");
  await goOn();
  await choose("Select applications for partners to sell *:", "Energy");
  tick("Firmware", "Machines Premium");
  // Every new partner begins with this one: it is unticked.
  tick("Machines Advance");
  fireEvent.click(screen.getByText("Energy", { selector: ".ant-tabs-tab *" }));
  tick("Energy Advance");
  await press("Add Customer");
  await screen.findByText("Customer added successfully");
  // It isn't in sight there.
  expect(textsOf(".customer-added p")).toEqual([
    'Dairy is now in your list of customers, under the account type "Development".',
  ]);
  // Its things will be its customers'.
  expect(screen.queryByText("Add Thing Now")).toBeNull();
  expect(platform.taken()).toMatchObject([
    [
      "/customers/add",
      {
        customer_type: [2],
        territory_id: 2,
        application_details: [
          {
            application_id: 17,
            plan_id: 0,
            feature_list: ["FirmwareManagement:FirmwareManagement"],
            applications: {
              16: { plan_ids: [3], template_ids: [17] },
              4: { plan_ids: [2], template_ids: [9] },
            },
          },
        ],
      },
    ],
  ]);
});

test("on a phone a partner gives a new customer one application, and goes on to its first thing", async () => {
  vi.stubGlobal("innerWidth", 390);
  const replace = vi.fn();
  const history = { replace } as unknown as PageProps["history"];
  const partner = { ...owner, client_id: 57, application_id: 17, logged_in_user_client_id: 57, history };
  const plans = [
    { plan_id: 2, plan_name: "Advance" },
    { plan_id: 3, plan_name: "Premium" },
  ];
  const platform = await open(
    {
      "57/details": {
        application_details: [{ application_id: 17, alert_delivery_media: ["email", "sms"] }],
      },
      "applications/list": {
        applications: [
          { id: 16, name: "Machines", plans },
          { id: 4, name: "Energy", plans },
        ],
        templates: [{ id: 9, application_id: 4 }],
      },
      "customers/add": { new_customer_id: 70 },
    },
    partner,
  );
  expect(shownAddresses()).toEqual([]);
  await press("Address (Optional)");
  expect(shownAddresses()).toEqual(["Corporate Address", "Site Address"]);
  await goOn();
  // Without any it would have nothing to sign in to.
  expect(screen.getByLabelText<HTMLButtonElement>("Add Customer").disabled).toBe(true);
  await choose("Select application *:", "Machines");
  await choose("Select application *:", "Energy");
  await press("Premium");
  await press("Add Customer");
  await screen.findByText("Customer added successfully");
  const energy = { application_id: 4, plan_id: 3, template_id: 9, alert_delivery_media: ["email", "sms"] };
  expect(platform.taken()).toMatchObject([["/customers/add", { application_details: [energy] }]]);
  await press("Add Thing Now");
  expect(replace.mock.calls).toEqual([["/iot-platform/customer/70/things/add"]]);
});

test("a test drive's customer is added only with a number", async () => {
  const dealer = { ...owner, client_id: 2149, application_id: 17, logged_in_user_client_id: 2149 };
  dealer.getViewAccess = (keys = []) => !keys.includes("ThingManagement:Add");
  const own = [{ application_id: 17, applications: { 16: { plan_ids: [3] } } }];
  const platform = await open(
    {
      "2149/details": { application_details: own },
      "applications/list": { applications: [{ id: 16, name: "Machines", plans: [{ plan_id: 3 }] }] },
    },
    dealer,
  );
  await screen.findByText("Please enter customer mobile number");
  expect(screen.getByLabelText<HTMLButtonElement>("Add Customer").disabled).toBe(true);
  type("Customer Mobile Number *", "+91 90000 00009");
  await pressOnceReady("Add Customer");
  await screen.findByText("Customer added successfully");
  expect(platform.taken()).toMatchObject([
    ["/customers/add", { customer_name: "Dairy", mobile_no: "+919000000009" }],
  ]);
  // Who may add no things isn't led there.
  expect(screen.queryByText("Add Thing Now")).toBeNull();
});

test("a partner with a single plan to give sets the users' limit and the fuel delivery beside the details", async () => {
  const installer = { ...owner, client_id: 392, application_id: 17, logged_in_user_client_id: 392 };
  const platform = await open(
    {
      "392/details": {
        customer_type: [4],
        fuel_delivery: [{ id: 1804 }],
        application_details: [{ application_id: 17, alert_delivery_media: ["email"] }],
      },
      "applications/list": { applications: [{ id: 16, name: "Machines", plans: [{ plan_id: 3 }] }] },
    },
    installer,
  );
  type("Maximum Users", "25");
  await press("Automated Fuel Delivery");
  // Only the platform's owner gives the other add-ons.
  expect(screen.queryByText("SMS")).toBeNull();
  await pressOnceReady("Add Customer");
  await screen.findByText("Customer added successfully");
  const machines = { application_id: 16, plan_id: 3, max_users: 25, alert_delivery_media: ["email"] };
  expect(platform.taken()).toMatchObject([
    ["/customers/add", { fuel_delivery: [{ id: 1804 }], application_details: [machines] }],
  ]);
});

test.each([
  ["partner 392 is asked for a mobile number", 392, "Mobile Number *", "Please enter your mobile number"],
  ["other partners is asked for a Whatsapp number", 57, "Whatsapp No", "Please enter your whatsapp number"],
])("the first user of a customer of %s", (_, client_id, label, hint) => {
  const { viewer } = sampleOffer({ client_id });
  render(<AdministratorFields user={noAdministrator} viewer={viewer} onChange={noop} onBusy={noop} />);
  expect(screen.getByLabelText<HTMLInputElement>(label).placeholder).toBe(hint);
});
