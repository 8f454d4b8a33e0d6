import { cleanup, fireEvent, render, screen, waitFor } from "@testing-library/react";
import { noop } from "es-toolkit";
import { useState } from "react";
import { afterEach, expect, test, vi } from "vitest";
import { field, formOf } from "@demo/forms";
import type { ParameterDetail, SystemRecord } from "@/data/records";
import { fakeAnswers } from "@/data/requests/fake-answers";
import { choose, chosenIn, isDialogOpen, offered, press, textsOf, type } from "@/kit/fake-user";
import { catalogueOf } from "../shared/catalogue";
import { shownFields } from "../shared/shown-fields";
import { newSystem } from "../shared/systems";
import { ConfigTemplateForm } from "./ConfigTemplateForm";
import { ProtocolForm } from "./ProtocolForm";
import { SystemSource } from "./SystemSource";
import { setupOfEntries } from "./system-entries";
import { SystemEditor } from "./SystemEditor";

Element.prototype.scrollIntoView = () => {};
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
])("without parameters, a system that is %s is offered %j", (_, templates, system) => {
  render(
    <SystemEditor
      {...editor}
      setup={{ ...setupOfEntries([]), systems: { 1: system } }}
      source={new SystemSource({ client_id: 1, application_id: 16 }, 18)}
      onChange={noop}
    />,
  );
  fireEvent.mouseDown(screen.getByLabelText("Template"));
  expect(offered()).toEqual(templates);
});

test("a template that can't be had leaves the system with its former one, says why, and can be chosen again; a further system has its own", async () => {
  const source = new SystemSource({ client_id: 1, application_id: 16 }, 18);
  function Page() {
    const [setup, change] = useState(setupOfEntries([]));
    return <SystemEditor {...editor} setup={setup} source={source} onChange={change} />;
  }
  const answers: Record<string, object> = { "12/details": { template_details: {} } };
  vi.stubGlobal("fetch", fakeAnswers(answers).fetch);
  render(<Page />);
  const chosen = () => chosenIn("Template");
  await choose("Template", "Aerlin");
  await waitFor(() => expect(chosen()).toBe("Aerlin"));
  answers["13/details"] = { status: "failure", message: "Not your template" };
  await choose("Template", "Norval");
  await screen.findByText("Not your template");
  expect(chosen()).toBe("Aerlin");
  expect(isDialogOpen()).toBe(false);
  answers["13/details"] = { template_details: {} };
  await choose("Template", "Norval");
  await waitFor(() => expect(chosen()).toBe("Norval"));
  await press("Add system");
  expect(chosen()).toBe("Custom");
  await choose("Template", "Aerlin");
  await waitFor(() => expect(chosen()).toBe("Aerlin"));
  await press("system-1");
  expect(chosen()).toBe("Norval");
});

test("another template's protocol and parameters take the former one's place, and a fault can be added to them", async () => {
  const keys = Array.from({ length: 12 }, (_, at) => `p${at + 1}`);
  const template = (slave_id: string, first: number) => ({
    template_details: {
      protocol_config: { protocol: "1", slave_id, chunks: ["1-8", "20-24"] },
      param_values: {
        general: Object.fromEntries(keys.map((key, at) => [key, { address: String(first + at) }])),
      },
    },
  });
  const { fetch } = fakeAnswers({
    "12/details": template("3", 100),
    "13/details": template("7", 200),
    "protocols/1/config": {
      config: {
        protocol_config: formOf(field("slave_id", "Slave ID"), {
          compo: "SingleRepeatableField",
          props: { name: "chunks", placeHolder: "Registers" },
        }),
        // Its columns are named by a row above them.
        general_config: formOf(field("address", "")),
        general_config_heading: formOf({
          compo: "Row",
          child: { 0: { compo: "Form.Item", props: { label: "Address" } } },
        }),
        fault_config: formOf(field("address", "Register")),
      },
    },
  });
  vi.stubGlobal("fetch", fetch);
  const faults = ["trip", "stall"].map((key) => ({ key, type: "fault" }));
  const parameter_details = [...keys.map((key) => ({ key })), ...faults] as ParameterDetail[];
  const full = { ...editor, withoutParameters: false, templateFills: undefined };
  const source = new SystemSource({ client_id: 1, application_id: 16 }, 18);
  function Page() {
    const [setup, change] = useState(setupOfEntries([]));
    const catalogue = catalogueOf({ parameter_details });
    return <SystemEditor {...full} catalogue={catalogue} setup={setup} source={source} onChange={change} />;
  }
  render(<Page />);
  await choose("Template", "Aerlin");
  await waitFor(() => expect(shownFields()).toContain("Slave ID: 3"));
  const registers = () => screen.getAllByPlaceholderText<HTMLInputElement>("Registers");
  fireEvent.change(registers()[1]!, { target: { value: "30-34" } });
  await press("General Parameters");
  await press("Protocol Configuration");
  expect(registers().map(({ value }) => value)).toEqual(["1-8", "30-34"]);
  await choose("Template", "Norval");
  await waitFor(() => expect(shownFields()).toContain("Slave ID: 7"));
  const shown = () => [...textsOf(".system-parameters strong"), ...shownFields()];
  await press("General Parameters");
  expect(shown()).toEqual([
    ...keys.slice(0, 10),
    ...keys.slice(0, 10).map((_, at) => `Address: ${200 + at}`),
  ]);
  await press("Next Page");
  expect(shown()).toEqual(["p11", "p12", "Address: 210", "Address: 211"]);
  await press("Fault Parameters");
  await choose("Select Parameters", "stall");
  await press("Add");
  expect(shown()).toEqual(["stall"]);
  type("Register", "40");
  await press("System Config");
  await press("Fault Parameters");
  expect(shown()).toEqual(["stall", "Register: 40"]);
  screen.getByText("1/2 Parameters added");
  const tabs = () => textsOf(".system-tab > button");
  expect(tabs()).toEqual(["system-1 (Norval)"]);
  // By hand it begins anew.
  await press("System Config");
  await choose("Template", "Custom");
  expect(shown()).toEqual(["Template: Custom", "Sampling Time (sec): 60"]);
  expect(tabs()).toEqual(["system-1"]);
  await press("General Parameters");
  expect(shown()).toEqual([]);
});

test("a reading's offset may be below zero", async () => {
  const json = formOf(field("src_offset", "Offset"));
  function Page() {
    const [values, change] = useState({});
    return <ProtocolForm json={json} values={values} edit_mode mayModify onChange={change} />;
  }
  render(<Page />);
  const offset = screen.getByLabelText<HTMLInputElement>("Offset");
  fireEvent.focus(offset);
  type("Offset", "-5");
  fireEvent.blur(offset);
  expect(offset.value).toBe("-5");
});

test("how a device's readings are multiplied is changed only by who may change the details of templates", async () => {
  vi.stubGlobal("fetch", fakeAnswers({}).fetch);
  const parameters = [{ destination_key: "rpm" }];
  const thing = { configurations: [{ source_id: 5, parameters, system_details: { template_id: 12 } }] };
  const mayTreat = async (right: string) => {
    render(
      <ConfigTemplateForm
        page={{ getViewAccess: (keys: string[] = []) => keys.includes(right) }}
        owner={{ client_id: 1, application_id: 16 }}
        category={18}
        thing={thing}
        active_device={5}
        catalogue={catalogueOf({ parameter_details: [{ key: "rpm" }] as ParameterDetail[] })}
        edited={{}}
        onChange={noop}
      />,
    );
    fireEvent.click(await screen.findByText("Parameter Settings"));
    const { disabled } = screen.getByLabelText<HTMLInputElement>("Multiplier");
    cleanup();
    return !disabled;
  };
  expect(await mayTreat("ThingManagement:ModifyConfigTemplateDetails")).toBe(true);
  expect(await mayTreat("ThingManagement:Edit")).toBe(false);
});
