import { act, cleanup, fireEvent, render, screen, waitFor } from "@testing-library/react";
import { MemoryRouter } from "react-router";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { categoryFormsOf, field, formOf } from "@demo/forms";
import { CustomerType } from "@/data/access";
import { fakeAnswers } from "@/data/requests/fake-answers";
import { FakeSocket } from "@/data/socket/fake-socket";
import type { DevicePageProps } from "@/devices";
import { choose, chosenIn, press, textsOf, type } from "@/kit/fake-user";
import { shownFields, shownTicks } from "../shared/shown-fields";
import { MobileThingConfiguration } from "./MobileThingConfiguration";

let socket: FakeSocket;
vi.mock("@/data/socket/open", async (original) => ({
  ...(await original<object>()),
  openNamespaceSocket: () => socket,
}));

beforeEach(() => {
  socket = new FakeSocket();
  socket.connected = true;
});
afterEach(() => vi.unstubAllGlobals());

test("a new thing goes to its type's application, after its device, with what its template says", async () => {
  const platform = fakeAnswers({
    "clients/500/customers/list": {
      customers: [
        { id: 6, name: "Mill", vendor_id: 500, applications: [16] },
        { id: 5, name: "Dairy", vendor_id: 500, applications: [16, 30] },
      ],
    },
    "applications/12/thing-categories/list": {
      things_categories: [
        {
          id: 2,
          name: "Lift",
          parameter_details: [
            { key: "load", name: "Load", default_unit: "kg" },
            { key: "height", name: "Height" },
          ],
        },
        { id: 3, name: "Tank" },
      ],
      applications: [
        { id: 16, categories: [3] },
        { id: 30, categories: [2] },
      ],
    },
    "vendors/500/list?assignment=unassigned": { devices: [{ id: 9, qr_code: "KQ9" }] },
    "customers/500/thing-categories/2/templates/list": {
      template_list: [
        {
          id: 201,
          name: "Standby",
          data: {
            parameters: { general: ["load"] },
            system_details: { template_id: 101 },
            machine_info: { make: "Norval" },
          },
        },
        { id: 202, name: "Tall", data: { parameters: { general: ["height"] } } },
      ],
    },
  });
  vi.stubGlobal("fetch", platform.fetch);
  const returnTo = vi.fn();
  const page = {
    client_id: 500,
    application_id: 17,
    customer_type: [2],
    enabled_features: ["ThingManagement:ThingList"],
    getViewAccess: () => true,
    location: { pathname: "/things/add", search: "" },
    match: { params: {} },
    history: { returnTo },
  } as unknown as DevicePageProps;
  render(<MobileThingConfiguration {...page} />, { wrapper: MemoryRouter });
  await screen.findByLabelText("Customer");
  await choose("Customer", "Dairy");
  await choose("Thing Type", "Lift");
  type("Thing Name", "Lift 7");
  type("Latitude", "12.97");
  type("Longitude", "77.59");
  // That it is the wrong one shows only once it has a device.
  await choose("Thing Template", "Tall");
  await choose("Devices", "KQ9");
  await press("Device");
  expect(shownTicks()).toEqual(["Load: free", "Height: ticked"]);
  await act(async () => fireEvent.click(screen.getByRole("tab", { name: "General" })));
  await choose("Thing Template", "Standby");
  await act(async () => fireEvent.click(screen.getByText(/^Save/)));
  await waitFor(() => expect(returnTo).toHaveBeenCalledWith("/iot-platform/things"));
  expect(platform.taken()).toEqual([
    [
      "/vendors/500/assign",
      {
        device_ids: [{ id: 9, serial_no: "KQ9" }],
        customer_id: 5,
        application_id: 30,
        device_vendor_id: 500,
        convert_device_to_things: false,
      },
    ],
    [
      "/clients/5/applications/30/things/add",
      {
        things: [
          {
            name: "Lift 7",
            category: 2,
            latitude: "12.97",
            longitude: "77.59",
            address: "",
            vendor_id: 500,
            offline_timeout: "",
            parameter_details: {},
            is_rental: false,
            is_iot_enabled: 1,
            thing_templates: { thing_template: 201, machine_info_template: "custom" },
            thing_details: { dg_parameter_type: "normal", make: "Norval" },
            configurations: [
              {
                source_id: 9,
                source_type: "device",
                system_details: [{ system_id: "1", template_id: 101, fuel_sensor_name: "0" }],
                parameters: [
                  { destination_key: "load", name: "Load", source_unit: "kg", destination_unit: "kg" },
                ],
              },
            ],
          },
        ],
      },
    ],
  ]);
  expect(socket.sent).toEqual([{ name: "sync_settings_to_device", payload: { device_id: 9 } }]);
});

test("a stored thing is changed from what is stored, also after a refusal, and only then its device is told", async () => {
  const stored = {
    name: "Lift 7",
    category: 2,
    vendor_id: 500,
    latitude: 12.97,
    longitude: 77.59,
    address: "Gate 2",
    offline_timeout: 600,
    parameter_details: [],
    is_rental: 0,
    is_iot_enabled: 1,
    thing_templates: { thing_template: 0, machine_info_template: 0 },
    thing_details: { make: "Norval" },
    configurations: [
      {
        source_id: 9,
        source_type: "device",
        system_details: [{ system_id: "1", template_id: 101, fuel_sensor_name: "0" }],
        parameters: [{ destination_key: "load", address: "4" }],
      },
    ],
  };
  const answers: Record<string, object> = {
    "clients/5/applications/30/things/7/details": { ...stored, id: 7, customer_id: 5 },
    "clients/500/customers/list": {
      customers: [{ id: 5, name: "Dairy", vendor_id: 500, applications: [30] }],
    },
    "applications/12/thing-categories/list": {
      things_categories: [{ id: 2, name: "Lift", parameter_details: [{ key: "load", name: "Load" }] }],
      applications: [{ id: 30, categories: [2] }],
    },
    "clients/5/applications/30/devices/list": { devices: [{ id: 9, qr_code: "KQ9" }] },
    "things/7/edit": { status: "failure", message: "Not in this state" },
  };
  const platform = fakeAnswers(answers);
  vi.stubGlobal("fetch", platform.fetch);
  const returnTo = vi.fn<(path: string) => void>();
  const page = {
    client_id: 500,
    application_id: 17,
    customer_type: [2],
    getViewAccess: () => true,
    enabled_features: ["ThingManagement:ThingList"],
    location: { pathname: "/things/7", search: "" },
    match: { params: { customer_id: "5", application_id: "30", thing_id: "7" } },
    history: { returnTo },
  } as unknown as DevicePageProps;
  render(<MobileThingConfiguration {...page} />, { wrapper: MemoryRouter });
  await screen.findByLabelText("Thing Name", { selector: "input" });
  await waitFor(() => expect(chosenIn("Devices")).toBe("KQ9"));
  type("Thing Name", "Lift 8");
  type("Latitude", "13.01");
  await press("Save Configuration");
  await screen.findByText("Not in this state");
  expect([socket.sent, returnTo.mock.calls]).toEqual([[], []]);
  answers["things/7/edit"] = {};
  await press(/^Save/);
  await waitFor(() => expect(returnTo).toHaveBeenCalledWith("/iot-platform/things"));
  const sent = ["/clients/5/applications/30/things/7/edit", { ...stored, name: "Lift 8", latitude: "13.01" }];
  expect(platform.taken()).toEqual([sent, sent]);
  expect(socket.sent).toEqual([{ name: "sync_settings_to_device", payload: { device_id: 9 } }]);
});

test("of a generator with two devices, each device's readings and systems and the machine are stored as they were changed", async () => {
  const system = (template_id: number | string) => ({ system_id: "1", template_id, fuel_sensor_name: "0" });
  const stored = {
    name: "Roof",
    category: 18,
    vendor_id: 500,
    latitude: 12.97,
    longitude: 77.59,
    address: "Gate 2",
    offline_timeout: 600,
    parameter_details: [],
    is_rental: 0,
    is_iot_enabled: 1,
    thing_templates: { thing_template: 0, machine_info_template: 0 },
    thing_details: { kva: "125", capacity: "250", dg_type: "diesel", engine_sl_no: "E1", panel: "P1" },
    configurations: [
      {
        source_id: 9,
        source_type: "device",
        system_details: [system(101)],
        parameters: [{ destination_key: "rpm", address: "4" }],
      },
      {
        source_id: 10,
        source_type: "device",
        system_details: [system(101)],
        parameters: [{ destination_key: "fuel", address: "5" }],
      },
    ],
  };
  const category = {
    id: 18,
    name: "DG Set",
    parameter_details: [
      { key: "rpm", name: "Speed" },
      { key: "fuel", name: "Fuel" },
      { key: "volt", name: "Voltage" },
      { key: "trip", name: "Trip", type: "fault" },
      { key: "used", name: "Consumption", source: "derived_optional", derived_from: ["fuel"] },
    ],
  };
  const platform = fakeAnswers({
    "clients/5/applications/16/things/7/details": { ...stored, id: 7, customer_id: 5 },
    "clients/500/customers/list": {
      customers: [{ id: 5, name: "Dairy", vendor_id: 500, applications: [16] }],
    },
    "applications/12/thing-categories/list": {
      things_categories: [category],
      applications: [{ id: 16, categories: [18] }],
    },
    "clients/5/applications/16/devices/list": {
      devices: [
        { id: 9, qr_code: "KQ9" },
        { id: 10, qr_code: "KQ10" },
      ],
    },
    "clients/5/devices/10/link-status": { is_linked: true },
    "clients/5/applications/16/thing-categories/18/system-templates/list": {
      template_list: [
        { id: 101, name: "Norval" },
        { id: 102, name: "Aerlin" },
      ],
    },
    "clients/5/applications/16/thing-categories/18/details": {
      thing_category_details: {
        ...categoryFormsOf(18),
        v2: formOf(field("kva", "KVA"), field("panel", "Panel")),
      },
    },
    "customers/500/thing-categories/18/machine-info-templates/list": {
      template_list: [{ id: 301, name: "N250", data: { kva: "250", capacity: "400", dg_type: "gas" } }],
    },
  });
  vi.stubGlobal("fetch", platform.fetch);
  const page = {
    client_id: 500,
    application_id: 17,
    customer_type: [2],
    getViewAccess: () => true,
    enabled_features: ["ThingManagement:ThingList"],
    location: { pathname: "/things/7", search: "" },
    match: { params: { customer_id: "5", application_id: "16", thing_id: "7" } },
    history: { returnTo: vi.fn() },
  } as unknown as DevicePageProps;
  render(<MobileThingConfiguration {...page} />, { wrapper: MemoryRouter });
  await screen.findByLabelText("Thing Name", { selector: "input" });
  await waitFor(() => expect(chosenIn("Devices")).toBe("KQ9KQ10"));
  expect(shownFields()).toEqual([
    "Customer: Dairy",
    "Thing Type: DG Set",
    "Thing Name: Roof",
    "Engine Sl. No.: E1",
    "Latitude: 12.97",
    "Longitude: 77.59",
    "Thing Template: Custom",
    "IoT Enabled: Enabled",
  ]);
  expect(textsOf(".thing-field:has(input:disabled) .thing-field-label")).toEqual([
    "Customer",
    "Thing Type",
    "Thing Template",
  ]);
  await press("IoT Enabled");
  await screen.findByText("Please De-link Device to disable IoT");

  await press("Device");
  // That one feeds another thing, too.
  await screen.findByText("KQ10*");
  expect(shownTicks()).toEqual(["Speed: ticked", "Fuel: another's", "Voltage: free"]);
  await press("KQ10*");
  expect(shownTicks()).toEqual(["Speed: another's", "Fuel: ticked", "Voltage: free"]);
  type("search parameters", "volt");
  expect(shownTicks()).toEqual(["Voltage: free"]);
  await press("Voltage");
  await press("Select Fault Parameters");
  await press("Select All");
  await press("Device Config");
  await screen.findByLabelText("Template");
  expect(shownFields()).toEqual(["Template: Norval", "Fuel Sensor: None [Fuel Sensor]"]);
  await choose("Template", "Aerlin");
  fireEvent.click(screen.getByText("Parameter Settings", { selector: "nav button" }));
  const multiplier = await screen.findByLabelText(/^Multiplier/);
  expect(multiplier.matches(":enabled")).toBe(true);
  expect(textsOf(".system-parameters strong")).toEqual(["Fuel"]);

  await press("Machine Info");
  expect(shownFields()).toEqual(["KVA: 125", "Panel: P1"]);
  await choose("Select Machine info Template", "N250");
  type(/^KVA/, "82");
  await press(/^Save/);
  await waitFor(() => expect(socket.sent).toHaveLength(2));
  const [first, second] = stored.configurations;
  expect(platform.taken()).toEqual([
    [
      "/clients/5/applications/16/things/7/edit",
      {
        ...stored,
        thing_templates: { thing_template: 0, machine_info_template: "301" },
        // The template doesn't name a panel, and the former machine's is gone.
        thing_details: { kva: "82", capacity: "400", dg_type: "gas", engine_sl_no: "E1", panel: "" },
        configurations: [
          first,
          {
            ...second,
            system_details: [system("102")],
            parameters: [
              ...second!.parameters,
              { destination_key: "volt", name: "Voltage" },
              { destination_key: "trip", name: "Trip", type: "fault" },
            ],
          },
        ],
      },
    ],
  ]);
});

test("a partner who rents out a generator with the number of another one is asked before it is added", async () => {
  const platform = fakeAnswers({
    "applications/12/thing-categories/list": {
      things_categories: [{ id: 18, name: "DG Set", is_available_for_rent: 1 }],
      applications: [{ id: 16, categories: [18] }],
    },
    "things/serial-numbers/linked?engine_serial_no=E1&genset_serial_no=G1": { is_linked: true },
  });
  vi.stubGlobal("fetch", platform.fetch);
  const page = {
    client_id: 600,
    client_name: "Aerlin",
    application_id: 17,
    customer_type: [4],
    enabled_features: ["ThingManagement:ThingList"],
    getViewAccess: () => true,
    location: { pathname: "/things/add", search: "" },
    match: { params: {} },
    history: { returnTo: vi.fn() },
  } as unknown as DevicePageProps;
  // Who builds machines has them watched.
  render(<MobileThingConfiguration {...page} customer_type={[CustomerType.oem, 4]} />, {
    wrapper: MemoryRouter,
  });
  await screen.findByLabelText("Thing Name", { selector: "input" });
  expect(shownFields()).toContain("IoT Enabled: Enabled");
  cleanup();
  render(<MobileThingConfiguration {...page} />, { wrapper: MemoryRouter });
  await screen.findByLabelText("Thing Name", { selector: "input" });
  const entries = { "Thing Name": "Roof", "Engine Sl. No.": "E1", "Genset Sl. No.": "G1" };
  const place = { Latitude: "12.97", Longitude: "77.59" };
  for (const [name, value] of Object.entries({ ...entries, ...place })) type(name, value);
  await waitFor(() => expect(screen.getByText(/^Save/).closest("button")!.disabled).toBe(false));
  await press(/^Save/);
  await screen.findByText(/^A thing with same genset/);
  expect(platform.taken()).toEqual([]);
  await press("Add");
  await waitFor(() =>
    expect(platform.taken()).toMatchObject([
      [
        "/clients/600/applications/16/things/add",
        {
          things: [
            {
              name: "Roof",
              is_rental: true,
              is_iot_enabled: 0,
              thing_details: { engine_sl_no: "E1", genset_sl_no: "G1" },
            },
          ],
        },
      ],
    ]),
  );
});

test("a thing that a customer adds is his own, and of the only type that he may have", async () => {
  const platform = fakeAnswers({
    "applications/12/thing-categories/list": {
      things_categories: [{ id: 2, name: "Lift" }],
      applications: [{ id: 30, categories: [2] }],
    },
  });
  vi.stubGlobal("fetch", platform.fetch);
  const returnTo = vi.fn<(path: string) => void>();
  const page = {
    client_id: 5,
    client_name: "Dairy",
    vendor_id: 500,
    application_id: 30,
    enabled_features: [],
    getViewAccess: () => true,
    location: { pathname: "/things/add", search: "" },
    match: { params: {} },
    history: { returnTo },
  } as unknown as DevicePageProps;
  render(<MobileThingConfiguration {...page} />, { wrapper: MemoryRouter });
  await screen.findByLabelText("Thing Name", { selector: "input" });
  expect(shownFields()).toEqual(["Thing Type: Lift", "Thing Template: Custom", "IoT Enabled: Enabled"]);
  type("Thing Name", "Lift 7");
  type("Latitude", "12.97");
  type("Longitude", "77.59");
  await waitFor(() => expect(screen.getByText(/^Save/).closest("button")!.disabled).toBe(false));
  await press(/^Save/);
  await waitFor(() => expect(returnTo).toHaveBeenCalled());
  const [[path, body] = []] = platform.taken();
  expect(path).toBe("/clients/5/applications/30/things/add");
  expect(body).toMatchObject({ things: [{ name: "Lift 7", category: 2, vendor_id: 500, is_rental: false }] });
});
