import { describe, expect, test } from "vitest";
import type { ContactKind } from "@/data/contacts";
import type { Role, UserDetail } from "@/data/records";
import { convertTerritoryDataToTreeData } from "@/data/territories";
import { entry, roleIds, roles, rowOf, scopeFor, territories } from "../fixtures";
import { applicationSelect, roleSelect, selectThings } from "./access-changes";
import { hasFieldError, objectionTo } from "./checks";
import type { UserDraft } from "./draft";
import { draftOf, recordOf } from "./record";
import { roleOptions, roleOptionsFor } from "./scope";

const { admin, manager, tracking, fuel } = roleIds;
const tree = convertTerritoryDataToTreeData(territories);
const [staff, customer, application] = [scopeFor("staff"), scopeFor("customer"), scopeFor("application")];

const stored: Partial<UserDetail> = {
  last_name: "Lee",
  designation: "Fitter",
  employee_id: "E7",
  tracking_id: "T8",
  mobile_no: ["+919000000001"],
  applications: [16, 99],
  industries: [20, 999],
  industry_sets: [4],
  things: [5, 777],
  territory_ids: [2, 3, 88],
  role_details: [16, 17].map((id) => ({
    ...entry(id, manager),
    reports_to: 3,
    thing_ids: [5, 777],
    shift: "b",
  })),
};

describe("an untouched user goes back as it came", () => {
  test.each([
    ["staff", staff, 17, stored.things],
    ["application", application, 16, stored.things],
    ["customer", customer, "all", null],
  ] as const)("%s", (_name, scope, shown, things) => {
    const row = rowOf(stored, shown);
    for (const loaded of [tree, undefined]) {
      expect(recordOf(draftOf(row, scope), row, scope, loaded)).toEqual({
        contact_id: 7,
        first_name: "Ann Lee",
        last_name: "",
        email: "ann@example.com",
        mobile_no: "+919000000001",
        designation: "Fitter",
        application_details: row.role_details,
        applications: [16, 99],
        industries: [20, 999],
        industry_sets: [4],
        things,
        territory_ids: [2, 3, 88],
        tracking_id: "T8",
        employee_id: "E7",
      });
    }
  });

  test("all in a list is all", () => {
    const row = rowOf({ ...stored, industries: ["*"], territory_ids: ["*"] }, 17);
    expect(recordOf(draftOf(row, staff), row, staff, tree)).toMatchObject({
      industries: "*",
      territory_ids: "*",
    });
  });

  test("ids that the platform sends as texts find their entries in the lists", () => {
    const ids = { things: ["5", "777"], industries: ["20"], territory_ids: ["2", "88"] };
    const draft = draftOf(rowOf({ ...stored, ...(ids as object) }, 17), staff);
    expect(draft).toMatchObject({ things: [5, 777], industries: [20], territory_ids: [2, 88] });
  });

  test("a customer's user keeps the roles of the applications that the list doesn't show", () => {
    const row = rowOf(stored, 16);
    expect(recordOf(draftOf(row, customer), row, customer).application_details).toHaveLength(2);
  });
});

test.each([
  ["the only one changed", ["+911"], "913", "+913"],
  ["the only one emptied", ["+911"], "", ""],
  ["untouched", ["+911", "+912"], "+911", ["+911", "+912"]],
  ["the first changed", ["+911", "+912"], "913", ["+913", "+912"]],
  ["the first emptied", ["+911", "+912"], "", ["+912"]],
  ["an empty second one is none", ["+911", ""], "+911", "+911"],
])("a user's numbers, %s", (_name, mobile_no, phone, sent) => {
  const row = rowOf({ ...stored, mobile_no }, 17);
  expect(recordOf({ ...draftOf(row, staff), phone }, row, staff).mobile_no).toEqual(sent);
});

const noText = { email: "", phone: "", designation: "", employee_id: "", tracking_id: "" };
const [ofApplication, ofPlatform] = stored.role_details!;
test.each<[string, typeof staff, 16 | 17 | "all", Partial<UserDraft>, object]>([
  [
    "staff, with their customers and territories",
    staff,
    17,
    { industries: [], territory_ids: [] },
    { industries: [], territory_ids: [], things: [5, 777], application_details: [ofPlatform] },
  ],
  [
    "an application's user, with his things",
    application,
    16,
    { things: [] },
    {
      industries: [20, 999],
      territory_ids: [2, 3, 88],
      things: [],
      application_details: [ofApplication],
    },
  ],
  [
    "a customer's user, with his things in one application",
    customer,
    "all",
    { entries: [{ ...ofApplication!, thing_ids: [] }, ofPlatform!] },
    {
      industries: [20, 999],
      territory_ids: [2, 3, 88],
      things: null,
      application_details: [{ ...ofApplication, thing_ids: [] }, ofPlatform],
    },
  ],
])(
  "what is emptied in the form is saved as empty, and the rest stays: %s",
  (_name, scope, shown, emptied, sent) => {
    const row = rowOf(stored, shown);
    expect(recordOf({ ...draftOf(row, scope), ...noText, ...emptied }, row, scope, tree)).toEqual({
      contact_id: 7,
      first_name: "Ann Lee",
      last_name: "",
      email: "",
      mobile_no: "",
      designation: "",
      applications: [16, 99],
      industry_sets: [4],
      tracking_id: "",
      employee_id: "",
      ...sent,
    });
  },
);

test.each([
  ["a parent stands for its child, and an unseen one stays", [3, 2, 4, 88], [2, 4, 88], [999]],
  ["one that is taken out and put back changes nothing", [3, 88, 2], [3, 88, 2], [20, 999]],
  ["the root is all", [1, 4], "*", [999]],
  ["none", [], [], [20, 999]],
])("territories: %s", (_name, territory_ids, sent, industries) => {
  const row = rowOf(stored, 17);
  const record = recordOf({ ...draftOf(row, staff), territory_ids }, row, staff, tree);
  expect(record).toMatchObject({ territory_ids: sent, industries });
});

describe("roles", () => {
  const partner = scopeFor("customer", { hasCustomers: true, hasTerritories: true });
  const choose = (
    first: UserDraft,
    application_id: number,
    roleIds: readonly number[],
    scope: typeof staff,
  ) => roleIds.reduce((draft, id) => roleSelect(draft, application_id, id, scope, first.entries), first);

  test("the role with every right gives everything, and the next role takes it back", () => {
    const fresh = draftOf(undefined, staff);
    const all = choose(fresh, 17, [admin], staff);
    const everything = { applications: [16, 1], industries: "*", things: "*", territory_ids: "*" };
    expect(recordOf(all, undefined, staff, tree)).toMatchObject(everything);
    const plain = choose(fresh, 17, [admin, manager], staff);
    expect(plain).toMatchObject({ applications: [], industries: [], things: [], territory_ids: [] });
    // The owner's staff look after the partners, too.
    const owner = scopeFor("staff", { application_id: 12 });
    expect(choose(draftOf(undefined, owner), 12, [admin], owner).applications).toEqual([16, 1, 17]);
  });

  test.each([
    ["another", [fuel]],
    ["the stored one again", [admin, manager]],
  ])("%s empties what the form shows, and only that", (_name, chosen) => {
    const row = rowOf(stored, 17);
    const first = draftOf(row, staff);
    const record = recordOf(choose(first, 17, chosen, staff), row, staff, tree);
    expect(record).toMatchObject({ applications: [], industries: [], territory_ids: [] });
    expect(record).toMatchObject({ industry_sets: [4], things: [5, 777] });
  });

  test("at a customer, a limited role takes away what an administrator's own role gave", () => {
    const chief: Role = { id: 9, name: "Chief", role_type: admin, access: ["V:V"], is_deletable: 1 };
    const scope = scopeFor("customer", {}, { roles: [...roles, chief] });
    const all = { industries: "*", things: "*", territory_ids: "*" } as const;
    const row = rowOf({ ...stored, ...all, role_details: [{ ...entry(16, 9), thing_ids: "*" }] });
    const record = recordOf(choose(draftOf(row, scope), 16, [fuel], scope), row, scope);
    expect(record).toMatchObject({ applications: [16], industries: [], territory_ids: [] });
    expect(record.application_details).toMatchObject([{ role_id: fuel, thing_ids: [] }]);
  });

  test.each([
    ["has all things of his application", "application", 16, { things: "*" }],
    ["has all territories as one of the staff", "staff", 17, { territory_ids: "*", industries: [] }],
  ] as const)("a new administrator whose role lacks some rights %s", (_name, setting, id, sent) => {
    const chief: Role = { id: 9, name: "Chief", role_type: admin, access: ["V:V"], is_deletable: 1 };
    const scope = scopeFor(setting, {}, { roles: [...roles, chief] });
    const draft = choose(draftOf(undefined, scope), id, [chief.id], scope);
    expect(recordOf(draft, undefined, scope, tree)).toMatchObject(sent);
  });

  test("staff lose all things with the administrator's role", () => {
    const row = rowOf({ ...stored, things: "*", role_details: [entry(17, admin)] }, 17);
    expect(recordOf(choose(draftOf(row, staff), 17, [manager], staff), row, staff).things).toEqual([]);
  });

  test.each([
    [[admin, manager], stored.role_details],
    [[fuel], [{ application_id: 17, role_id: fuel, reports_to: 0 }]],
  ])(
    "outside customer management a role begins a new entry, unless it is the stored one: %j",
    (ids, sent) => {
      const row = rowOf(stored, 17);
      const entries = choose(draftOf(row, staff), 17, ids, staff).entries;
      expect(entries).toEqual(sent!.filter(({ application_id }) => application_id === 17));
    },
  );

  test("the things of an application's user stay with another role, but not after an administrator's", () => {
    const first = draftOf(rowOf(stored, 16), application);
    expect(choose(first, 16, [fuel], application).things).toEqual([5, 777]);
    expect(choose(first, 16, [admin, manager], application).things).toEqual([]);
    const chosen = { ...choose(draftOf(undefined, application), 16, [fuel], application), things: [5] };
    expect(roleSelect(chosen, 16, manager, application, []).things).toEqual([]);
  });

  test("who was just taken out stays out when a role that gives everything was only tried", () => {
    const first = draftOf(rowOf(stored, "all"), partner);
    const changed = { ...selectThings(first, 16, [5]), industries: [20], territory_ids: [2] };
    const tried = choose(choose(changed, 17, [admin, manager], partner), 16, [admin, manager], partner);
    expect(tried).toMatchObject({ industries: [], territory_ids: [] });
    expect(tried.entries.map(({ thing_ids }) => thing_ids)).toEqual([[], [5, 777]]);
    // Nor when an application comes and goes meanwhile.
    const without = applicationSelect(changed, [16], partner);
    const back = roleSelect(
      applicationSelect(without, [16, 17], partner),
      17,
      manager,
      partner,
      first.entries,
    );
    expect(back).toMatchObject({ industries: [], territory_ids: [] });
  });

  test("another role beside that on the partner's platform takes no customers and territories away", () => {
    const first = draftOf(rowOf(stored, "all"), partner);
    const kept = { industries: [20, 999], territory_ids: [2, 3, 88] };
    expect(choose(first, 16, [fuel], partner)).toMatchObject(kept);
  });

  test("an application without a role changes nothing yet", () => {
    const first = draftOf(rowOf(stored, "all"), partner);
    const added = applicationSelect(first, [16, 17, 1], partner);
    expect(added).toEqual({ ...first, entries: [...first.entries, { application_id: 1, reports_to: 0 }] });
    expect(applicationSelect(added, [16, 17], partner)).toEqual(first);
  });

  const kept = { applications: [16, 99], industries: [20, 999], territory_ids: [2, 3, 88] };

  test.each([
    ["stays", manager, [fuel], kept],
    ["stays when an administrator's role was only tried", manager, [admin, manager], kept],
    ["comes with the role that gives all", manager, [admin], { applications: [16, 1, 17], industries: "*" }],
    [
      "goes with that role",
      admin,
      [fuel],
      { applications: [16], industries: [], industry_sets: [], territory_ids: [], things: [] },
    ],
  ])("what the form doesn't offer %s", (_name, from, chosen, sent) => {
    const row = rowOf({ ...stored, role_details: [entry(16, from)] }, 16);
    const draft = choose(draftOf(row, application), 16, chosen, application);
    expect(recordOf(draft, row, application)).toMatchObject(sent);
  });

  test.each([
    ["an end customer's user", customer, [16], [99], [16, 99]],
    ["a partner's user", partner, [16, 17], [16, 99], [16, 99, 4]],
  ])("the applications of %s follow the roles", (_name, scope, ids, left, all) => {
    const row = rowOf({ ...stored, role_details: ids.map((id) => entry(id, manager)) });
    const applicationsOf = (draft: UserDraft) => recordOf(draft, row, scope, tree).applications;
    const first = draftOf(row, scope);
    const added = applicationSelect(first, [...ids, 1], scope);
    expect(applicationsOf(roleSelect(added, 1, admin, scope, first.entries))).toEqual([16, 99, 1]);
    expect(applicationsOf(applicationSelect(added, ids.slice(1), scope))).toEqual(left);
    const full = ids.reduce((draft, id) => roleSelect(draft, id, admin, scope, first.entries), first);
    expect(applicationsOf(full)).toEqual(all);
  });

  test.each([
    [undefined, []],
    [{ resorce_alocation: 0 }, "*"],
  ])("a new role sees only chosen things, unless the plan %o gives out none", (plan, thing_ids) => {
    const applications = [{ id: 16, name: "Any", resold: [], plan }];
    const scope = scopeFor("customer", {}, { applications });
    const fresh = draftOf(undefined, scope);
    expect(choose(fresh, 16, [manager], scope).entries).toEqual([
      { application_id: 16, role_id: manager, reports_to: 0, thing_ids },
    ]);
  });

  test("a partner's new user gets the applications that the partner sells", () => {
    const fresh = draftOf(undefined, customer);
    const draft = applicationSelect(fresh, [17], customer);
    expect(recordOf(draft, undefined, customer)).toMatchObject({ contact_id: null, applications: [16, 4] });
  });

  test("new staff have the only application that there is, without being asked", () => {
    const allApplications = [16, 17].map((id) => ({ id, name: `Application ${id}` }));
    const scope = scopeFor("staff", {}, { allApplications });
    const draft = choose(draftOf(undefined, scope), 17, [manager], scope);
    expect(objectionTo({ ...draft, email: "cy@example.com" }, scope, { email: false, mobile: false })).toBe(
      undefined,
    );
    expect(recordOf(draft, undefined, scope).applications).toEqual([16]);
  });

  test("a plan that gives out no things gives all", () => {
    const scope = scopeFor("application", {}, { plan: { resorce_alocation: 0 } });
    const fresh = draftOf(undefined, scope);
    const draft = choose(fresh, 16, [manager], scope);
    expect(recordOf(draft, undefined, scope)).toMatchObject({ things: "*", applications: [16] });
  });

  const narrow = scopeFor("application", {}, { plan: { pre_defined_role_type_ids: [manager, fuel] } });
  test.each([
    [
      "a manager gives no administrator",
      scopeFor("application", { isAdmin: false }),
      [manager, tracking, fuel],
    ],
    ["but does at a customer", scopeFor("customer", { isAdmin: false }), [admin, manager, tracking, fuel]],
    ["the plan narrows them", narrow, [manager, fuel]],
  ])("%s", (_name, scope, ids) => expect(roleOptions(scope, 16).map(({ id }) => id)).toEqual(ids));

  test("a stored role outside the plan is still named", () => {
    expect(roleOptionsFor(narrow, entry(16, tracking)).at(-1)).toEqual({ id: tracking, name: "tracking" });
  });
});

const mobile = scopeFor("application", { numberName: "Mobile" });
const nobody = { email: "", phone: "", employee_id: "", tracking_id: "" };

const atItsField = "It is said at its field.";

test.each<[string, typeof staff, number, Partial<UserDraft>, string | undefined, ContactKind?]>([
  ["who lacks nothing", staff, manager, {}, undefined],
  ["without a name", staff, manager, { name: " " }, atItsField],
  ["with half an address", staff, manager, { email: "ann@example" }, atItsField],
  ["without any role", customer, manager, { entries: [] }, atItsField],
  [
    "with a role in only one of two applications",
    customer,
    manager,
    { entries: [entry(16, manager), { application_id: 17, reports_to: 0 }] },
    atItsField,
  ],
  ["with only a number", staff, manager, { ...nobody, phone: "+919000000001" }, undefined],
  ["with only an address", staff, manager, { ...nobody, email: "ann@example.com" }, undefined],
  ["with an unconfirmed address", staff, manager, {}, "Please verify email id", "email"],
  ["with an unconfirmed number", application, manager, {}, "Please verify whatsapp number", "mobile"],
  ["without address and number", staff, fuel, nobody, "Please enter either email or whatsapp number"],
  ["who delivers fuel, without a number", application, fuel, nobody, "Please enter whatsapp number"],
  ["without address and mobile", mobile, manager, nobody, "Please enter either email or mobile number"],
  ["tracked without an id", application, tracking, nobody, "Please enter either tracking or employee id"],
  ["tracked by employee id", application, tracking, { ...nobody, employee_id: "7" }, undefined],
  [
    "who is tracked in one application and manages another, without address and number",
    customer,
    tracking,
    { ...nobody, employee_id: "7", entries: [entry(16, tracking), entry(17, manager)] },
    "Please enter either email or whatsapp number",
  ],
  ["without an application", staff, manager, { applications: [] }, "Please select an application"],
  ["whose page has one application", application, manager, { applications: [] }, undefined],
])("what stands in the way of saving a user %s", (_, scope, role_id, changes, message, unverified) => {
  const draft = { ...draftOf(rowOf(stored), scope), entries: [entry(16, role_id)], ...changes };
  const pending = { email: unverified === "email", mobile: unverified === "mobile" };
  expect(hasFieldError(draft) ? atItsField : objectionTo(draft, scope, pending)).toBe(message);
});

test("an administrator who is stored without applications is shown with all that the form offers", () => {
  const row = rowOf({ role_details: [entry(17, roleIds.admin)], applications: [] }, 17);
  expect(draftOf(row, scopeFor("staff")).applications).toEqual([16, 1]);
});
