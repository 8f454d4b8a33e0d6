import { fireEvent, screen, waitFor } from "@testing-library/react";
import { afterEach, expect, test, vi } from "vitest";
import { choose, entriesIn, offered, press, textsOf, type } from "@/kit/fake-user";
import { spreadsheetFile } from "@/kit/files/spreadsheet";
import { phone } from "@/phone";
import { applications, attach, holdFiles, machines, mill, names, north, open, png } from "../fixtures";

afterEach(() => vi.unstubAllGlobals());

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
  const ofPartner = [expect.stringMatching(/^Partner: Northfield/), "Account Type: Sandbox"];
  // It reads times and prices as who adds it.
  const own = ["Time Zone: Asia/Dubai", "Time Format: 12 hours (06:30 PM)", "Currency: Emirati dirham (aed)"];
  expect(entriesIn(".add-customer")).toEqual(expect.arrayContaining([...ofPartner, ...own]));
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
