import { fireEvent, render, screen, waitFor } from "@testing-library/react";
import { afterEach, expect, test, vi } from "vitest";
import { Audit } from "./Audit";

afterEach(() => vi.unstubAllGlobals());

const form = (name: string, rules: object[] = [], field: object = { compo: "Input" }) => ({
  Form: {
    compo: "Form",
    props: {},
    child: {
      item: { compo: "Form.Item", props: { name, label: name, rules }, child: { field } },
      save: { compo: "Button", props: { htmlType: "submit" }, child: `Save ${name}` },
    },
  },
});

const config = [
  { key: "site", name: "Site", forms: [{ type: "form" as const, config: form("city") }] },
  {
    key: "inspection_info",
    name: "Inspection",
    forms: [
      { type: "form" as const, config: form("inspector", [{ min: 10 }]) },
      {
        type: "form" as const,
        config: form("valve"),
        show_when: '"{{inspection_info.inspector}}" == "Ines"',
      },
    ],
  },
];

test("an audit keeps what every form of a section holds, and saves it even with errors", async () => {
  const request = vi.fn<typeof fetch>(async () => new Response("{}"));
  vi.stubGlobal("fetch", request);
  render(<Audit edit config={config} apiUrl="https://audits.example/7" />);
  expect(screen.queryByLabelText("valve")).toBeNull();
  fireEvent.change(screen.getByLabelText("inspector"), { target: { value: "Ines" } });
  fireEvent.change(screen.getByLabelText("valve"), { target: { value: "closed" } });

  fireEvent.click(screen.getByRole("button", { name: /^Site/ }));
  expect(screen.queryByLabelText("inspector")).toBeNull();
  fireEvent.click(screen.getByRole("button", { name: "Inspection, 100%" }));
  expect(screen.getByLabelText<HTMLInputElement>("inspector").value).toBe("Ines");
  // What is missing of each ring.
  const rings = [...document.querySelectorAll(".percentage-circle-progress")];
  expect(rings.map((ring) => ring.getAttribute("stroke-dashoffset"))).toEqual(["100", "0"]);

  fireEvent.click(screen.getByRole("button", { name: "Save inspector" }));
  await waitFor(() => expect(request).toHaveBeenCalledOnce());
  const [address, { method, body } = {}] = request.mock.lastCall!;
  expect([method, address]).toEqual(["POST", "https://audits.example/7"]);
  expect(JSON.parse(String(body))).toEqual({
    audit_version_id: 1,
    form_completion_percentage: 50,
    completion_percentage: { inspection_info: 100 },
    details: { inspection_info: { inspector: "Ines", valve: "closed" } },
  });
});

test("each stack that an audit names has a form of its own, whose values are saved beside the others'", async () => {
  const request = vi.fn<typeof fetch>(async () => new Response("{}"));
  vi.stubGlobal("fetch", request);
  const boxes = { compo: "Checkbox.Group", props: { options: ["Stack 1", "Stack 2"] } };
  const stacks = { type: "form" as const, config: form("stacks", [], boxes) };
  const ofStack = { type: "tab" as const, config: form("height"), count_from: "inspection_info.stacks" };
  const sections = [
    { key: "inspection_info", name: "Inspection", forms: [stacks] },
    {
      key: "observation",
      name: "Observation",
      forms: [ofStack, { type: "form" as const, config: form("note") }],
    },
  ];
  render(<Audit edit config={sections} apiUrl="https://audits.example/7" />);
  fireEvent.click(screen.getByLabelText("Stack 1"));
  fireEvent.click(screen.getByLabelText("Stack 2"));
  fireEvent.click(screen.getByRole("button", { name: /^Observation/ }));
  const heightOf = (stack: string) => {
    const tab = screen.getByRole("tab", { name: stack });
    fireEvent.click(tab);
    return document.getElementById(tab.getAttribute("aria-controls")!)!.querySelector("input")!;
  };
  const measure = (stack: string, value: string) => fireEvent.change(heightOf(stack), { target: { value } });
  measure("Stack 1", "30");
  measure("Stack 2", "45");
  fireEvent.change(screen.getByLabelText("note"), { target: { value: "Windy" } });
  for (const section of [/^Inspection/, /^Observation/])
    fireEvent.click(screen.getByRole("button", { name: section }));
  expect(["Stack 1", "Stack 2"].map((stack) => heightOf(stack).value)).toEqual(["30", "45"]);
  fireEvent.click(screen.getByRole("button", { name: "Save note" }));
  await waitFor(() => expect(request).toHaveBeenCalledOnce());
  expect(JSON.parse(String(request.mock.lastCall![1]!.body))).toEqual({
    audit_version_id: 1,
    // Ticks don't count.
    form_completion_percentage: 50,
    completion_percentage: { inspection_info: 0, observation: 100 },
    details: {
      inspection_info: { stacks: ["Stack 1", "Stack 2"] },
      observation: { "Stack 1": { height: "30" }, "Stack 2": { height: "45" }, note: "Windy" },
    },
  });
});

test("whoever reviews an audit reads what is stored, beside a form for remarks", async () => {
  const details = {
    inspection_summary: {
      inspection_summary: "Two leaks",
      recommendation_for_corrective_measures: "New seals",
    },
  };
  const request = vi.fn<typeof fetch>(async () => Response.json(details));
  vi.stubGlobal("fetch", request);
  const sections = [...config, { key: "inspection_summary", name: "Summary" }];
  const { container } = render(
    <Audit
      config={sections}
      apiUrl="https://audits.example/7"
      review_form_config={{ review_form_config: form("remarks") }}
    />,
  );
  fireEvent.click(screen.getByRole("button", { name: /^Summary/ }));
  await screen.findByText("Two leaks");
  expect(container.querySelector(".audit-content")!.textContent).toBe(
    "SummaryInspection summary:Two leaksRecommendation for corrective measures:New seals",
  );
  screen.getByLabelText("remarks");
  expect(request.mock.calls.map(([address, { method } = {}]) => [method, address])).toEqual([
    ["GET", "https://audits.example/7"],
  ]);
});
