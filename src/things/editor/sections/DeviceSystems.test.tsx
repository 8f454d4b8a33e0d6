import { render, screen, waitFor } from "@testing-library/react";
import { useState } from "react";
import { afterEach, expect, test, vi } from "vitest";
import { field, formOf } from "@demo/forms";
import type { ParameterDetail } from "@/data/records";
import { fakeAnswers } from "@/data/requests/fake-answers";
import { choose, press, type } from "@/kit/fake-user";
import { SystemSource } from "../../systems/SystemSource";
import { draftOf, type ThingDraft } from "../draft/draft";
import { recordOf } from "../draft/record";
import { noChoices } from "../load";
import { DeviceSystems } from "./DeviceSystems";

afterEach(() => vi.unstubAllGlobals());

test("a fuel sensor's template that is chosen in the detailed configuration says what kind of sensor the thing has", async () => {
  const template_details = {
    is_fuel_sensor: true,
    fuel_sensor_type: "pressure",
    param_values: { general: { fuel: { address: 9 } } },
  };
  const details = "clients/5/applications/16/thing-categories/18/system-templates/103/details";
  vi.stubGlobal("fetch", fakeAnswers({ [details]: { template_details } }).fetch);
  const parameter_details = [{ key: "fuel", name: "Fuel" }] as ParameterDetail[];
  const choices = { ...noChoices, systemTemplates: [{ id: 103, name: "Capvel" }] };
  const source = new SystemSource({ client_id: 5, application_id: 16 }, 18);
  let draft: ThingDraft = { ...draftOf(undefined, { id: 18, name: "DG Set", parameter_details }), device: 8 };
  function Page() {
    const [setup, change] = useState(draft);
    draft = setup;
    const { device, catalogue } = setup;
    return (
      <DeviceSystems {...{ device, choices, setup, catalogue, source, change }} category={18} edit_mode />
    );
  }
  render(<Page />);
  await press("Detailed Device Configuration");
  await choose("Template", "Capvel");
  await waitFor(() => screen.getByText("system-1 (Capvel)"));
  expect(recordOf(draft)).toMatchObject({
    thing_details: { fuel_sensor_type: "pressure" },
    configurations: [
      {
        source_id: 8,
        system_details: { template_id: "103" },
        parameters: [{ destination_key: "fuel", address: 9, is_active: 1 }],
      },
    ],
  });
});

test("a device's systems that are set up by hand are stored with the line, the protocol and the readings that were entered of each", async () => {
  const config = {
    protocol_config: formOf(field("slave_id", "Slave ID")),
    general_config: formOf(field("address", "Register")),
  };
  vi.stubGlobal("fetch", fakeAnswers({ "clients/5/applications/16/protocols/2/config": { config } }).fetch);
  const parameter_details = [
    { key: "rpm", name: "Speed" },
    { key: "volt", name: "Voltage" },
  ] as ParameterDetail[];
  const protocols = [
    { id: 1, name: "CAN" },
    { id: 2, name: "Modbus" },
  ];
  const source = new SystemSource({ client_id: 5, application_id: 16 }, 18);
  let draft: ThingDraft = { ...draftOf(undefined, { id: 18, name: "DG Set", parameter_details }), device: 8 };
  function Page() {
    const [setup, change] = useState(draft);
    draft = setup;
    const { device, catalogue } = setup;
    return (
      <DeviceSystems
        {...{ device, setup, catalogue, source, change }}
        choices={{ ...noChoices, protocols }}
        category={18}
        edit_mode
      />
    );
  }
  render(<Page />);
  const read = async (parameter: string, register: string) => {
    await press("General Parameters");
    await choose("Select Parameters", parameter);
    await press("Add");
    await waitFor(() => type("Register", register));
  };
  await press("Detailed Device Configuration");
  type("Sampling Time (sec)", "30");
  await choose("Interface Type", "RS485");
  type("Serial Port", "2");
  await choose("Baud Rate", "9600");
  await choose("Data Bits", "8");
  await choose("Stop Bits", "1");
  await choose("Parity", "Even");
  await choose("Protocol Type", "Modbus");
  await waitFor(() => type("Slave ID", "7"));
  await read("Speed", "40");
  await press("Add system");
  await choose("Interface Type", "Ethernet");
  type("IP Address", "10.0.0.7");
  type("Port", "502");
  await choose("Protocol Type", "Modbus");
  await read("Voltage", "41");
  const { configurations = [] } = recordOf(draft);
  expect(configurations.map(({ system_details }) => system_details)).toEqual([
    {
      template_id: "custom",
      sampling_interval: 30,
      priority: 0,
      hardware_interface: "rs485",
      serial_port: "2",
      baud_rate: "9600",
      data_bits: "8",
      stop_bits: "1",
      parity: "even",
      protocol: "2",
      slave_id: "7",
    },
    {
      template_id: "custom",
      sampling_interval: 60,
      priority: 0,
      hardware_interface: "ethernet",
      ip: "10.0.0.7",
      port: "502",
      protocol: "2",
    },
  ]);
  expect(configurations.map(({ parameters }) => parameters)).toMatchObject([
    [{ destination_key: "rpm", address: "40", is_active: 1 }],
    [{ destination_key: "volt", address: "41", is_active: 1 }],
  ]);
});
