import { fireEvent, render, screen, waitFor } from "@testing-library/react";
import { afterEach, expect, test, vi } from "vitest";
import { Audit } from "./Audit";

afterEach(() => vi.unstubAllGlobals());

const form = (name: string, rules: object[] = []) => ({
  Form: {
    compo: "Form",
    props: {},
    child: {
      item: { compo: "Form.Item", props: { name, label: name, rules }, child: { field: { compo: "Input" } } },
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
