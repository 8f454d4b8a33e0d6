import { fireEvent, render, screen, waitFor } from "@testing-library/react";
import { noop } from "es-toolkit";
import { useState } from "react";
import { afterEach, expect, test, vi } from "vitest";
import type { SystemRecord } from "@/data/records";
import { fakeAnswers } from "@/data/requests/fake-answers";
import { choose, textsOf } from "@/kit/fake-user";
import { catalogueOf } from "../shared/catalogue";
import { newSystem } from "../shared/systems";
import { SystemSource } from "./SystemSource";
import { setupOfEntries } from "./system-entries";
import { SystemEditor } from "./SystemEditor";

afterEach(() => vi.unstubAllGlobals());

const stored = (system_details: SystemRecord) =>
  setupOfEntries([{ source_id: 5, parameters: [], system_details }]).systems[1]!;
const added = newSystem(18);

const editor = {
  edit_mode: true,
  withoutParameters: true,
  templateFills: "forms" as const,
  catalogue: catalogueOf({}),
  category: 18,
  templates: [
    { id: 12, name: "Aerlin" },
    { id: 13, name: "Norval" },
  ],
  protocols: [],
};

test.each([
  ["stored with a template", ["Aerlin", "Norval"], stored({ template_id: 12 })],
  [
    "stored as set up by hand",
    ["Custom", "Aerlin", "Norval"],
    stored({ template_id: "custom", protocol: 1 }),
  ],
  ["added", ["Custom", "Aerlin", "Norval"], added],
  ["added, with a template", ["Aerlin", "Norval"], { ...added, system_config: { template_id: "12" } }],
])("without parameters, a system that is %s is offered %j", (_, offered, system) => {
  render(
    <SystemEditor
      {...editor}
      setup={{ ...setupOfEntries([]), systems: { 1: system } }}
      source={new SystemSource({ client_id: 1, application_id: 16 }, 18)}
      onChange={noop}
    />,
  );
  fireEvent.mouseDown(screen.getByLabelText("Template"));
  const options = document.querySelectorAll(".ant-select-item-option");
  expect([...options].map(({ textContent }) => textContent)).toEqual(offered);
});

test("a template that can't be had leaves the system with its former one, says why, and can be chosen again", async () => {
  const source = new SystemSource({ client_id: 1, application_id: 16 }, 18);
  function Page() {
    const [setup, change] = useState(setupOfEntries([]));
    return <SystemEditor {...editor} setup={setup} source={source} onChange={change} />;
  }
  const answers: Record<string, object> = { "12/details": { template_details: {} } };
  vi.stubGlobal("fetch", fakeAnswers(answers).fetch);
  render(<Page />);
  const chosen = () => textsOf(".ant-select-content")[0];
  await choose("Template", "Aerlin");
  await waitFor(() => expect(chosen()).toBe("Aerlin"));
  answers["13/details"] = { status: "failure", message: "Not your template" };
  await choose("Template", "Norval");
  await screen.findByText("Not your template");
  expect(chosen()).toBe("Aerlin");
  answers["13/details"] = { template_details: {} };
  await choose("Template", "Norval");
  await waitFor(() => expect(chosen()).toBe("Norval"));
});
