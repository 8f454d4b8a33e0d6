import { fireEvent, render, screen } from "@testing-library/react";
import { expect, test } from "vitest";
import type { AlertRule } from "@/data/records";
import { RuleTemplateList } from "./RuleTemplateList";
import type { RuleScope } from "./scopes";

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
  { id: 3, name: "Low Oil", tags: ["Fault"], expression: { expression: "{{data_packet::Oil}} == 1" } },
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

const lowFuel = "Low FuelActiveFuel Level < 25% for 5 minutesFor Count: 3 timesWithin Time: 2 hr";
const started = "Machine StartedInactive";
const lowOil = "Low OilInactiveOil == 1";
const oilChange = "Oil changeActiveAt Hours == 250 or Days from commission == 180 Add new pre alert";

async function choose(filter: string, option: string) {
  fireEvent.mouseDown(screen.getByLabelText(filter));
  fireEvent.click(await screen.findByTitle(option));
}

test("each rule of a thing says what raises it, whether it can be changed, and asks before it goes", async () => {
  render(<RuleTemplateList scope={scope} />);
  await screen.findByText("Low Oil");
  expect(document.querySelector("h2")!.textContent).toBe("4 Rule Templates for DG 1");
  expect(rows()).toEqual([lowFuel, started, lowOil, oilChange]);

  const locked = document.querySelectorAll("[role=switch]:disabled");
  expect([...locked].map((one) => one.getAttribute("aria-label"))).toEqual(["Low Oil"]);

  fireEvent.click(screen.getByLabelText("Delete Oil change"));
  const question = await screen.findByText(/^Are you sure to delete/);
  expect(question.textContent).toBe("Are you sure to delete the rule - Oil change ?");
});

test("search, status and kind keep the rules that are asked for", async () => {
  render(<RuleTemplateList scope={scope} />);
  await screen.findByText("Low Oil");
  const search = screen.getByPlaceholderText("Search Rule Templates");
  fireEvent.change(search, { target: { value: "oil" } });
  expect(rows()).toEqual([lowOil, oilChange]);
  await choose("Filter by status", "Active Templates");
  expect(rows()).toEqual([oilChange]);
  fireEvent.change(search, { target: { value: "" } });
  expect(rows()).toEqual([lowFuel, oilChange]);
  await choose("All rules", "Maintenance");
  expect(rows()).toEqual([oilChange]);
  await choose("Filter by status", "Inactive Templates");
  expect(rows()).toEqual([]);
  await choose("All rules", "Faults");
  expect(rows()).toEqual([lowOil]);
  // What is no fault, violation or maintenance is an activity.
  await choose("All rules", "Activity");
  expect(rows()).toEqual([started]);
});
