import { expect, test } from "vitest";
import type { PageProps } from "@/data/access";
import { customersViewerOf } from "../viewer";
import { accessPathOf, addOnsOf, assetTypesText, subscribedOf } from "./applications";
import { notLookedUp } from "./look-ups";
import { createCardData, createOtherDetails, goToView } from "./overview";

const customer = { id: 7, name: "Mill", mobile_no: "+911" };
const viewerOf = (client_id: number) =>
  customersViewerOf({
    client_id,
    application_id: client_id === 1 ? 12 : 17,
    enabled_features: [],
    getViewAccess: () => true,
  } as unknown as PageProps);
const linesFor = (client_id: number, partnersDeviceCount?: number) => {
  const info = {
    account_type: "sandbox",
    customer_type: [2, 5],
    client_preferences: { max_device_count: 3 },
  };
  const lookedUp = { ...notLookedUp, partnersDeviceCount };
  const lines = createCardData(info, customer, viewerOf(client_id), lookedUp, false);
  return Object.fromEntries(lines.filter((line) => line !== false));
};

test("the overview's lines follow the viewer, and a sandbox partner's limit holds", () => {
  expect(linesFor(1)).toMatchObject({
    "Customer type": "Reseller, End Customer",
    "Max Device Count": "3",
    "Preferred time zone": "NA",
    "Time format": "24 hr",
    "Preferred currency": "NA",
  });
  expect(linesFor(1, 9)).toMatchObject({ "Partner's Max Device Count": "9" });
  expect(linesFor(2149)).toEqual({ "Customer Name": "NA", Rating: "NA", "Mobile Number": "+911" });
});

test("a customer's overview says all that is known of it, and to others than the owner only what is theirs", () => {
  const info = {
    customer_name: "Mill",
    customer_type: [5],
    account_type: "production",
    client_time_zone: "Asia/Dubai",
    client_time_format: "12_hr",
    client_currency: "aed",
    rating: 4,
    contact_details: [{ contact_id: 1, mobile_no: ["+912"], email: "mill@demo.example" }],
  };
  const lookedUp = { zohoName: "Mill Ltd", salesOwners: "Olive", successUsers: "Sam", territoryName: "Pune" };
  const shownTo = (client_id: number) =>
    createCardData(info, customer, viewerOf(client_id), lookedUp, true).flatMap((line) =>
      line ? line.join(": ") : [],
    );
  const ofOwner = [
    "Zoho Customer: Mill Ltd",
    "Customer type: End Customer",
    "Account type: Production",
    "Sales Owner: Olive",
    "Customer Success: Sam",
  ];
  const [name, ...shared] = [
    "Customer Name: Mill",
    "Preferred time zone: Asia/Dubai",
    "Time format: 12 hr",
    "Preferred currency: AED",
    "Territory: Pune",
    "Rating: 4",
  ];
  expect(shownTo(1)).toEqual([name, ...ofOwner, ...shared]);
  const ofPartner = shownTo(1).filter((line) => !ofOwner.includes(line));
  expect(shownTo(1100)).toEqual(ofPartner);
  // The rental store's riders have neither, but are called.
  const isOfRiders = (line: string) => !/^(Time format|Preferred currency)/.test(line);
  const reached = ["Mobile Number: +912", "Email: mill@demo.example"];
  expect(shownTo(2067)).toEqual([...ofPartner.filter(isOfRiders), ...reached]);
});

test("what the boards know a customer by stands beside its names", () => {
  const board = {
    cpcb_category: "Cement",
    cpcb_category_specific_email: "cement@board.example",
    cpcb_code: "MH-1",
    cpcb_industry_in_ganga_basin: 1,
    cpcb_user_id: "central",
    spcb_user_id: "state",
    spcb_user_long_id: "state-0001",
    spcb_org_name: "Mill Ltd",
  };
  expect(createOtherDetails(board, "file").map((line) => line.join(": "))).toEqual([
    "CPCB Category: Cement",
    "CPCB Category Specific Email: cement@board.example",
    "CPCB Code: MH-1",
    "CPCB Industry in Ganga Basin: Yes",
    "CTO: file",
    "CPCB User ID: central",
    "CPCB Password: NA",
    "SPCB User ID (Workflow): state",
    "SPCB Password (Workflow): NA",
    "SPCB User Long Id (Workflow): state-0001",
    "SPCB Organization Name (Workflow): Mill Ltd",
  ]);
});

test("the boards' passwords are never shown, and 0 is an answer", () => {
  const lines = createOtherDetails(
    { cpcb_password: "secret", spcb_password: "secret", cpcb_industry_in_ganga_basin: 0 },
    "",
  );
  expect(String(lines)).not.toContain("secret");
  expect(lines).toContainEqual(["CPCB Industry in Ganga Basin", "No"]);
});

test.each([
  [1, 6, 17, "", "/kelvra-x/application-dashboard?client_id=7&thing_type=42"],
  [1, 16, 24, "", "/kelvra-x/application-dashboard?client_id=7"],
  [1, 16, 17, "panel-view", "/kelvra-x/dg-monitoring/panel-view?client_id=7&thing_type=18&end_iot_views=1"],
  [1, 16, 17, "", ""],
  [1819, 6, 17, "", ""],
])(
  "client %i is led to application %i with template %i",
  (client_id, application_id, template_id, served, path) => {
    const page = {
      client_id,
      app_name: "kelvra-x",
      supportedViewsPage: (view: string) => view === served && 18,
    };
    const info = { application_details: [{ application_id, template_id }] };
    expect(goToView(page, 7, { info, availableThingCategories: [] })).toBe(path);
  },
);

test("nobody is led to things that the views can't show", () => {
  const page = {
    client_id: 1,
    app_name: "kelvra-x",
    enabled_features: [],
    supportedViewsPage: (_view: string, [first]: number[] = []) => first ?? false,
  };
  const info = { application_details: [{ application_id: 16 }] };
  const ledTo = (...availableThingCategories: number[]) =>
    goToView(page, 7, { info, availableThingCategories });
  expect(ledTo(82, 18)).toContain("thing_type=18");
  expect(ledTo(82)).toBe("");
});

test("the cards of applications", () => {
  const application_details = [
    { application_id: 16, application_name: "Kelvra" },
    { application_id: 20, application_name: "Temperature" },
  ];
  const cards = subscribedOf([20, 4, 1, 16], { application_details });
  expect(cards.map(({ application_name }) => application_name)).toEqual([
    "Temperature",
    "Pollution Monitoring",
    "Kelvra",
  ]);
  expect([cards[0], cards[2]].map((card) => accessPathOf(card, 7))).toEqual([
    "",
    "/enterprise/7/dg-monitoring/",
  ]);
  const types = [
    { id: 18, name: "DG" },
    { id: 71, name: "Tank" },
  ];
  expect([assetTypesText([71, 18], types), assetTypesText([], types)]).toEqual(["DG, Tank", "-"]);
  expect([1, 16].map((id) => addOnsOf({ id, alert_delivery_media: ["sms"] }, true))).toEqual([
    ["SMS"],
    ["SMS", "Automated Fuel Delivery"],
  ]);
});

test.each([
  [
    "may see what its customers have is led to it",
    true,
    false,
    "/iot-platform/dg-monitoring/map-view?client_id=7&thing_type=18&end_iot_views=1",
  ],
  [
    "may see it is led to the rented things of who has no others",
    true,
    true,
    "/iot-platform/dg-monitoring/map-view?client_id=7&thing_type=18&is_rental=true&end_iot_views=1",
  ],
  ["may not see it is led nowhere", false, false, ""],
])("a partner who %s", (_name, seesData, hasOnlyRented, path) => {
  const page = {
    client_id: 1100,
    app_name: "iot-platform",
    viewDataAccess: () => seesData,
    supportedViewsPage: () => 18,
  };
  const info = { application_details: [{ application_id: 16, template_id: 17 }] };
  expect(goToView(page, 7, { info, availableThingCategories: [18], hasOnlyRented })).toBe(path);
});
