import { act, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, expect, test, vi } from "vitest";
import type { AlertRule, AlertRuleChangeSet } from "@/data/records";
import { tellLostAnswer } from "@/data/requests/lost-answers";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { notifyUser } from "@/kit/feedback/notify-user";
import { choose, press, textsOf, type } from "@/kit/fake-user";
import { RuleTemplateList } from "./RuleTemplateList";
import type { RuleScope } from "./scopes";

vi.mock("@/kit/feedback/notify-user");
// What jsdom leaves out.
Element.prototype.scrollIntoView = () => {};
afterEach(() => vi.unstubAllGlobals());

const rules: AlertRule[] = [
  {
    id: 1,
    name: "Low Fuel",
    is_active: true,
    tags: ["Violation", "fuel"],
    expression: {
      expression: "{{data_packet::value}} < {{rule_data::limit}} for {{rule_data::minutes}} minutes",
      default_values: { minutes: 5 },
      for_count: 3,
      within_time: 2,
    },
    rule_data: { rule_param: "fuel", limit: 25 },
  },
  { id: 2, name: "Machine Started", tags: [], expression: { expression: "on", show_expression: 0 } },
  {
    id: 3,
    name: "Low Oil",
    tags: ["Fault"],
    expression: { expression: "{{data_packet::Oil}} < {{rule_data::limit}}" },
    rule_data: { limit: 2 },
  },
  {
    id: 4,
    name: "Maintenance",
    is_active: true,
    tags: ["Maintenance"],
    expression: { type: "maintenance" },
    rule_data: {
      rule_name: "Oil change",
      maintenance_name: "MNTN_7_0",
      maintenance_is_last: true,
      maintenance_min_run_hour: 250,
      maintenance_time_period: 180,
    },
  },
];

const scope = {
  key: "DG 1",
  load: async () => rules,
  isLocked: ({ id }: AlertRule) => id === 3,
  thing: { id: 7, name: "DG 1", parameters: [{ key: "fuel", name: "Fuel Level", unit: "%" }] },
} as unknown as RuleScope;

/** Each row as it is read, with what stands in its inputs. */
const rows = () =>
  [...document.querySelectorAll(".rule-card-rows > li")].map((row) => {
    const copy = row.cloneNode(true) as HTMLElement;
    for (const input of copy.querySelectorAll("input"))
      input.replaceWith(input.type === "text" ? input.value : "");
    return copy.textContent;
  });

/** The rules in sight, by their switches. */
const names = () => screen.queryAllByRole("switch").map(({ ariaLabel }) => ariaLabel);

const lowFuel = "Low FuelActiveFuel Level < 25% for 5 minutesFor Count: 3 timesWithin Time: 2 hr";
const started = "Machine StartedInactive";
const lowOil = "Low OilInactiveOil < 2";
const oilChange = "Oil changeActiveAt Hours == 250 or Days from commission == 180 Add new pre alert";

test("each rule of a thing says what raises it, whether it can be changed, and asks before it goes", async () => {
  const load = vi.fn(scope.load);
  const saveChanges = vi.fn(() => Promise.reject<object>(new RequestFailure("refused", "Not yours")));
  const calls = { load, setStatus: async () => ({}) };
  render(<RuleTemplateList scope={{ ...scope, ...calls, thing: { ...scope.thing!, saveChanges } }} />);
  await screen.findByText("Low Oil");
  expect(document.querySelector("h2")!.textContent).toBe("4 Rule Templates for DG 1");
  expect(rows()).toEqual([lowFuel, started, lowOil, oilChange]);

  const locked = document.querySelectorAll(".rule-card-rows :disabled");
  expect([...locked].map((one) => one.getAttribute("aria-label"))).toEqual(["Low Oil", "limit of Low Oil"]);

  type("Days from commission, Oil change", "365");
  // The other rules stay in sight.
  const edited = oilChange.replace("180", "365");
  expect(rows()).toEqual([lowFuel, started, lowOil, edited]);
  // What is typed stays while another rule is switched, and when all are loaded anew.
  await press("Low Fuel");
  expect(rows()).toEqual([lowFuel.replace("Active", "Inactive"), started, lowOil, edited]);
  // So it does where they can't be had, and that is said.
  load.mockRejectedValueOnce(new RequestFailure("failed", "No network"));
  await act(async () => tellLostAnswer());
  expect(notifyUser).toHaveBeenLastCalledWith("error", "No network", "toast");
  expect(rows()).toEqual([lowFuel.replace("Active", "Inactive"), started, lowOil, edited]);
  await act(async () => tellLostAnswer());
  expect(rows()).toEqual([lowFuel, started, lowOil, edited]);
  await press("Discard");

  fireEvent.click(screen.getByLabelText("Delete Oil change"));
  const [question] = await screen.findAllByText(/^Are you sure to delete/);
  expect(question!.textContent).toBe("Are you sure to delete the rule - Oil change ?");
  // It says whose rule it is.
  expect(textsOf(".question-about").at(-1)).toBe("DG 1");
  expect(saveChanges).not.toHaveBeenCalled();
  await press("Delete");
  await vi.waitFor(() => expect(notifyUser).toHaveBeenLastCalledWith("error", "Not yours", "toast"));
  expect(rows()).toEqual([lowFuel, started, lowOil, oilChange]);

  saveChanges.mockImplementation(async () => load.mockResolvedValue(rules.slice(0, 3)));
  await press("Delete Oil change");
  await press("Delete");
  await vi.waitFor(() => expect(rows()).toEqual([lowFuel, started, lowOil]));
  const change = { added_rules: [], updated_rules: [], deleted_rules: [4] };
  expect(saveChanges.mock.lastCall).toEqual([change]);
});

test("search, status and kind keep the rules that are asked for, also of the next thing", async () => {
  const { rerender } = render(<RuleTemplateList scope={scope} />);
  await screen.findByText("Low Oil");
  const search = screen.getByPlaceholderText("Search Rule Templates");
  fireEvent.change(search, { target: { value: "oil" } });
  expect(names()).toEqual(["Low Oil", "Oil change"]);
  expect(textsOf("h2")).toEqual(["2 Rule Templates for DG 1"]);
  await choose("Filter by status", "Active Templates");
  expect(names()).toEqual(["Oil change"]);
  fireEvent.change(search, { target: { value: "" } });
  expect(names()).toEqual(["Low Fuel", "Oil change"]);
  const limit = /^Fuel Level <.* of Low Fuel$/;
  type(limit, "30");
  await choose("All rules", "Maintenance");
  // A typed limit stays in sight until it is saved.
  expect(names()).toEqual(["Low Fuel", "Oil change"]);
  expect(screen.getByLabelText<HTMLInputElement>(limit).value).toBe("30");
  await press("Discard");
  expect(names()).toEqual(["Oil change"]);
  screen.getByText("Add new maintenance rule");
  await choose("All rules", "Violation");
  expect([names(), screen.queryByText("Add new maintenance rule")]).toEqual([["Low Fuel"], null]);
  await choose("Filter by status", "Inactive Templates");
  expect(names()).toEqual([]);
  screen.getByText("No rule templates found");
  await choose("All rules", "Faults");
  expect(names()).toEqual(["Low Oil"]);
  // What is no fault, violation or maintenance is an activity.
  await choose("All rules", "Activity");
  expect(names()).toEqual(["Machine Started"]);
  const load = async () => rules.map((rule) => ({ ...rule, name: `${rule.name} 2` }));
  rerender(<RuleTemplateList scope={{ ...scope, key: "DG 2", load }} />);
  await screen.findByText("Machine Started 2");
  expect(names()).toEqual(["Machine Started 2"]);
});

test("a phone filters by status, and edits maintenance steps, but neither adds nor deletes any", async () => {
  vi.stubGlobal("innerWidth", 390);
  render(<RuleTemplateList scope={scope} />);
  await screen.findByText("Low Oil");
  expect(names()).toHaveLength(4);
  expect(screen.queryByText("Add new pre alert")).toBeNull();
  expect(screen.queryByLabelText(/^Delete/)).toBeNull();
  expect(screen.queryByText("Add new maintenance rule")).toBeNull();
  expect(screen.getByLabelText("Days from commission, Oil change")).toHaveProperty("disabled", false);
  // Both kinds are ticked at first.
  await press("Filter by status");
  await press("Inactive Templates");
  expect(names()).toEqual(["Low Fuel", "Oil change"]);
});

test("ticked rules that a search hides are changed, too, once a question has named them", async () => {
  const setStatus = vi.fn(async (_: object[]) => ({}));
  render(<RuleTemplateList scope={{ ...scope, setStatus, mayEdit: true }} />);
  await screen.findByText("Low Oil");
  await press("Select Low Fuel");
  await press("Select Oil change");
  type("Search Rule Templates", "oil");
  await press("Make Inactive");
  await screen.findByText("2 selected, 1 hidden by the filters");
  expect(textsOf(".ant-modal-confirm-title").at(-1)).toBe("Make Inactive of DG 1");
  screen.getByText("Low Fuel, Oil change");
  expect(setStatus).not.toHaveBeenCalled();
  await press("Ok");
  const changes = [1, 4].map((id) => ({ id, is_active: false }));
  await vi.waitFor(() => expect(setStatus.mock.calls).toEqual([[changes]]));
});

const step = (id: number, isMain: boolean, from: number, upto: number, group = 0): AlertRule => ({
  ...{ id, name: "Maintenance", is_active: true, tags: ["Maintenance"] },
  expression: { type: "maintenance" },
  rule_data: {
    rule_name: ["Oil change", "Overhaul"][group],
    maintenance_name: `MNTN_7_${group}`,
    next_maintenance_name: `MNTN_7_${group + 1}`,
    maintenance_is_last: isMain,
    maintenance_min_run_hour: from,
    maintenance_max_run_hour: upto,
    maintenance_required_runhour: 250,
    maintenance_required_timout: 0,
  },
});
const last = 999_999_999;
const steps = [
  step(11, false, 200, 230),
  step(12, false, 230, 250),
  step(13, true, 250, 500),
  step(14, true, 500, last, 1),
];

test("edited maintenance steps are thrown away or saved together, without the pre-alert that was taken out", async () => {
  const saveChanges = vi.fn(async () => ({}));
  const load = vi.fn(async () => steps);
  const thing = { ...scope.thing!, saveChanges };
  render(<RuleTemplateList scope={{ ...scope, load, thing }} />);
  const main = "At Hours, Oil change";
  const hours = () => screen.getAllByLabelText<HTMLInputElement>(/^At Hours/).map(({ value }) => value);
  await screen.findByLabelText(main);
  expect(hours()).toEqual(["250", "200", "230", "500"]);

  // Steps that are out of order aren't sent, nor those to which somebody else has added one meanwhile.
  type(main, "500");
  await press("Save");
  const said = (words: string) => expect(notifyUser).toHaveBeenLastCalledWith("error", words, "toast");
  await vi.waitFor(() => said("Runhour must be greater than the previous !"));
  type(main, "300");
  load.mockResolvedValueOnce([...steps, step(15, true, 900, last, 2)]);
  await press("Save");
  await vi.waitFor(() => said("Somebody else has added or deleted steps. Please open this page again."));
  expect(saveChanges).not.toHaveBeenCalled();
  await press("Discard");
  expect(screen.queryByText("Save")).toBeNull();

  type(main, "300");
  const rename = (value: string) =>
    fireEvent.change(screen.getAllByLabelText("Maintenance name")[0]!, { target: { value } });
  rename("Filters");
  await press("Discard");
  expect(hours()).toEqual(["250", "200", "230", "500"]);
  expect(screen.getAllByLabelText<HTMLInputElement>("Maintenance name")[0]!.value).toBe("Oil change");

  type(main, "300");
  await press("Remove Pre Alert 2 of Oil change");
  // To delete another step would save these changes unasked.
  expect(screen.getByLabelText("Delete Overhaul")).toHaveProperty("disabled", true);
  expect(screen.getByLabelText("Delete Oil change")).toHaveProperty("disabled", false);
  rename("Oil and filters");
  fireEvent.change(screen.getByPlaceholderText("Search Rule Templates"), { target: { value: "battery" } });
  expect(hours()).toEqual(["300", "200"]);
  await press("Save");
  const due = { rule_name: "Oil and filters", maintenance_required_runhour: 300, maintenance_time_period: 0 };
  expect(saveChanges).toHaveBeenCalledExactlyOnceWith({
    added_rules: [],
    updated_rules: [
      { rule_id: 11, rule_data: { ...steps[0]!.rule_data, ...due, maintenance_max_run_hour: 300 } },
      { rule_id: 13, rule_data: { ...steps[2]!.rule_data, ...due, maintenance_min_run_hour: 300 } },
    ],
    deleted_rules: [12],
  });
  // The form is closed then, and the list is as it is searched.
  await screen.findByText("No rule templates found");
  expect(screen.queryByText("Save")).toBeNull();
});

test("who types again what is stored has nothing to save", async () => {
  const stored = steps.map((one) => ({
    ...one,
    rule_data: { ...one.rule_data, maintenance_time_period: 0 },
  }));
  render(<RuleTemplateList scope={{ ...scope, load: async () => [rules[0]!, ...stored] }} />);
  await screen.findByText("Low Fuel");
  for (const [field, other, own] of [
    [/^Fuel Level <.* of Low Fuel$/, "30", "25"],
    ["At Hours, Oil change", "300", "250"],
  ] as const) {
    type(field, other);
    screen.getByText("Save");
    type(field, own);
    expect(screen.queryByText("Save")).toBeNull();
  }
});

test("a maintenance step has at most five pre-alerts, and is due at whole hours", async () => {
  render(<RuleTemplateList scope={{ ...scope, load: async () => steps }} />);
  await screen.findByLabelText("At Hours, Overhaul");
  // Each step offers one more.
  expect(screen.getAllByText("Add new pre alert")).toHaveLength(2);
  for (let count = 0; count < 5; count++) await press("Add new pre alert");
  expect(screen.getAllByText("Add new pre alert")).toHaveLength(1);
  expect(textsOf(".maintenance-label").slice(-5)).toEqual(
    [1, 2, 3, 4, 5].map((place) => `Pre Alert ${place}`),
  );
  const hours = screen.getByLabelText<HTMLInputElement>("At Hours, Overhaul");
  type("At Hours, Overhaul", "600.7");
  fireEvent.blur(hours);
  expect(hours.value).toBe("600");
});

test("steps whose save got no answer are shown as the platform has them, and not added a second time", async () => {
  let stored = steps;
  const saveChanges = vi.fn(async () => {
    stored = [...steps.slice(0, 3), step(14, true, 500, 1000, 1), step(15, true, 1000, last, 2)];
    throw new RequestFailure("failed", "No answer");
  });
  const thing = { ...scope.thing!, saveChanges };
  render(<RuleTemplateList scope={{ ...scope, load: async () => stored, thing }} />);
  await screen.findByLabelText("At Hours, Overhaul");
  await press("Add new maintenance rule");
  type("At Hours, New Maintenance", "1000");
  await press("Save");
  await vi.waitFor(() => expect(notifyUser).toHaveBeenLastCalledWith("error", "No answer", "toast"));
  screen.getByText("Save");
  await act(async () => tellLostAnswer());
  await vi.waitFor(() => expect(screen.queryByText("Save")).toBeNull());
  const hours = screen.getAllByLabelText<HTMLInputElement>(/^At Hours/).map(({ value }) => value);
  expect(hours).toEqual(["250", "200", "230", "500", "1000"]);
});

test("steps whose save hung before it was sent don't undo those that were saved later", async () => {
  const load = vi.fn(async () => steps);
  const saveChanges = vi.fn(async (_: AlertRuleChangeSet) => ({}));
  const thing = { ...scope.thing!, saveChanges };
  const open = async () => {
    const { unmount } = render(<RuleTemplateList scope={{ ...scope, load, thing }} />);
    await screen.findByLabelText("At Hours, Overhaul");
    return unmount;
  };
  const leave = await open();
  let answer!: (rules: AlertRule[]) => void;
  load.mockReturnValueOnce(new Promise((done) => (answer = done)));
  type("At Hours, Overhaul", "600");
  await press("Save");
  leave();
  await open();
  type("At Hours, Overhaul", "700");
  await press("Save");
  await vi.waitFor(() => expect(saveChanges).toHaveBeenCalledOnce());
  await act(async () => answer(steps));
  const begins = saveChanges.mock.calls.map(
    ([{ updated_rules }]) => updated_rules.at(-1)!.rule_data.maintenance_min_run_hour,
  );
  expect(begins).toEqual([700]);
});

test("a thing without any rule can get its first maintenance step", async () => {
  const saveChanges = vi.fn(async (_: AlertRuleChangeSet) => ({}));
  const thing = { ...scope.thing!, saveChanges };
  render(<RuleTemplateList scope={{ ...scope, load: async () => [], thing }} />);
  await screen.findByText("No rule templates found");
  await press("Add new maintenance rule");
  type("At Hours, New Maintenance", "250");
  type("Days from commission, New Maintenance", "180");
  await press("Save");
  const { added_rules, ...others } = saveChanges.mock.lastCall![0];
  expect(others).toEqual({ updated_rules: [], deleted_rules: [] });
  expect(added_rules.map(({ rule_data }) => rule_data)).toMatchObject([
    {
      rule_name: "New Maintenance",
      maintenance_name: "MNTN_7_0",
      maintenance_min_run_hour: 250,
      maintenance_time_period: 180,
    },
  ]);
});

test("a new maintenance step is saved with its pre-alert, and the step before it ends where it begins", async () => {
  const saveChanges = vi.fn(async (_: object) => ({}));
  const thing = { ...scope.thing!, saveChanges };
  render(<RuleTemplateList scope={{ ...scope, load: async () => steps, thing }} />);
  await screen.findByLabelText("At Hours, Overhaul");
  await press("Add new maintenance rule");
  const due = screen.getAllByLabelText<HTMLInputElement>(/^(At Hours|Days from commission), New/);
  expect(due.map(({ value }) => value)).toEqual(["", ""]);
  // Until it is saved there is nothing to switch or to delete.
  expect(screen.getByLabelText("Select New Maintenance")).toHaveProperty("disabled", true);
  expect(screen.queryAllByLabelText(/^(Delete )?New Maintenance$/)).toEqual([]);
  type("Maintenance name", "Belts");
  type("At Hours, Belts", "1000");
  await press("Add new pre alert");
  type("At Hours, Pre Alert 1 of Belts", "900");
  await press("Save");
  const modes = [
    { mode: "email", template_id: 104 },
    { mode: "mobile_app", template_id: 105 },
    { mode: "sms", template_id: 106 },
  ];
  const belts = (isMain: boolean, from: number, upto: number) => ({
    ...{ data_type: 1, art_id: 286, tags: ["Maintenance"], is_active: 1 },
    rule_actions: [
      { type: "alert", modes },
      { type: "ticket_generation", upon: "violation" },
    ],
    rule_data: {
      rule_name: "Belts",
      maintenance_name: "MNTN_7_2",
      next_maintenance_name: "MNTN_7_3",
      next_maintenance_start_runhour: last,
      maintenance_is_last: isMain,
      maintenance_min_run_hour: from,
      maintenance_max_run_hour: upto,
      maintenance_time_period: 0,
      maintenance_required_runhour: 1000,
      maintenance_required_timout: 0,
    },
  });
  const overhaul = { maintenance_max_run_hour: 900, next_maintenance_start_runhour: 900 };
  expect(saveChanges).toHaveBeenCalledExactlyOnceWith({
    added_rules: [belts(false, 900, 1000), belts(true, 1000, last)],
    updated_rules: [
      {
        rule_id: 14,
        rule_data: { ...steps[3]!.rule_data, ...overhaul, maintenance_time_period: 0 },
      },
    ],
    deleted_rules: [],
  });
});
