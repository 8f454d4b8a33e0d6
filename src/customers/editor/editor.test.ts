import { pick } from "es-toolkit";
import { describe, expect, test } from "vitest";
import type { AccessKey } from "@/data/access";
import { laidOver } from "@/data/laid-over";
import type { CustomerApplication, CustomerInfo, ResoldApplication } from "@/data/records";
import {
  assignmentsOf,
  resoldIdsOf,
  startingApplications,
  storedApplicationsOf,
  withApplications,
  withAssetTypes,
  withOtherTypes,
  withPlan,
  withResold,
  withResoldPlan,
} from "./applications";
import { detailsProblem, formatAssignApplication, overfilledOf } from "./checks";
import { customerTypeDisabled } from "./customer-types";
import { draftOf, newDetails, newRecordOf, recordOf } from "./draft";
import { featureTreeOf, heldIn, withTicks } from "./features";
import { getAccountTypeOptions, isFuelDeliveryAllowed, partnerOf } from "./parties";
import { sampleOffer } from "./sample-offer";
import { typeChangesOf } from "./type-changes";

const infoOf = (...application_details: CustomerApplication[]): CustomerInfo => ({
  status: "success",
  application_details,
});

const generators: CustomerApplication = {
  application_id: 16,
  plan_id: 2,
  template_id: 19,
  max_users: null,
  features_list: ["Unlisted:Feature", "AccessData:Dashboard", "AccessData:PanelView"],
  alert_delivery_media: ["email", "sms", "mobile_app"],
};

const platform: CustomerApplication = {
  application_id: 17,
  features_list: ["FirmwareManagement:FirmwareManagement", "Unlisted:Feature"],
  applications: {
    16: { plan_ids: [1], template_ids: [19] },
    99: { plan_ids: [7], template_ids: [9], thing_category_ids: [45] },
  },
};

describe("a stored customer", () => {
  test("goes back as it came, with all that the screen doesn't offer", () => {
    const kept = {
      customer_type: [5],
      address_corp: { city: "Pune", pin_code: 0 },
      client_logo: "https://files.example/logo.png",
      client_time_zone: "Asia/Dubai",
      client_preferences: { cpcb_password: "secret", unlisted: 1 },
      fuel_delivery: [{ id: 7, email: "depot@example.com" }],
      rating: 4,
      zoho_id: "46",
    };
    const listed = {
      territory_id: 3,
      mobile_no: "9190",
      account_type: "development",
      sales_owner_users: [8],
    };
    const info = { ...infoOf(generators), ...kept };
    const draft = draftOf({ id: 9, name: "Mill", ...listed }, info);
    const offer = sampleOffer({ stored: [generators] });
    const { features_list, ...entry } = generators;
    const sent = {
      ...kept,
      ...listed,
      customer_name: "Mill",
      category: "",
      application_details: [{ ...entry, feature_list: features_list, applications: [] }],
    };
    expect(recordOf(draft, offer, info)).toEqual(sent);
    // A partner's form has no Zoho customer, and its save says nothing of one.
    const ofPartner = recordOf(draft, sampleOffer({ client_id: 57, stored: [generators] }), info);
    expect(ofPartner).toEqual({ ...sent, zoho_id: undefined });
    // A dealer's customer is reached by the number that its form asks for.
    const dealer = sampleOffer({ client_id: 2149, isTestDrive: true, stored: [generators] });
    expect(recordOf(draft, dealer, info)).toEqual({ ...sent, zoho_id: undefined, mobile_no: "+9190" });
    draft.details.has_fuel_delivery = false;
    expect(recordOf(draft, offer, info).fuel_delivery).toEqual([]);
    expect(recordOf(draft, offer, infoOf(generators)).fuel_delivery).toBeUndefined();
    // What was emptied is stored no more.
    Object.assign(draft.details, { zoho_id: undefined, sales_owner_users: [], rating: 0 });
    expect(recordOf(draft, offer, info)).toMatchObject({ zoho_id: "", sales_owner_users: [], rating: 0 });
    // A partner's form has no field for the types: without them it could not be saved.
    const { details } = draftOf({ id: 9, name: "Mill", customer_type: [5] }, infoOf(generators));
    expect(details.customer_type).toEqual([5]);
  });

  test.each([8, 20])("in a sandbox for 8 devices is sent with the limit %i wherever it stands", (limit) => {
    const info = { ...infoOf(generators), client_preferences: { max_device_count: 8 } };
    const draft = draftOf({ id: 9, name: "Mill", account_type: "sandbox" }, info);
    draft.details.max_device_count = limit;
    expect(recordOf(draft, sampleOffer({ stored: [generators] }), info)).toMatchObject({
      max_device_count: limit,
      client_preferences: { max_device_count: limit },
    });
  });

  test("gets defaults only for an application that is new", () => {
    const info = infoOf(generators, { application_id: 99 });
    const before = storedApplicationsOf(info);
    const after = withApplications(before, sampleOffer({ stored: info.application_details }), [1, 16]);
    expect(after).toEqual([...before, expect.objectContaining({ application_id: 1, max_users: 10 })]);
  });

  test("has an application that was taken out as it is stored, with a user limit of 10, and no add-ons in a new one", () => {
    const info = infoOf({ ...generators, max_users: 40 }, { application_id: 99 });
    const partner = { alert_media: ["email", "sms"] };
    const offer = sampleOffer({ stored: info.application_details, partner });
    const [stored, other] = storedApplicationsOf(info);
    const without = withApplications([{ ...stored!, features: [] }, other!], offer, [1]);
    expect(without).toEqual([
      other,
      expect.objectContaining({ application_id: 1, media: ["email", "mobile_app"] }),
    ]);
    expect(withApplications(without, offer, [1, 16]).at(-1)).toEqual({ ...stored, max_users: 10 });
  });

  test.each([0, 25, null])("keeps its user limit, also one of 0 and none at all: %s", (max_users) => {
    const info = infoOf({ ...generators, max_users });
    const offer = sampleOffer({ stored: info.application_details });
    expect(assignmentsOf(storedApplicationsOf(info), offer)).toMatchObject([
      { application_id: 16, max_users },
    ]);
  });

  test("keeps what a control doesn't show when it is ticked", () => {
    expect(withTicks(["email", "sms"], ["sms", "whatsapp"], ["whatsapp", "isGroupTitle:All"])).toEqual([
      "email",
      "whatsapp",
    ]);
  });

  test.each([
    [2, [17], [...generators.features_list!, "AccessData:RealtimeView", "UserManagement:UserManagement"]],
    [2, [17, 1], generators.features_list],
    [17, [1], ["Unlisted:Feature", "AccessData:Dashboard"]],
    [17, [1, 17], generators.features_list],
  ])("of plan %i has, after picking %j, the features %j", (plan_id, picks, features) => {
    const stored = [{ ...generators, plan_id }];
    const offer = sampleOffer({ stored });
    const draft = picks.reduce(
      (before, pick) => withPlan(before, offer, pick),
      storedApplicationsOf(infoOf(...stored))[0],
    );
    expect(assignmentsOf([draft], offer)[0].feature_list).toEqual(features);
  });

  test("that is a partner keeps its asset types and what it sells beyond the catalogue", () => {
    const info = { ...infoOf(platform, generators), customer_type: [2], allowed_thing_categories: [18] };
    const offer = sampleOffer({ stored: info.application_details, types: [2] });
    const [stored, other] = storedApplicationsOf(info);
    const draft = withResoldPlan(withResold(stored, offer, [16, 1]), offer, 16, 2);
    expect(formatAssignApplication([draft])).toBe("Please select atleast one plan");
    expect(assignmentsOf([draft, other], offer).map(({ applications }) => applications)).toEqual([
      {
        1: { plan_ids: [], template_ids: [0] },
        16: { plan_ids: [1, 2], template_ids: [19], thing_category_ids: [18] },
        99: platform.applications![99],
      },
    ]);
    const without = withResold(stored, offer, []);
    expect(assignmentsOf([without], offer)[0]).toMatchObject({ applications: { 99: {} } });
    expect(resoldIdsOf(without)).toEqual([99]);
    expect(withResold(without, offer, [16])).toEqual(stored);
    const assetsAfter = (choice: (number | "*")[]) => {
      const [{ applications }] = assignmentsOf([withAssetTypes(draft, choice)], offer);
      return (applications as Record<number, ResoldApplication>)[16].thing_category_ids;
    };
    expect(assetsAfter([18, "*"])).toBeUndefined();
    expect(assetsAfter([])).toBeUndefined();
    expect(assetsAfter(["*", 71])).toEqual([71]);
  });

  test.each([
    ["of a partner are hidden and changed with it only as it was ticked", [2], true],
    ["are nothing that an end customer has", [5], false],
  ])("end customers %s", (_, customer_type, hasAny) => {
    const info = { ...infoOf(platform), customer_type, hide_end_customers: 1 };
    const offer = sampleOffer({ stored: info.application_details, types: customer_type });
    const draft = draftOf({ id: 9, name: "North" }, info);
    const sent = () => pick(recordOf(draft, offer, info), ["hide_end_customers", "update_end_customers"]);
    expect(sent()).toEqual(hasAny ? { hide_end_customers: 1, update_end_customers: false } : {});
    Object.assign(draft.details, { hide_end_customers: false, update_end_customers: true });
    expect(sent()).toEqual(hasAny ? { hide_end_customers: false, update_end_customers: true } : {});
  });

  test("gets the automatic features and plan only with other types than its own", () => {
    const infoWith = (features_list = platform.features_list) => ({
      ...infoOf({ ...platform, features_list }),
      customer_type: [2, 1],
      allowed_thing_categories: [18],
    });
    const info = infoWith();
    const [former, offer] = [[2, 1], [4]].map((types) => sampleOffer({ stored: [platform], types }));
    const retyped = (one: CustomerInfo, is: typeof offer) =>
      withOtherTypes(storedApplicationsOf(one), { former, offer: is });
    expect(retyped(info, former)).toEqual(storedApplicationsOf(info));
    // Its ticks stay, but for the dashboard, which who only rents isn't offered.
    const ticked = [...platform.features_list!, "Dashboard:Dashboard" as const];
    expect(retyped(infoWith(ticked), offer)[0]).toMatchObject({
      features: [...platform.features_list!, "ThingsRental:ThingsRental"],
      resold: { 16: { plan_ids: [2], template_ids: [19], thing_category_ids: [18] } },
    });
    // A colleague has ticked something meanwhile.
    const whole = laidOver(
      storedApplicationsOf(infoWith(ticked)),
      storedApplicationsOf(info),
      retyped(info, offer),
    );
    expect(assignmentsOf(whole, offer)[0]).toMatchObject({
      feature_list: [...ticked, "ThingsRental:ThingsRental"],
      applications: { 16: { plan_ids: [2] } },
    });
  });

  test.each([
    [5, 1, true],
    [5, 2, false],
    [5, null, false],
    [null, 1, false],
    [1, 1, false],
  ])("with two users and the limit %s is overfilled at %s: %s", (max_users, typed, isOverfilled) => {
    const contact = (is_user: number, application: number) => ({
      contact_id: 1,
      is_user,
      application_subscribed: [application],
    });
    const contact_details = [contact(1, 16), contact(1, 16), contact(0, 16), contact(1, 4)];
    const info = { ...infoOf({ ...generators, max_users }), contact_details };
    const [draft] = storedApplicationsOf(info);
    // Another application has a limit of its own.
    const drafts = [
      { ...draft, application_id: 1, max_users: 1 },
      { ...draft, max_users: typed },
    ];
    expect(Boolean(overfilledOf(drafts, info))).toBe(isOverfilled);
  });
});

describe("a new customer", () => {
  const usual = ["AccessData:Dashboard", "UserManagement:UserManagement"];
  const sells = (plan_id: number, template_id: number) => ({
    16: { plan_ids: [plan_id], template_ids: [template_id] },
  });

  test.each([
    [
      "of the owner",
      {},
      [
        {
          application_id: 16,
          plan_id: 2,
          template_id: 17,
          max_users: null,
          feature_list: usual,
          alert_delivery_media: ["email", "mobile_app"],
        },
      ],
    ],
    ["of a partner with several applications", { client_id: 1100 }, []],
    [
      "under 392",
      { partner: { id: 392, resold: sells(1, 19), alert_media: ["sms"] } },
      [{ plan_id: 1, template_id: 19, max_users: 10, alert_delivery_media: ["sms"] }],
    ],
    [
      "under 1140",
      { partner: { id: 1140, resold: sells(2, 24) } },
      [{ template_id: 24, feature_list: [...usual, "AccessData:RealtimeView"] }],
    ],
    [
      "that resells",
      { types: [2] },
      [
        {
          application_id: 17,
          plan_id: 0,
          template_id: 1,
          feature_list: ["Dashboard:Dashboard"],
          applications: sells(2, 17),
        },
      ],
    ],
    ["that only rents", { types: [4] }, [{ feature_list: ["ThingsRental:ThingsRental"] }]],
  ])("%s starts with its applications", (_, sample, assignments) => {
    const offer = sampleOffer(sample);
    expect(assignmentsOf(startingApplications(offer), offer)).toMatchObject(assignments);
  });

  test("of the owner begins a plan that is made to measure with the usual features, where the application has them", () => {
    const offer = sampleOffer();
    const [started] = startingApplications(offer);
    expect(assignmentsOf([withPlan(started, offer, 17)], offer)[0].feature_list).toEqual([
      ...usual,
      "AccessData:PanelView",
      "AccessData:RealtimeView",
    ]);
  });

  test("of a partner begins each chosen application with the preferred plan", () => {
    const offer = sampleOffer({ client_id: 1100 });
    expect(withApplications([], offer, [16])).toMatchObject([{ application_id: 16, plan_id: 1 }]);
  });

  test("has and keeps the feature of a group that can't be unticked, whatever the feature's own flags say", () => {
    const offer = structuredClone(sampleOffer({ types: [2] }));
    const { groups } = offer.applications[3];
    groups[1].is_optional = 0;
    const { features } = startingApplications(offer)[0];
    expect(features).toContain("FirmwareManagement:FirmwareManagement");
    for (const tree of [featureTreeOf(groups), featureTreeOf(groups, heldIn(features))])
      expect(tree.map(({ disabled }) => disabled)).toEqual([false, true]);
  });

  test("has a tick for each feature of a group, below one for all of them", () => {
    const features = ["UserManagement:UserManagement", "UserManagement:Territory"] as const;
    const feature_list = features.map((feature_key, place) => ({
      feature_key,
      feature_name: ["Users", "Territories"][place]!,
      is_optional: place,
    }));
    const [group] = featureTreeOf([{ group_name: "People", is_optional: 1, feature_list }]);
    expect(group).toMatchObject({
      title: "People",
      disabled: false,
      children: [
        { title: "Users", key: features[0], disabled: true },
        { title: "Territories", key: features[1], disabled: false },
      ],
    });
  });

  test("is sent with all that was entered", () => {
    const offer = sampleOffer({ isTerritoryEnabled: true });
    const address_corp = {
      country: "India",
      state: "MH",
      city: "Pune",
      address: "4 Mill Lane",
      pin_code: "411007",
    };
    const entered = {
      customer_name: "Mill ",
      customer_type: [5],
      address_corp,
      address_similar: true,
      territory_id: 3,
      zoho_id: 46,
      account_type: "production",
      sales_owner_users: [8],
      customer_success_users: [9],
      has_fuel_delivery: true,
    };
    // It reads times and prices as who adds it.
    const preferences = { timezone: "Asia/Dubai", currency: "aed", time_format: "12_hr" } as const;
    const details = { ...newDetails(offer.viewer, preferences), ...entered };
    const { has_fuel_delivery: _fuel, address_similar: _similar, ...sent } = entered;
    expect(
      newRecordOf({ details, applications: [] }, offer, { client_logo: "https://files.example/a.png" }),
    ).toEqual({
      ...sent,
      client_time_zone: "Asia/Dubai",
      client_currency: "aed",
      client_time_format: "12_hr",
      vendor_id: 1,
      category: "",
      customer_name: "Mill",
      address_site: address_corp,
      application_details: [],
      client_logo: "https://files.example/a.png",
      fuel_delivery: [{ id: expect.any(Number), email: expect.any(String), mobile_no: "" }],
    });
  });

  test("is sent with owners, device count and partner only where they belong", () => {
    const sent = (sample: Parameters<typeof sampleOffer>[0], change = {}) => {
      const offer = sampleOffer(sample);
      const details = {
        ...newDetails(offer.viewer, {}),
        customer_type: [5],
        sales_owner_users: [8],
        mobile_no: "9190",
        ...change,
      };
      const { vendor_id, sales_owner_users, max_device_count, mobile_no } = newRecordOf(
        { details, applications: [] },
        offer,
      );
      return { vendor_id, sales_owner_users, max_device_count, mobile_no };
    };
    expect(sent({})).toEqual({ vendor_id: 1, sales_owner_users: [8] });
    expect(sent({ partner: { id: 7 } })).toEqual({ vendor_id: 7 });
    expect(sent({}, { account_type: "sandbox" })).toEqual({ vendor_id: 1, max_device_count: 5 });
    expect(sent({ client_id: 2149, isTestDrive: true })).toEqual({ mobile_no: "+9190" });
  });

  test.each([
    ["production", 0, "Please enter valid device count!"],
    ["production", 1.5, "Please enter valid device count!"],
    ["production", 1, undefined],
    ["sandbox", null, undefined],
  ])("in a sandbox of a %s partner, with %s devices: %s", (account_type, max_device_count, problem) => {
    const offer = sampleOffer({ partner: { id: 7, account_type } });
    const details = { ...newDetails(offer.viewer, {}), customer_name: "A", customer_type: [5] };
    expect(detailsProblem({ ...details, account_type: "sandbox", max_device_count }, offer)).toBe(problem);
  });
});

test.each([
  ["no type", [], []],
  ["an end customer", [5], [1, 2, 3, 4]],
  ["a partner", [2], [5]],
  ["a partner of two kinds", [2, 4], [5]],
])("with %s chosen, only types that go with it are offered", (_, chosen, closed) => {
  expect([1, 2, 3, 4, 5].filter((type) => customerTypeDisabled(type, chosen))).toEqual(closed);
});

test.each([
  ["a name", { customer_name: " " }, "Please enter customer name"],
  ["a type", { customer_type: [] }, "Please select customer type"],
])("no customer of the owner is saved without %s", (_, lacking, problem) => {
  const offer = sampleOffer();
  const details = { ...newDetails(offer.viewer, {}), customer_name: "Mill", customer_type: [5] };
  expect(detailsProblem(details, offer)).toBeUndefined();
  expect(detailsProblem({ ...details, ...lacking }, offer)).toBe(problem);
});

test.each([
  [1, "production", undefined, "production sandbox development"],
  [7, "production", undefined, "production sandbox"],
  [7, "development", undefined, "development"],
  [7, "production", "production", "production"],
  [7, "production", "sandbox", "production sandbox"],
  [7, "sandbox", "sandbox", "sandbox"],
])("under partner %i (%s) an account that is %s may be: %s", (id, account_type, stored, types) => {
  const options = getAccountTypeOptions({ ...partnerOf(id), account_type }, stored);
  expect(options.map(({ value }) => value).join(" ")).toBe(types);
});

const rentsWithFuel = partnerOf(57, { status: "success", customer_type: [4], fuel_delivery: [{ id: 1804 }] });
test.each([
  ["the owner's own end customer", 1, partnerOf(1), [5], true],
  ["the owner's own partner who rents machines out", 1, partnerOf(1), [4], true],
  ["another partner", 1, partnerOf(1), [2], false],
  ["a partner's customer", 1, partnerOf(57), [5], false],
  ["a customer of who rents out with fuel", 1, rentsWithFuel, [5], true],
  ["the same, for that partner", 57, rentsWithFuel, [5], true],
])("fuel can be delivered to %s", (_, client_id, partner, types, isAllowed) => {
  const { viewer } = sampleOffer({ client_id });
  expect(isFuelDeliveryAllowed(viewer, partner, types)).toBe(isAllowed);
});

test("a partner who rents no machines out isn't offered the features for that", () => {
  const platform = sampleOffer({ types: [2] }).applications.find(({ id }) => id === 17);
  expect(platform!.groups.map(({ group_name }) => group_name)).toEqual(["Dashboard", "Firmware"]);
});

test("what other types change in a partner's rights is told by name", () => {
  const draft = (feature: AccessKey, plan_ids: number[]) => [
    { application_id: 17, features: [feature], media: [], resold: { 16: { plan_ids } } },
  ];
  const feature = (group_name: string, feature_key: AccessKey) => ({
    group_name,
    feature_list: [{ feature_key, feature_name: group_name }],
  });
  const feature_groups = [
    feature("Firmware", "Dashboard:Dashboard"),
    feature("Rental", "ThingsRental:ThingsRental"),
  ];
  const plans = ["Basic", "Advance"].map((plan_name, place) => ({ plan_id: place + 1, plan_name }));
  const applications = [
    { id: 17, name: "Platform", features: { feature_groups } },
    { id: 16, name: "Generators", plans },
  ];
  expect(
    typeChangesOf(draft("Dashboard:Dashboard", [1]), draft("ThingsRental:ThingsRental", [2]), {
      applications,
      templates: [],
    }),
  ).toEqual(["Added features: Rental", "Removed features: Firmware", "Plans to sell of Generators: Advance"]);
  const without = [{ ...draft("Dashboard:Dashboard", [1])[0]!, features: [] }];
  expect(typeChangesOf(draft("Dashboard:Dashboard", [1]), without, { applications, templates: [] })).toEqual([
    "Removed features: Firmware",
  ]);
});
