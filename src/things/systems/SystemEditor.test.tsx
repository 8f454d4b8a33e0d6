import { fireEvent, render, screen } from "@testing-library/react";
import { noop } from "es-toolkit";
import { expect, test } from "vitest";
import type { SystemRecord } from "@/data/records";
import { catalogueOf } from "../shared/catalogue";
import { newSystem } from "../shared/systems";
import { SystemSource } from "./SystemSource";
import { setupOfEntries } from "./system-entries";
import { SystemEditor } from "./SystemEditor";

const stored = (system_details: SystemRecord) =>
  setupOfEntries([{ source_id: 5, parameters: [], system_details }]).systems[1]!;
const added = newSystem(18);

test.each([
  ["stored with a template", ["Aerlin"], stored({ template_id: 12 })],
  ["stored as set up by hand", ["Custom", "Aerlin"], stored({ template_id: "custom", protocol: 1 })],
  ["added", ["Custom", "Aerlin"], added],
  ["added, with a template", ["Aerlin"], { ...added, system_config: { template_id: "12" } }],
])("without parameters, a system that is %s is offered %j", (_, offered, system) => {
  render(
    <SystemEditor
      edit_mode
      withoutParameters
      templateFills="forms"
      setup={{ ...setupOfEntries([]), systems: { 1: system } }}
      catalogue={catalogueOf({})}
      category={18}
      templates={[{ id: 12, name: "Aerlin" }]}
      protocols={[]}
      source={new SystemSource({ client_id: 1, application_id: 16 }, 18)}
      onChange={noop}
    />,
  );
  fireEvent.mouseDown(screen.getByLabelText("Template"));
  const options = document.querySelectorAll(".ant-select-item-option");
  expect([...options].map(({ textContent }) => textContent)).toEqual(offered);
});
