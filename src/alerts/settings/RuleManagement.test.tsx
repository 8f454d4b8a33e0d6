import { act, cleanup, fireEvent, render, screen, waitFor, within } from "@testing-library/react";
import { noop } from "es-toolkit";
import { afterEach, expect, onTestFinished, test, vi } from "vitest";
import { tellLostAnswer } from "@/data/requests/lost-answers";
import type { RequestRecord } from "@/data/requests/services";
import { showToastsWith } from "@/data/toast";
import { choose, isDialogOpen, press, textsOf, type } from "@/kit/fake-user";
import { IotRuleManagement } from "./IotRuleManagement";
import type { AlertPageProps } from "./page-props";
import { RuleManagement } from "./RuleManagement";

afterEach(() => vi.unstubAllGlobals());

const { answers, sent } = vi.hoisted(() => ({
  answers: {} as Record<string, object>,
  sent: [] as [url: string, body: unknown][],
}));
vi.mock("@/data/requests/services", async (actual) => {
  const answer = async ({ url, body }: RequestRecord) => {
    if (body) sent.push([url, JSON.parse(body)]);
    return { status: "success", ...answers[url] };
  };
  return { ...(await actual<object>()), requestPlatformApi: answer, requestUsersApi: answer };
});

const application = "/clients/3001/applications/16";
const alerts = `/alert-management${application}`;
const all = ["email", "sms", "whatsapp", "mobile_app"];
const user = (contact_id: number, first_name: string) => ({
  contact_id,
  first_name,
  role_details: [{ application_id: 16 }],
});

const people = { user_details: [user(2, "Zoe"), user(1, "Abe")] };

const step = (id: number, rule_data: object) => ({
  ...{ id, name: "Maintenance", is_active: true, tags: ["Maintenance"], allowed_delivery_media: ["email"] },
  rule_data: { maintenance_name: "MNTN_7_0", ...rule_data },
});

Object.assign(answers, {
  "/customers/3001/details": {
    application_details: [
      { application_id: 4, application_name: "Air", alert_delivery_media: ["email"] },
      { application_id: 16, application_name: "Generators", alert_delivery_media: all },
    ],
  },
  [`${application}/things/list`]: {
    things: [
      {
        ...{ id: 7, name: "DG 1", category: 18, active_status: "active" },
        parameters: [{ key: "fuel", name: "Fuel Level", unit: "%" }],
      },
      { id: 8, name: "Sold DG", category: 18, active_status: "inactive" },
      { id: 9, name: "Meter", category: 86, active_status: "active" },
      { id: 10, name: "Camera", category: 44, active_status: "active" },
      { id: 11, name: "Gate", category: 22, active_status: "active" },
    ],
    things_categories: [
      { id: 86, name: "Flow Meter" },
      { id: 22, name: "AAQMS" },
      { id: 67, name: "Vehicle" },
      { id: 18, name: "DG Set" },
    ],
  },
  [`${application}/users/list`]: people,
  // Whoever looks from above asks for those of all applications.
  "/clients/3001/applications/all/users/list": people,
  [`${alerts}/things/7/alert-rules/list`]: {
    alert_rules: [
      {
        ...{ id: 1, name: "Low Fuel", is_active: true, allowed_delivery_media: ["email", "sms"] },
        expression: { expression: "{{data_packet::value}} < {{rule_data::limit}}" },
        rule_data: { rule_param: "fuel", limit: 25 },
      },
      { id: 2, name: "Low Oil", is_active: true },
      // A single tag comes as its text alone.
      { id: 3, name: "Overload", tags: "Fault" },
      { id: 4, name: "Silent", is_active: true, expression: { type: "offline" } },
      step(5, { rule_name: "Oil change", maintenance_is_last: true }),
      step(6, {}),
    ],
  },
  [`${alerts}/users/1/things/7/alert-rules/list`]: {
    alert_rules: [
      { id: 1, is_email: true, is_sms: false },
      { id: 2, is_mobile_app: true, is_sms_enabled: false },
    ],
  },
  [`${alerts}/users/2/things/7/alert-rules/list`]: {
    alert_rules: [
      { id: 1, is_sms: true },
      { id: 2, is_email: true },
    ],
  },
});

const page = (search: string) =>
  ({
    application_id: 16,
    client_id: 3001,
    vendor_id: 1100,
    logged_in_user_role_type: 1,
    location: { pathname: "/alerts", search },
    history: {},
  }) as unknown as AlertPageProps;

const failure = { status: "failure", message: "The database is down." };

/** The platform answers so until the test ends, or what this returns is called. */
function answerWith(url: string, answer: object) {
  const before = answers[url];
  const mend = () => {
    if (before) answers[url] = before;
    else delete answers[url];
  };
  answers[url] = answer;
  onTestFinished(mend);
  return mend;
}
const breaks = (url: string) => answerWith(url, failure);

/** The switches that are there, each with its state. */
const switches = () =>
  Array.from(
    document.querySelectorAll("[role=switch]"),
    (one) => `${one.getAttribute("aria-label")}: ${one.getAttribute("aria-checked")}`,
  );

/** What is chosen above the rules. */
const choices = () => textsOf(".alert-choice");

test("a user's switches are those of the rules that can reach him, and each change is sent whole", async () => {
  sent.length = 0;
  const { rerender } = render(<RuleManagement {...page("?section=user")} />);
  await screen.findByText("Low Fuel");
  expect(document.querySelector("h2")!.textContent).toBe("Total 3 Things");
  expect(switches()).toEqual([
    "Email for Low Fuel: true",
    "SMS for Low Fuel: false",
    "Whatsapp for Low Fuel: false",
    "Email for Low Oil: false",
    "Whatsapp for Low Oil: false",
    "Mobile for Low Oil: true",
    "Email for Oil change: false",
    "Whatsapp for Oil change: false",
  ]);

  fireEvent.click(screen.getByLabelText("Whatsapp for Low Fuel"));
  await waitFor(() => expect(sent).toHaveLength(1));
  const flags = { is_email: true, is_sms: false, is_whatsapp: true, is_mobile_app: false };
  const url = `${alerts}/users/1/things/7/alert-rules/edit`;
  expect(sent).toEqual([[url, { alert_rules: [{ id: 1, is_assigned: true, ...flags }] }]]);
  await waitFor(() => expect(switches()).toContain("Whatsapp for Low Fuel: true"));

  // The alerts before a maintenance step go with it.
  fireEvent.click(screen.getByLabelText("Email for Oil change"));
  await waitFor(() => expect(sent).toHaveLength(2));
  const byMail = {
    is_assigned: true,
    is_email: true,
    is_sms: false,
    is_whatsapp: false,
    is_mobile_app: false,
  };
  const entries = [5, 6].map((id) => ({ id, key: id, ...byMail }));
  expect(sent[1]).toEqual([url, { alert_rules: entries }]);

  expect(choices()).toEqual(["Users :Abe"]);
  rerender(<RuleManagement {...page("?section=user&userId=2")} />);
  await waitFor(() =>
    expect(switches()).toEqual([
      "Email for Low Fuel: false",
      "SMS for Low Fuel: true",
      "Whatsapp for Low Fuel: false",
      "Email for Low Oil: true",
      "SMS for Low Oil: false",
      "Whatsapp for Low Oil: false",
      "Mobile for Low Oil: false",
      "Email for Oil change: false",
      "Whatsapp for Oil change: false",
    ]),
  );
  expect(choices()).toEqual(["Users :Zoe"]);
  await press("Email for Low Fuel");
  await waitFor(() => expect(sent).toHaveLength(3));
  const ofZoe = { id: 1, is_assigned: true, ...flags, is_sms: true, is_whatsapp: false };
  expect(sent[2]).toEqual([`${alerts}/users/2/things/7/alert-rules/edit`, { alert_rules: [ofZoe] }]);

  // Another thing has rules and switches of its own.
  const lowFlow = { id: 21, name: "Low Flow", is_active: true, allowed_delivery_media: ["email"] };
  const ofMeter = `${alerts}/users/2/things/9/alert-rules`;
  answerWith(`${alerts}/things/9/alert-rules/list`, { alert_rules: [lowFlow] });
  answerWith(`${ofMeter}/list`, { alert_rules: [{ id: 21, is_email: true }] });
  rerender(<RuleManagement {...page("?section=user&userId=2&thingId=9")} />);
  const byMailAlone = ["Email for Low Flow: true", "Whatsapp for Low Flow: false"];
  await waitFor(() => expect(switches()).toEqual(byMailAlone));
  expect(textsOf("[aria-current=true]")).toEqual(["Meter"]);
  await press("Whatsapp for Low Flow");
  await waitFor(() => expect(sent).toHaveLength(4));
  expect(sent[3]).toEqual([`${ofMeter}/edit`, { alert_rules: [{ id: 21, is_assigned: true, ...flags }] }]);
});

test("the things beside the switches are those of the ticked kinds, and found by name", async () => {
  const { rerender } = render(<RuleManagement {...page("?section=user")} />);
  const listed = () => [...screen.getByLabelText("Things").children].map(({ textContent }) => textContent);
  fireEvent.click(await screen.findByLabelText("Filter by category"));
  await screen.findByLabelText("Flow Meter");
  const boxes = Array.from(document.querySelectorAll("label"), ({ textContent }) => textContent);
  expect(boxes.slice(-4)).toEqual(["All", "AAQMS", "DG Set", "Flow Meter"]);
  expect(listed()).toEqual(["DG 1", "Meter", "Gate"]);
  // The one whose rules are beside them is marked.
  expect(textsOf("[aria-current=true]")).toEqual(["DG 1"]);
  fireEvent.click(screen.getByLabelText("All"));
  screen.getByText("No things found");
  fireEvent.click(screen.getByLabelText("Flow Meter"));
  expect(listed()).toEqual(["Meter"]);
  fireEvent.click(screen.getByLabelText("AAQMS"));
  expect(listed()).toEqual(["Meter", "Gate"]);
  fireEvent.click(screen.getByLabelText("Flow Meter"));
  expect(listed()).toEqual(["Gate"]);
  fireEvent.click(screen.getByLabelText("All"));
  fireEvent.click(screen.getByLabelText("Search the things"));
  fireEvent.change(screen.getByLabelText("Search the things"), { target: { value: "dg" } });
  expect(listed()).toEqual(["DG 1"]);
  // So they stay for another user.
  rerender(<RuleManagement {...page("?section=user&userId=2")} />);
  await waitFor(() => expect(choices()).toEqual(["Users :Zoe"]));
  expect(listed()).toEqual(["DG 1"]);
  await press("Close the search");
  expect(listed()).toEqual(["DG 1", "Meter", "Gate"]);

  // A phone's select offers no others, either.
  cleanup();
  vi.stubGlobal("innerWidth", 390);
  render(<RuleManagement {...page("?section=user")} />);
  fireEvent.click(await screen.findByLabelText("Filter by category"));
  fireEvent.click(await screen.findByLabelText("All"));
  fireEvent.click(screen.getByLabelText("Flow Meter"));
  fireEvent.mouseDown(screen.getByLabelText("Things :"));
  expect(textsOf(".ant-select-item-option")).toEqual(["Meter"]);
});

const active = "Make all templates active for all things";

test.each<[string, object, string[], string, unknown]>([
  ["a customer", {}, [active], "status", [{ id: 1, is_active: true }]],
  [
    "a partner who looks at a customer",
    { application_id: 17, client_id: 1200, customer_id: 3001 },
    // A reset goes alone.
    [active, "Reset to default values for all alert Template for all things"],
    "reset",
    "all",
  ],
])(
  "%s changes the rules of all things at once, and sees that at once",
  async (_name, viewer, boxes, change, alert_rules) => {
    sent.length = 0;
    render(<RuleManagement {...page("?appId=16")} {...viewer} />);
    fireEvent.click(await screen.findByText("Quick Options"));
    const toasts = told();
    await press("Apply");
    expect([toasts, sent]).toEqual([["error: Please select an option"], []]);
    expect(textsOf(".question-about").at(-1)).toBe("DG 1, Meter, Gate");
    for (const name of boxes) fireEvent.click(screen.getByRole("checkbox", { name }));
    expect(textsOf(".alert-quick-options .ant-checkbox-wrapper-checked")).toEqual([boxes.at(-1)]);
    answerWith(`${alerts}/things/7/alert-rules/list`, { alert_rules: [{ id: 1, name: "As it is now" }] });
    fireEvent.click(screen.getByText("Apply"));
    await screen.findByText("As it is now");
    expect(toasts.at(-1)).toBe("success: Alert settings updated!");
    expect(sent).toEqual([[`${alerts}/things/all/alert-rules/${change}`, { alert_rules }]]);
  },
);

test("staff see the rules of the application that they have chosen", async () => {
  render(<RuleManagement {...page("?appId=16")} application_id={12} />);
  expect(await screen.findByText("Low Fuel")).toBeTruthy();
});

test("an older address that names a thing and a user who are gone shows the first ones", async () => {
  render(<RuleManagement {...page("?section=user&thingId=8&userId=99")} />);
  await screen.findByText("Low Fuel");
  expect([choices(), textsOf("[aria-current=true]")]).toEqual([["Users :Abe"], ["DG 1"]]);
});

test("a station's limits are set one by one, and without danger its warning has no bounds", async () => {
  const list = `${alerts}/things/11/alert-rules`;
  const rule = (id: number, severity: string, keys: string[], rule_data: object) => ({
    id,
    name: `pH ${severity}`,
    is_active: true,
    tags: ["Violation", severity, "ph"],
    rule_data,
    expression: { expression: keys.map((key) => `{{data_packet::value}} > {{rule_data::${key}}}`).join(" ") },
  });
  const bounds = { ll_danger: 5, ul_danger: 10 };
  const own = { ll_warning: 6, ul_warning: 9 };
  const warning = rule(3, "Warning", ["ul_warning", "ul_danger", "ll_danger", "ll_warning"], {
    ...bounds,
    ...own,
  });
  const danger = rule(4, "Danger", ["ul_danger", "ll_danger"], bounds);
  answerWith(`${list}/list`, { alert_rules: [warning, danger] });
  render(<RuleManagement {...page("?thingId=11")} />);
  await screen.findByText("pH Danger");
  // Its rules can't be changed many at once.
  expect([screen.queryByText("Quick Options"), screen.queryByLabelText("Select all")]).toEqual([null, null]);
  const limits = [...document.querySelectorAll<HTMLInputElement>(".rule-condition input")];
  expect(limits.map((one) => `${one.getAttribute("aria-label")}: ${one.value}`)).toEqual([
    "Lower Threshold of pH Warning: 6",
    "Upper Threshold of pH Warning: 9",
    "Lower Threshold of pH Danger: 5",
    "Upper Threshold of pH Danger: 10",
  ]);

  // Only from outside the station's own application can danger be switched.
  const dangerSwitch = () => screen.getByRole("switch", { name: "pH Danger" });
  expect(dangerSwitch()).toHaveProperty("disabled", true);

  cleanup();
  const partner = { application_id: 17, client_id: 1200, customer_id: 3001 };
  render(<RuleManagement {...page("?appId=16&thingId=11")} {...partner} />);
  await screen.findByText("pH Danger");
  // New limits of the two may fit only each other: one press saves both, danger first.
  sent.length = 0;
  type("Upper Threshold of pH Warning", "11");
  type("Upper Threshold of pH Danger", "12");
  fireEvent.click(screen.getAllByText("Save")[0]!);
  await waitFor(() => expect(screen.queryByText("Save")).toBeNull());
  const newDanger = { rule_id: 4, rule_data: { ...bounds, ul_danger: "12" } };
  const newWarning = { rule_id: 3, rule_data: { ...bounds, ...own, ul_warning: "11", ul_danger: "12" } };
  const saved = (...updated_rules: object[]) => [
    `${list}/add`,
    { added_rules: [], updated_rules, deleted_rules: [] },
  ];
  expect(sent).toEqual([saved(newDanger, newWarning), saved(newWarning)]);

  // Somebody else has set another limit meanwhile.
  const rule_data = { ll_danger: 4, ul_danger: 11 };
  answerWith(`${list}/list`, { alert_rules: [warning, { ...danger, rule_data }] });
  sent.length = 0;
  fireEvent.click(dangerSwitch());
  await waitFor(() => expect(sent).toHaveLength(2));
  const unbounded = { ...own, ll_danger: 0, ul_danger: 9_999_999_999 };
  expect(sent).toEqual([
    saved({ rule_id: 4, rule_data }, { rule_id: 3, rule_data: unbounded }),
    [`${list}/status`, { alert_rules: [{ id: 4, is_active: false }] }],
  ]);
});

test("the tabs turn to the users and back, and the address says so", async () => {
  const replace = vi.fn();
  const history = { replace, location: { search: "?thingId=7" } } as unknown as AlertPageProps["history"];
  const { rerender } = render(<RuleManagement {...page("?thingId=7")} history={history} />);
  await screen.findByText("Low Fuel");
  fireEvent.click(screen.getByRole("tab", { name: "User Settings" }));
  expect(replace).toHaveBeenLastCalledWith("/alerts?thingId=7&section=user");
  rerender(<RuleManagement {...page("?thingId=7&section=user")} history={history} />);
  await screen.findByText("Total 3 Things");
  fireEvent.click(screen.getByRole("tab", { name: "Things Settings" }));
  expect(replace).toHaveBeenLastCalledWith("/alerts?thingId=7");
});

test("the same channel is set for everybody at once", async () => {
  sent.length = 0;
  render(<RuleManagement {...page("?section=user")} />);
  fireEvent.click(await screen.findByText("Quick Options"));
  const turn = (channel: string, way: string) =>
    fireEvent.click(within(screen.getByRole("radiogroup", { name: channel })).getByText(way));
  const chosen = () =>
    [...document.querySelectorAll(".alert-quick-channel :checked")].map(
      (one) => one.closest("label")!.textContent,
    );
  const toasts = told();
  expect(textsOf(".question-about").at(-1)).toBe("DG 1, Meter, Gate");
  await press("Apply");
  turn("Email Alerts for all Users", "Deactivate");
  expect(chosen()).toEqual(["Deactivate"]);
  await press("Reset");
  expect(chosen()).toEqual([]);
  await press("Apply");
  expect(sent).toEqual([]);
  const nothing = "error: Please select an option.";
  expect(toasts.splice(0)).toEqual([nothing, nothing]);
  turn("SMS Alerts for all Users", "Deactivate");
  turn("App alert for all users", "Activate");
  const mend = breaks(`${alerts}/users/all/things/all/alert-rules/edit`);
  await press("Apply");
  // The choice waits for another try.
  await waitFor(() => expect(toasts).toEqual(["error: The database is down."]));
  expect(chosen()).toEqual(["Deactivate", "Activate"]);
  mend();
  const url = `${alerts}/users/all/things/all/alert-rules/edit`;
  const refused = { id: 1, is_assigned: true, is_sms: false, is_mobile_app: true };
  expect(sent.splice(0)).toEqual([[url, { alert_rules: [refused] }]]);
  turn("Email Alerts for all Users", "Activate");
  turn("Whatsapp Alerts for all Users", "Deactivate");
  answerWith(`${alerts}/users/1/things/7/alert-rules/list`, { alert_rules: [{ id: 1, is_sms: true }] });
  fireEvent.click(screen.getByText("Apply"));
  // The table shows at once what the platform has now.
  const shown = ["Email for Low Fuel: false", "SMS for Low Fuel: true"];
  await waitFor(() => expect(switches().slice(0, 2)).toEqual(shown));
  const entry = { ...refused, is_email: true, is_whatsapp: false };
  expect(sent).toEqual([[url, { alert_rules: [entry] }]]);
});

/** The platform may write ids as texts. */
const categories = {
  categories: [
    { id: "4", name: "Things" },
    { id: "3", name: "Rental" },
  ],
};

test("a partner who rents machines out also sets what its people hear of orders", async () => {
  const rental = "/alert-management/clients/1100/applications/17";
  const person = (contact_id: number, first_name: string, is_active: number, role_type = 4) => ({
    contact_id,
    first_name,
    role_details: [{ application_id: 17, role_type }],
    activation_status_details: [{ application_id: 17, is_active }],
  });
  Object.assign(answers, {
    "/alert-management/clients/1100/categories/list": categories,
    "/clients/1100/applications/17/users/list": {
      user_details: [person(1, "Abe", 0), person(3, "Kim", 1, 1), person(2, "Mia", 1)],
    },
    [`${rental}/categories/3/alert-rules/list`]: {
      alert_rules: [{ id: 8, name: "Order placed", is_active: true }],
    },
    [`${rental}/users/2/categories/3/alert-rules/list`]: {
      alert_rules: [{ id: 8, is_email: true, is_mobile_app_enabled: false }],
    },
  });
  const partner = { application_id: 17, client_id: 1100, customer_type: [4] };
  const replace = vi.fn();
  const history = {
    replace,
    location: { search: "?catId=3&section=user" },
  } as unknown as AlertPageProps["history"];
  render(<IotRuleManagement {...page("?catId=3&section=user&userId=2")} {...partner} history={history} />);
  await screen.findByText("Order placed");
  expect(switches()).toEqual(["Email for Order placed: true", "Mobile for Order placed: false"]);
  const mayChange = () => screen.getAllByRole<HTMLButtonElement>("switch").some(({ disabled }) => !disabled);
  expect(mayChange()).toBe(true);
  expect(screen.getByLabelText("Mobile for Order placed")).toHaveProperty("disabled", true);
  fireEvent.mouseDown(screen.getByRole("combobox", { name: "Category" }));
  await screen.findByTitle("Rental Things");
  sent.length = 0;
  await press("Email for Order placed");
  await waitFor(() => expect(switches()[0]).toBe("Email for Order placed: false"));
  const none = { is_email: false, is_sms: false, is_whatsapp: false, is_mobile_app: false };
  const url = `${rental}/users/2/categories/3/alert-rules/edit`;
  expect(sent).toEqual([[url, { alert_rules: [{ id: 8, is_assigned: true, ...none }] }]]);
  // What can't be changed still can't.
  expect(screen.getByLabelText("Mobile for Order placed")).toHaveProperty("disabled", true);
  fireEvent.mouseDown(screen.getByRole("combobox", { name: "User Name" }));
  const kim = await screen.findByTitle("Kim");
  expect([...kim.parentElement!.children].map(({ textContent }) => textContent)).toEqual(["Kim", "Mia"]);
  fireEvent.click(kim);
  expect(replace.mock.calls).toEqual([["/alerts?catId=3&section=user&userId=3"]]);

  // The page begins with Kim, an administrator, whom a manager doesn't change.
  const begin = "?catId=3&section=user";
  for (const [role, search, user, may] of [
    [4, begin, "Kim", false],
    [2, begin, "Kim", false],
    [2, `${begin}&userId=2`, "Mia", true],
  ] as const) {
    cleanup();
    render(<IotRuleManagement {...page(search)} {...partner} logged_in_user_role_type={role} />);
    await screen.findByText("Order placed");
    screen.getByTitle(user);
    expect(mayChange()).toBe(may);
    await press("Select Order placed");
    expect(screen.getByText("Activate").closest("button")!.disabled).toBe(!may);
  }

  cleanup();
  const mend = breaks("/clients/1100/applications/17/users/list");
  render(<IotRuleManagement {...page("?catId=3&section=user")} {...partner} />);
  await screen.findByText("The database is down.");
  mend();
  await press("Try again");
  await screen.findByText("Order placed");

  cleanup();
  // The owner's people see them, too, among the partner's details.
  const staff = {
    client_id: 1,
    customer_id: 1100,
    logged_in_user_role_type: 4,
    customer_type: [1],
    details_customer_data: { status: "success", customer_type: [4] },
  };
  const mendRules = breaks(`${rental}/categories/3/alert-rules/list`);
  render(<IotRuleManagement {...page("?catId=3")} {...partner} {...staff} />);
  await screen.findByText("The database is down.");
  mendRules();
  await press("Try again");
  await screen.findByText("Order placed");
  expect([switches(), mayChange()]).toEqual([["Order placed: true"], false]);
  await press("Select Order placed");
  expect(screen.getByText("Make Inactive").closest("button")!.disabled).toBe(true);
  await press("Select Order placed");
  await press("Filter by status");
  await press("Inactive Templates");
  expect(switches()).toEqual(["Order placed: true"]);
  await press("Active Templates");
  expect(switches()).toEqual([]);
});

test.each([
  ["the customer", "", "/customers/3001/details"],
  ["the things", "", `${application}/things/list`],
  ["the rules", "", `${alerts}/things/7/alert-rules/list`],
  ["the users", "?section=user", `${application}/users/list`],
  ["a user's channels", "?section=user", `${alerts}/users/1/things/7/alert-rules/list`],
])("without %s the page says why, and another try brings the rules", async (_name, search, url) => {
  const mend = breaks(url);
  render(<RuleManagement {...page(search)} />);
  await screen.findByText("The database is down.");
  expect(screen.queryByRole("switch")).toBeNull();
  mend();
  await press("Try again");
  await screen.findByText("Low Fuel");
});

test.each([
  [
    "application",
    "",
    "/customers/3001/details",
    { application_details: [] },
    "There is no application with alerts here.",
  ],
  ["things", "", `${application}/things/list`, { things: [] }, "No things with alert rules"],
  ["things", "?section=user", `${application}/things/list`, { things: [] }, "No things with alert rules"],
  [
    "users",
    "?section=user",
    `${application}/users/list`,
    { user_details: [] },
    "No users in this application",
  ],
])("a customer without %s is told so at %j, and the tabs stay", async (_name, search, url, none, text) => {
  answerWith(url, none);
  render(<RuleManagement {...page(search)} />);
  await screen.findByText(text);
  expect(textsOf("[role=tab]")).toEqual(["Things Settings", "User Settings"]);
});

/** Its limit is named as the thing names the parameter. */
const fuelLimit = /^Fuel Level <.* of Low Fuel$/;

function told() {
  const toasts: unknown[] = [];
  showToastsWith(noop);
  showToastsWith((...toast) => toasts.push(toast.join(": ")));
  return toasts;
}

test("a rule is switched off and its limit is saved; while that fails, both stay as they were", async () => {
  sent.length = 0;
  const list = `${alerts}/things/7/alert-rules`;
  const toasts = told();
  const mend = [breaks(`${list}/status`), breaks(`${list}/1/edit`)];
  render(<RuleManagement {...page("")} />);
  await screen.findByText("Low Fuel");
  const limit = () => screen.getByLabelText<HTMLInputElement>(fuelLimit).value;
  const others = ["Low Oil: true", "Overload: false", "Oil change: true"];
  const changeBoth = async () => {
    await press("Low Fuel");
    type(fuelLimit, "30");
    await press("Save");
  };
  await changeBoth();
  const why = "error: The database is down.";
  await waitFor(() => expect(toasts).toEqual([why, why]));
  expect([...switches(), limit()]).toEqual(["Low Fuel: true", ...others, "30"]);
  screen.getByText("Save");

  for (const one of mend) one();
  await changeBoth();
  await waitFor(() => expect(screen.queryByText("Save")).toBeNull());
  expect([...switches(), limit()]).toEqual(["Low Fuel: false", ...others, "30"]);
  const status = [`${list}/status`, { alert_rules: [{ id: 1, is_active: false }] }];
  const values = [`${list}/1/edit`, { rule_data: { rule_param: "fuel", limit: "30" } }];
  expect(sent).toEqual([status, values, status, values]);

  // The alerts before a maintenance step go with it.
  await press("Oil change");
  await waitFor(() => expect(switches().at(-1)).toBe("Oil change: false"));
  const steps = [5, 6].map((id) => ({ id, is_active: false }));
  expect(sent.slice(4)).toEqual([[`${list}/status`, { alert_rules: steps }]]);

  // A colleague has set all back: nothing waits to be saved over that.
  await act(async () => tellLostAnswer());
  await waitFor(() => expect([...switches(), limit()]).toEqual(["Low Fuel: true", ...others, "25"]));
  expect(screen.queryByText("Save")).toBeNull();
  await choose("All rules", "Faults");
  expect(switches()).toEqual(["Overload: false"]);
});

test("a channel that can't be switched stays as it was, and can be tried again", async () => {
  const toasts = told();
  const mend = breaks(`${alerts}/users/1/things/7/alert-rules/edit`);
  render(<RuleManagement {...page("?section=user")} />);
  await screen.findByText("Low Fuel");
  await press("SMS for Low Fuel");
  await waitFor(() => expect(toasts).toEqual(["error: The database is down."]));
  expect(switches()).toContain("SMS for Low Fuel: false");
  mend();
  await press("SMS for Low Fuel");
  await waitFor(() => expect(switches()).toContain("SMS for Low Fuel: true"));
  // Several rules can be switched together, one has its own switches.
  await press("Select Low Fuel");
  expect(screen.queryByText("Activate")).toBeNull();
  await press("Select Low Oil");
  screen.getByText("Activate");
});

test("staff choose another application, thing and user, each of which the address names", async () => {
  const replace = vi.fn();
  const history = { replace, location: { search: "?appId=16&section=user" } };
  const staff = { application_id: 12, history: history as unknown as AlertPageProps["history"] };
  const { rerender } = render(<RuleManagement {...page("?appId=16&section=user")} {...staff} />);
  await screen.findByText("Low Fuel");
  fireEvent.mouseDown(screen.getByLabelText("Users :"));
  type("Users :", "zo");
  expect(textsOf(".ant-select-item-option")).toEqual(["Zoe"]);
  await choose("Users :", "Zoe");
  expect(replace).toHaveBeenLastCalledWith("/alerts?appId=16&section=user&userId=2");
  await press("Meter");
  expect(replace).toHaveBeenLastCalledWith("/alerts?appId=16&section=user&thingId=9");
  await choose("Application :", "Air");
  expect(replace).toHaveBeenLastCalledWith("/alerts?appId=4&section=user");
  // A phone has a select in place of the list of things.
  vi.stubGlobal("innerWidth", 390);
  rerender(<RuleManagement {...page("?appId=16&section=user")} {...staff} />);
  await choose("Things :", "Meter");
  expect(replace).toHaveBeenLastCalledWith("/alerts?appId=16&section=user&thingId=9");
  vi.unstubAllGlobals();

  history.location.search = "?appId=16";
  rerender(<RuleManagement {...page("?appId=16")} {...staff} />);
  await screen.findByText("Low Fuel");
  await choose("Things :", "Meter");
  expect(replace).toHaveBeenLastCalledWith("/alerts?appId=16&thingId=9");
  await choose("Application :", "Air");
  expect(replace).toHaveBeenLastCalledWith("/alerts?appId=4");

  // Another thing has rules of its own.
  const meter = `${alerts}/things/9/alert-rules`;
  const lowFlow = { id: 21, name: "Low Flow", is_active: true };
  answerWith(`${meter}/list`, { alert_rules: [lowFlow, { ...lowFlow, id: 22, name: "No Flow" }] });
  rerender(<RuleManagement {...page("?appId=16&thingId=9")} {...staff} />);
  await screen.findByText("Low Flow");
  expect(choices()).toContain("Things :Meter");
  sent.length = 0;
  await press("No Flow");
  await waitFor(() => expect(switches()).toEqual(["Low Flow: true", "No Flow: false"]));
  expect(sent).toEqual([[`${meter}/status`, { alert_rules: [{ id: 22, is_active: false }] }]]);
  rerender(<RuleManagement {...page("?appId=16")} {...staff} />);
  await screen.findByText("Low Fuel");

  // What would be lost is asked about first.
  replace.mockClear();
  for (const [field, value] of [
    [fuelLimit, "30"],
    ["Maintenance name", "Oil and filters"],
  ] as const) {
    type(field, value);
    await choose("Things :", "Meter");
    await waitFor(() => expect(isDialogOpen()).toBe(true));
    expect(replace).not.toHaveBeenCalled();
    await press("Discard");
    expect(replace.mock.calls.splice(0)).toEqual([["/alerts?appId=16&thingId=9"]]);
    await waitFor(() => expect(isDialogOpen()).toBe(false));
    fireEvent.click(screen.getAllByText("Discard")[0]!);
  }
});

test("who turns to another application, or another customer, has their things, rules and channels", async () => {
  const people = {
    user_details: [{ ...user(1, "Abe"), role_details: [4, 16].map((id) => ({ application_id: id })) }],
  };
  answerWith("/clients/3001/applications/all/users/list", people);
  const air = "/clients/3001/applications/4";
  const high = { id: 31, name: "High PM", is_active: true };
  answerWith(`${air}/things/list`, {
    things: [{ id: 12, name: "Yard", category: 22, active_status: "active" }],
  });
  answerWith(`/alert-management${air}/things/12/alert-rules/list`, { alert_rules: [high] });
  answerWith(`/alert-management${air}/users/1/things/12/alert-rules/list`, {
    alert_rules: [{ id: 31, is_email: true }],
  });
  const staff = { application_id: 12 };
  const { rerender } = render(<RuleManagement {...page("?appId=16")} {...staff} />);
  await screen.findByText("Low Fuel");
  rerender(<RuleManagement {...page("?appId=4")} {...staff} />);
  await waitFor(() => expect(switches()).toEqual(["High PM: true"]));
  expect(choices()).toEqual(["Application :Air", "Things :Yard"]);

  rerender(<RuleManagement {...page("?appId=16&section=user")} {...staff} />);
  await screen.findByText("Low Fuel");
  rerender(<RuleManagement {...page("?appId=4&section=user")} {...staff} />);
  await waitFor(() => expect(switches()).toEqual(["Email for High PM: true"]));
  expect(textsOf(".alert-things button[title]")).toEqual(["Yard"]);

  answerWith("/customers/3002/details", answers["/customers/3001/details"]!);
  answerWith("/clients/3002/applications/16/things/list", { things: [] });
  rerender(<RuleManagement {...page("?appId=16")} {...staff} customer_id={3002} />);
  await screen.findByText("No things with alert rules");
});

test("a partner sees a customer's own alerts, and nobody else's in place of a user who can't be loaded", async () => {
  const mend = breaks("/clients/1200/applications/17/users/list");
  const partner = { application_id: 17, client_id: 1200, customer_id: 3001 };
  const { rerender } = render(<RuleManagement {...page("?appId=16&section=user")} {...partner} />);
  await screen.findByText("Low Fuel");
  const failed = "Some users could not be loaded. The database is down.";
  screen.getByText(failed);
  rerender(<RuleManagement {...page("?appId=16&section=user&userId=99")} {...partner} />);
  expect([switches(), screen.queryByText("No users in this application")]).toEqual([[], null]);
  mend();
  await press("Try again");
  await waitFor(() => expect(screen.queryByText(failed)).toBeNull());
  fireEvent.mouseDown(screen.getByLabelText("Users :"));
  expect(textsOf(".ant-select-item")).toEqual(["Customer Users", "Abe", "Zoe"]);

  // What is set for everybody at once is set for this customer's people and things alone.
  rerender(<RuleManagement {...page("?appId=16&section=user")} {...partner} />);
  sent.length = 0;
  await press("Quick Options");
  const sms = within(screen.getByRole("radiogroup", { name: "SMS Alerts for all Users" }));
  fireEvent.click(sms.getByText("Deactivate"));
  await press("Apply");
  const entry = { id: 1, is_assigned: true, is_sms: false };
  expect(sent).toEqual([[`${alerts}/users/all/things/all/alert-rules/edit`, { alert_rules: [entry] }]]);
});

test("a partner's people hear of its customers' things by the partner's own channels alone", async () => {
  const rules = "/alert-management/clients/1100/applications/16";
  Object.assign(answers, {
    "/customers/1100/details": {
      application_details: [
        { application_id: 16, application_name: "Generators", alert_delivery_media: all },
        { application_id: 17, application_name: "Partners", alert_delivery_media: ["email"] },
      ],
    },
    "/clients/1100/applications/16/things/list": answers[`${application}/things/list`],
    "/clients/1100/applications/all/users/list": { user_details: [user(1, "Abe")] },
    [`${rules}/things/7/alert-rules/list`]: answers[`${alerts}/things/7/alert-rules/list`],
    [`${rules}/users/1/things/7/alert-rules/list`]: { alert_rules: [{ id: 1, is_email: true }] },
    "/clients/1/applications/12/users/list": {
      user_details: [{ ...user(6, "Of the owner"), applications: [16], industries: "*" }],
    },
  });
  const own = { application_id: 17, client_id: 1100, vendor_id: 1 };
  render(<IotRuleManagement {...page("?section=user")} {...own} />);
  await screen.findByText("Low Fuel");
  fireEvent.mouseDown(screen.getByLabelText("Users :"));
  expect(textsOf(".ant-select-item-option")).toEqual(["Abe"]);
  expect(switches()).toEqual([
    "Email for Low Fuel: true",
    "Email for Low Oil: false",
    "Email for Silent: false",
    "Email for Oil change: false",
  ]);

  // One that rents machines out has those of its orders beside them.
  cleanup();
  answerWith("/alert-management/clients/1100/categories/list", categories);
  const push = vi.fn();
  const history = { push, location: { search: "" } } as unknown as AlertPageProps["history"];
  const renting = { application_id: 17, client_id: 1100, customer_type: [4], history };
  render(<IotRuleManagement {...page("")} {...renting} />);
  await screen.findByText("Low Fuel");
  screen.getByTitle("Rental Things");
  await choose("Category :", "Rental");
  expect(push.mock.calls).toEqual([["/alerts?catId=3"]]);

  cleanup();
  const mend = breaks("/alert-management/clients/1100/categories/list");
  render(<IotRuleManagement {...page("")} {...renting} />);
  await screen.findByText("The categories could not be loaded. The database is down.");
  mend();
  await press("Try again");
  await screen.findByTitle("Rental Things");
});
