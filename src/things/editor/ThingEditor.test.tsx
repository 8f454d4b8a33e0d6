import { act, cleanup, fireEvent, render, screen, waitFor, within } from "@testing-library/react";
import { mapValues, noop } from "es-toolkit";
import { MemoryRouter } from "react-router";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { categoryFormsOf } from "@demo/forms";
import type { SystemRecord, ThingInfo } from "@/data/records";
import { fakeAnswers } from "@/data/requests/fake-answers";
import { FakeSocket } from "@/data/socket/fake-socket";
import { settings } from "@/data/settings";
import { showToastsWith } from "@/data/toast";
import type { DevicePageProps } from "@/devices";
import { askFirst } from "@/kit/feedback/ask-first";
import {
  choose,
  chosenIn,
  enterDate,
  isDialogOpen,
  offered,
  press,
  takeOut,
  textsOf,
  type,
} from "@/kit/fake-user";
import { keysOf } from "../shared/catalogue";
import { shownFields } from "../shared/shown-fields";
import { ThingAdd, ThingConfigure } from "./thing-pages";

let socket: FakeSocket;
vi.mock("@/data/socket/open", async (original) => ({
  ...(await original<object>()),
  openNamespaceSocket: () => socket,
}));
vi.mock("@/kit/feedback/ask-first", () => ({ askFirst: vi.fn() }));
vi.mock("@/kit/maps/LocationMap", () => ({ LocationMap: () => null }));
let uploaded = Promise.resolve();
vi.mock("./pollution/documents", () => ({
  uploadCalibrationDocuments: async (files: File[]) => {
    await uploaded;
    return files.map(({ name }) => file(name));
  },
}));

// What jsdom leaves out.
Element.prototype.scrollIntoView = () => {};

beforeEach(() => {
  socket = new FakeSocket();
  socket.connected = true;
});
afterEach(() => vi.unstubAllGlobals());

const formOf = (...names: string[]) => ({
  Form: {
    compo: "Form",
    child: Object.fromEntries(
      names.map((name) => [
        name,
        { compo: "Form.Item", props: { name, label: name }, child: { input: { compo: "Input" } } },
      ]),
    ),
  },
});

const parameter = (key: string, order: number, more = {}) => ({
  key,
  destination_key: key,
  name: `Name of ${key}`,
  default_unit: `${key} unit`,
  order,
  ...more,
});
const generator = {
  id: 18,
  name: "DG Set",
  parameter_details: [
    parameter("rpm", 1),
    parameter("fuel", 2),
    parameter("volt", 3),
    parameter("trip", 4, { type: "fault" }),
    parameter("lat", 5),
    parameter("used", 6, { source: "derived_optional", derived_from: ["fuel"] }),
  ],
};
const station = { id: 22, name: "Air station", parameter_details: ["so2", "no2", "pm10"].map(parameter) };
const effluents = { id: 23, name: "Effluent station", parameter_details: [parameter("ph", 1)] };
const flowMeter = { id: 86, name: "Flow meter", parameter_details: [parameter("flow", 1)] };

/** Partner 500 and its customers. Each list comes only to whom it is meant for. */
const answers = {
  "clients/500/customers/list": {
    customers: [
      { id: 5, name: "Dairy", vendor_id: 500, status: "active" },
      { id: 6, name: "Mill", vendor_id: 500, status: "active" },
      { id: 7, name: "Closed", vendor_id: 500, status: "inactive" },
    ],
  },
  "applications/12/thing-categories/list": {
    things_categories: [
      generator,
      station,
      effluents,
      flowMeter,
      { id: 2, name: "Lift" },
      { id: 3, name: "Tank" },
    ],
    applications: [
      { id: 16, categories: [18, 22, 2] },
      { id: 17, categories: [3] },
    ],
  },
  "customers/500/details": { allowed_thing_categories: [18, 22] },
  "clients/5/applications/16/thing-categories/18/details": {
    thing_category_details: { mandatory: formOf("kva", "capacity", "dg_type"), basic: formOf("make") },
  },
  // This model doesn't know its position.
  "clients/5/applications/16/devices/list": {
    devices: [{ id: 8, qr_code: "KQ8", type_id: 60, product_model: "9511" }],
  },
  "clients/6/applications/16/devices/list": { devices: [{ id: 6, qr_code: "KQ6" }] },
  "vendors/500/list?assignment=unassigned": {
    devices: [{ id: 9, qr_code: "KQ9", type_id: 1, product_model: "9411" }],
  },
  "customers/500/thing-categories/18/templates/list": {
    template_list: [
      {
        id: 201,
        name: "Standby",
        data: {
          parameters: { general: ["fuel", "rpm"], fault: ["trip"] },
          system_details: [{ system_id: 1, template_id: 101 }],
          machine_info_template: 301,
        },
      },
    ],
  },
  "customers/500/thing-categories/18/machine-info-templates/list": {
    template_list: [
      { id: 301, name: "N125", data: '{"kva":"125","capacity":"250","dg_type":"diesel","make":"Norval"}' },
    ],
  },
  "clients/500/applications/16/thing-categories/18/system-templates/list": {
    template_list: [{ id: 101, name: "Controller" }],
  },
  "clients/5/applications/16/thing-categories/18/system-templates/101/details": {
    template_details: {
      protocol_config: { protocol: 1 },
      param_values: {
        general: { rpm: { address: 1 }, fuel: { address: 2 }, volt: { address: 3 } },
        fault: { trip: { address: 4 } },
      },
      param_settings: { fuel: { multiplier: 2 } },
    },
  },
  "clients/5/devices/9/link-status": { is_linked: true },
  "clients/5/applications/16/things/serial-numbers/linked": { is_linked: true },
};

const returnTo = vi.fn();
const partner = {
  client_id: 500,
  client_name: "Norval",
  application_id: 17,
  customer_type: [2],
  enabled_features: ["ThingManagement:ThingList"],
  getViewAccess: () => true,
  location: { pathname: "/things/add", search: "" },
  match: { params: {} },
  history: { returnTo },
} as unknown as DevicePageProps;

const customer: DevicePageProps = {
  ...partner,
  client_id: 5,
  logged_in_user_client_id: 5,
  client_name: "Dairy",
  customer_type: [],
  application_id: 16,
  vendor_id: 500,
};

/** Of several that are called alike, the first one. */
const field = (name: RegExp) =>
  screen.getAllByLabelText<HTMLInputElement>(name, { selector: "input, textarea" })[0]!;

/** What is typed first of a thing, whatever that is called. */
const nameField = () => document.querySelector<HTMLInputElement>("[data-section=basic] input:not([role])")!;
const callIt = (name: string) => fireEvent.change(nameField(), { target: { value: name } });

// Whatever stands on them: the button that begins an edit, and the coloured one that ends it.
const pencil = () => document.querySelector(".anticon-edit");
const saveButton = () => document.querySelector<HTMLButtonElement>(".ant-btn-primary")!;
const submit = () => act(async () => void fireEvent.click(saveButton()));

/** The devices that were told to take their settings. */
const synced = () => socket.sent.map(({ payload }) => (payload as { device_id: string }).device_id);

test("a partner's new generator is sent as its templates describe it, after its device, which then takes its settings", async () => {
  const platform = fakeAnswers(answers);
  vi.stubGlobal("fetch", platform.fetch);
  render(<ThingAdd {...partner} />, { wrapper: MemoryRouter });
  await screen.findByLabelText(/^Customer Name/);
  await choose(/^Customer Name/, "Mill");
  await choose(/^Thing Type/, "DG Set");
  await choose(/^Device/, "KQ6");
  await choose(/^Customer Name/, "Dairy");
  // That device is the former customer's.
  await waitFor(() => expect(chosenIn(/^Device/)).toBe("Select Device"));
  callIt("Roof ");
  callIt(`${nameField().value}7`);
  await waitFor(() => field(/^Thing template/));
  await choose(/^Thing template/, "Standby");
  await choose(/^Device/, "KQ9");
  await screen.findByText(/linked to another asset/);
  await waitFor(() => expect(field(/^kva/).value).toBe("125"));
  expect(isDialogOpen()).toBe(false);
  // The quick view has the name before the template, and only there.
  const basics = sections()["Basic Details"]!.map((text: string) => text.split(": ")[1]);
  expect(basics).toEqual(["Dairy", "DG Set", "Roof 7", "Standby"]);
  type(/^kva/, "82");
  type(/^Engine Serial/, "E1");
  type(/^Enter Latitude/, "12.97");
  type(/^Enter Longitude/, "77.59");
  type(/^Address/, "Gate 2");
  await submit();
  // Another thing has that serial number.
  await waitFor(() => expect(askFirst).toHaveBeenCalledOnce());
  expect(platform.taken()).toEqual([]);
  await act(async () => vi.mocked(askFirst).mock.lastCall![0].onOk(noop));
  const recorded = (key: string, order: number, more = {}) => ({
    ...parameter(key, order),
    source_unit: `${key} unit`,
    destination_unit: `${key} unit`,
    is_active: 1,
    ...more,
  });
  await waitFor(() => expect(returnTo).toHaveBeenCalledWith("/iot-platform/things"));
  await screen.findAllByText("Thing Added successfully");
  expect(platform.taken()).toEqual([
    [
      "/vendors/500/assign",
      {
        device_ids: [{ id: 9, serial_no: "KQ9" }],
        customer_id: 5,
        application_id: 16,
        device_vendor_id: 500,
        convert_device_to_things: false,
      },
    ],
    [
      "/clients/5/applications/16/things/add",
      {
        things: [
          {
            name: "Roof 7",
            category: 18,
            latitude: 12.97,
            longitude: 77.59,
            address: "Gate 2",
            vendor_id: 500,
            offline_timeout: "",
            parameter_details: {},
            is_rental: false,
            is_iot_enabled: 1,
            thing_templates: { thing_template: 201, machine_info_template: "301" },
            thing_details: {
              kva: "82",
              capacity: "250",
              dg_type: "diesel",
              make: "Norval",
              engine_sl_no: "E1",
              genset_sl_no: "",
              config_mode: "quick",
            },
            configurations: [
              {
                source_id: 9,
                source_type: "device",
                system_details: { template_id: "101", sampling_interval: 60, protocol: 1, priority: 0 },
                parameters: [
                  recorded("rpm", 1, { address: 1 }),
                  recorded("fuel", 2, { address: 2, multiplier: 2 }),
                  // Its thing template leaves that out.
                  recorded("volt", 3, { address: 3, is_active: 0 }),
                  recorded("trip", 4, { address: 4, type: "fault" }),
                  recorded("lat", 5, { is_active: 0 }),
                  recorded("used", 6, { source: "derived_optional", derived_from: ["fuel"], is_active: 0 }),
                ],
              },
            ],
          },
        ],
      },
    ],
  ]);
  expect(socket.sent).toEqual([{ name: "sync_settings_to_device", payload: { device_id: "9" } }]);
});

async function beginEdit() {
  await waitFor(() => fireEvent.click(pencil()!));
  await waitFor(() => expect(saveButton().disabled).toBe(false));
}

/** Begins to edit a stored thing. Saving gives what the platform is sent. */
async function edit(
  stored: ThingInfo,
  more: Record<string, object> = {},
  viewer: object = {},
  application_id = "16",
) {
  const { customer_id } = stored;
  const platform = fakeAnswers({
    ...answers,
    [`clients/${customer_id}/applications/${application_id}/things/7/details`]: stored,
    ...more,
  });
  vi.stubGlobal("fetch", platform.fetch);
  const match = { params: { customer_id: String(customer_id), application_id, thing_id: "7" } };
  const page = { ...partner, ...viewer, match } as unknown as DevicePageProps;
  render(<ThingConfigure {...page} />, { wrapper: MemoryRouter });
  await beginEdit();
  return async () => {
    await submit();
    // It is only shown again.
    await waitFor(() => expect(pencil()).not.toBeNull());
    return platform.taken();
  };
}

const file = (name: string) => ({ name, link: `https://files/${name}` });

/** Its address says whose it is. */
const unsent = { id: undefined, customer_id: undefined };

const stack: ThingInfo = {
  id: 7,
  customer_id: 5,
  name: "Stack",
  category: 22,
  vendor_id: 500,
  latitude: 12.97,
  longitude: 77.59,
  address: "Gate 2",
  offline_timeout: 600,
  parameter_details: [],
  is_rental: 0,
  is_iot_enabled: 1,
  thing_templates: { thing_template: 0, machine_info_template: 0 },
  configurations: [
    {
      source_id: 8,
      source_type: "device",
      system_details: { template_id: "custom", sampling_interval: 45 },
      parameters: ["so2", "no2", "pm10"].map((destination_key) => ({ destination_key, is_active: 1 })),
    },
  ],
  thing_details: {
    config_mode: "advanced",
    parts: [
      { serial_no: "A1", vendor: "Old", parameters_measured: ["so2"] },
      { serial_no: "A9", parameters_measured: ["pm10"] },
    ],
    cpcb_data_push_details: {
      push_data: 0,
      industry_id: "I1",
      station_id: "S1",
      analyzers: { A1: "17", A9: "3" },
    },
    spcb_data_push_details: { server_type: "0" },
    calibration: { so2: { cyl_cert: file("cert"), docs: ["a", "b", "c"].map(file) } },
  },
};

/** What the page says in each of its sections, also while it is edited. */
const sections = () =>
  Object.fromEntries(
    [...document.querySelectorAll("section[data-section]")].map((section) => [
      section.ariaLabel,
      [
        ...shownFields(section),
        ...[...section.querySelectorAll(".klvr-location-fields :is(strong, input, textarea)")].map((one) =>
          "value" in one ? one.value : one.textContent,
        ),
        ...textsOf(".thing-parameters .ant-checkbox-wrapper-checked, .thing-editor-tags > *", section),
      ],
    ]),
  );

test.each<[string, ThingInfo, shown: Record<string, string[]>, inForm: Record<string, string>]>([
  [
    "station",
    {
      ...stack,
      thing_details: {
        ...stack.thing_details,
        parts: [
          {
            vendor: "Aerlin",
            make: "Norval",
            model: "N1",
            certification: "TUV",
            serial_no: "A1",
            status_flag: "M",
            parameters_measured: ["so2", "no2"],
          },
          { serial_no: "A9", status_flag: "U", parameters_measured: ["pm10"] },
        ],
        cpcb_data_push_details: {
          push_data: 1,
          data_published: 0,
          send_alerts: 1,
          industry_id: "I1",
          station_id: "S1",
          analyzers: { A1: "17", A9: "3" },
        },
        spcb_data_push_details: {
          server_type: "9",
          data_push_medium: "1",
          station_id: "S9",
          station_name: "Stack 9",
          station_long_name: "Stack Nine",
          industry_id: "I9",
          organization_id: "O9",
          site_id: "P9",
          aes_encryption_key: "E1",
          data_push_token: "T1",
          site_private_key: "K1",
          parameter_details: [
            { name: "no2", analyzer_id: "18", id: "P2", long_name: "Nitrogen", unit_id: "U2" },
          ],
        },
        calibration: {
          so2: {
            check_duration: 150,
            cyl_channel_no: 3,
            cyl_conc_in_ppm: 40,
            cyl_conc_factor: 1.5,
            cyl_no: "C7",
            cyl_due: Date.UTC(2027, 2, 5, 12) / 1000,
            cyl_supl_by: "Norval",
            cyl_cert: file("cert.pdf"),
            // The last one leads nowhere, and is no link.
            docs: [file("a.pdf"), file("b.pdf"), { name: "c.pdf", link: "javascript:alert(1)" }],
          },
          zero: { check_duration: 30 },
        },
      },
    },
    {
      "Basic Details": [
        "Customer Name: Dairy",
        "Thing Type: Air station",
        "Enable IoT: Enabled",
        "Thing Name: Stack",
      ],
      "Device Config": ["Device: KQ8", "System Templates: Custom"],
      "Asset Info": [
        "Vendor: Aerlin",
        "Make: Norval",
        "Model: N1",
        "Certification: TUV",
        "Serial No: A1",
        "Analyser status: Maintenance",
        "Parameters: Name of so2,Name of no2",
        "Serial No: A9",
        "Analyser status: Usable",
        "Parameters: Name of pm10",
      ],
      "Location & Address": ["12.97", "77.59", "Gate 2"],
      Parameters: ["Name of so2", "Name of no2", "Name of pm10"],
      "3rd Party Data Transmission": [
        "Push Data: Enabled",
        "Data Published: Disabled",
        "Send Alerts: Enabled",
        "Industry ID: I1",
        "Station ID: S1",
        "Analyzer 1 ID: 17",
        "Analyzer 2 ID: 3",
        "Protocol: Rajasthan (CSV)",
        "Data Push Medium: Device",
        "Station Name: Stack 9",
        "Station Long Name: Stack Nine",
        "Station ID: S9",
        "Industry ID: I9",
        "Organization ID: O9",
        "Site ID: P9",
        "AES Encryption Key: ••••••••",
        "Data Push Token: ••••••••",
        "Site Private Key: ••••••••",
        "Analyzer ID: 18",
        "Parameter ID: P2",
        "Long Name: Nitrogen",
        "Unit ID: U2",
      ],
      "Calibration Settings": [
        "MM: 2",
        "SS: 30",
        "Cylinder Channel No.: 3",
        "Cylinder Concentration (ppm): 40",
        "Concentration Factor: 1.5",
        "Cylinder No.: C7",
        "Cylinder Due Date: 5th Mar, 2027",
        "Cylinder Supplied by: Norval",
        "Cylinder Certificate: cert.pdf",
        "Other Documents: a.pdf,b.pdf",
        // Those of the zero gas.
        "MM: 0",
        "SS: 30",
        "Name of so2",
      ],
    },
    {
      "Cylinder Due Date: 5th Mar, 2027": "Cylinder Due Date: 05 Mar 2027",
      "AES Encryption Key: ••••••••": "AES Encryption Key: E1",
      "Data Push Token: ••••••••": "Data Push Token: T1",
    },
  ],
  [
    "generator",
    {
      ...stack,
      category: 18,
      thing_templates: { thing_template: 201, machine_info_template: 301 },
      configurations: [
        {
          source_id: 8,
          source_type: "device",
          system_details: { template_id: 101 },
          parameters: [
            { destination_key: "rpm", is_active: 1 },
            { destination_key: "fuel", is_active: 1 },
            { destination_key: "volt", is_active: 0 },
            { destination_key: "trip" },
          ],
        },
      ],
      thing_details: {
        kva: "125",
        capacity: "250",
        dg_type: "diesel",
        make: "norval",
        model: "N125",
        engine_sl_no: "E1",
        genset_sl_no: "G1",
        config_mode: "advanced",
        fuel_sensor_type: "pressure",
        commissioning_date: "2027-03-05T12:00:00.000Z",
        is_start_stop_control_enabled: "enable",
      },
    },
    {
      "Basic Details": [
        "Customer Name: Dairy",
        "Thing Type: DG Set",
        "Enable IoT: Enabled",
        "Thing template: Standby",
        "Thing Name: Stack",
        "Engine Serial No.: E1",
        "Genset Serial No.: G1",
      ],
      "Device Config": ["Device: KQ8", "System Templates: Controller"],
      "Asset Info": [
        "Machine Info Template: N125",
        "KVA: 125",
        "Fuel Tank Capacity (L): 250",
        "DG Type: Diesel",
        "Make: Norval",
        "Model: N125",
        "Commissioning Date: 5th Mar, 2027",
      ],
      "Location & Address": ["12.97", "77.59", "Gate 2"],
      // The last one follows from the fuel.
      Parameters: ["Name of rpm", "Name of fuel", "Name of trip", "Name of used"],
      "Remote Control": ["Start / Stop: Enable"],
      "Advanced Options": ["Engine Sl. No.: E1", "Genset Sl. No.: G1", "Fuel Sensor Type: Pressure"],
    },
    { "Commissioning Date: 5th Mar, 2027": "Commissioning Date: 05-Mar-2027" },
  ],
  [
    "generator that is configured quickly",
    {
      ...stack,
      category: 18,
      thing_templates: { thing_template: 201, machine_info_template: 301 },
      configurations: [
        {
          source_id: 8,
          source_type: "device",
          system_details: { template_id: 101 },
          parameters: [{ destination_key: "rpm", is_active: 1 }],
        },
      ],
      thing_details: {
        kva: "125",
        capacity: "250",
        dg_type: "diesel",
        make: "norval",
        model: "N125",
        engine_sl_no: "E1",
        config_mode: "quick",
        fuel_sensor_type: "pressure",
      },
    },
    {
      "Asset Info": [
        "Machine Info Template: N125",
        "Make: Norval",
        "Model: N125",
        "KVA: 125",
        "Fuel Tank Capacity (L): 250",
        "DG Type: Diesel",
      ],
    },
    {},
  ],
  [
    "station for effluents",
    {
      ...stack,
      category: 23,
      thing_details: {
        config_mode: "advanced",
        camera_id: 44,
        parts: [{ serial_no: "A1", parameters_measured: ["ph"] }],
      },
      configurations: [
        {
          source_id: 8,
          source_type: "device",
          system_details: { template_id: "custom" },
          parameters: [{ destination_key: "ph", is_active: 1 }],
        },
      ],
    },
    {
      "Asset Info": ["Camera ID: 44", "Serial No: A1", "Parameters: Name of ph"],
      "3rd Party Data Transmission": [
        "Push Data: Disabled",
        "Data Published: Disabled",
        "Send Alerts: Disabled",
      ],
    },
    {},
  ],
  [
    "flow meter",
    {
      ...stack,
      category: 86,
      thing_details: {
        config_mode: "advanced",
        wrd_data_push_details: { server_type: "1", data_push_medium: "1", site_id: "4" },
      },
      configurations: [
        {
          source_id: 8,
          source_type: "device",
          system_details: { template_id: "custom" },
          parameters: [{ destination_key: "flow", is_active: 1 }],
        },
      ],
    },
    {
      "Asset Info": [],
      "3rd Party Data Transmission": ["Protocol: Odisha NIC", "Data Push Medium: Device", "Site ID: 4"],
    },
    {},
  ],
])("all that is stored of a %s is shown, and stands in its form", async (_, thing, shown, inForm) => {
  const known = {
    ...answers,
    "clients/5/applications/16/things/7/details": thing,
    "clients/5/applications/16/thing-categories/18/details": { thing_category_details: categoryFormsOf(18) },
  };
  vi.stubGlobal("fetch", fakeAnswers(known).fetch);
  const match = { params: { customer_id: "5", application_id: "16", thing_id: "7" } };
  render(<ThingConfigure {...({ ...partner, match } as unknown as DevicePageProps)} />, {
    wrapper: MemoryRouter,
  });
  await screen.findByText("KQ8");
  await waitFor(() => expect(sections()).toMatchObject(shown));
  // Who only looks at it can press what he likes, and changes nothing.
  const before = sections();
  for (const box of document.querySelectorAll("[data-section] [type=checkbox]")) fireEvent.click(box);
  expect(sections()).toEqual(before);
  const offered = [...document.querySelectorAll<HTMLButtonElement>("[data-section] :is(button, label)")].map(
    (control) => control.getAttribute("aria-label") ?? control.textContent,
  );
  expect(offered.filter((name) => /^(Remove|Delete|Upload|\+ Add|Select All|Scan)/.test(name))).toEqual([]);
  await beginEdit();
  expect(sections()).toMatchObject(mapValues(shown, (lines) => lines.map((line) => inForm[line] ?? line)));
  // Nothing is fixed but whose it is, and its type.
  expect(textsOf(".thing-field:not(:has(input, button)) .thing-field-label")).toHaveLength(2);
});

test("who looks at a thing can begin to edit it, and who edits it can save and reset that", async () => {
  const usable = () => textsOf(":is(.thing-editor-head, .form-actions) button:enabled");
  const save = await edit(stack);
  // Without system templates there is nothing to configure quickly. What closes the page has only a picture.
  expect(usable()).toEqual(["", "Reset", "Configure Asset"]);
  await save();
  expect(usable()).toEqual(["Edit", ""]);
});

test.each([
  [
    "a station without a device or analysers",
    { category: 22, configurations: [], thing_details: { config_mode: "advanced" } },
    ["Please Select a Device", "Please Select Parameters in Analyser details"],
  ],
  [
    "a lift, of which nothing is described,",
    { category: 2, thing_details: { config_mode: "advanced" } },
    ["No Data is Available", "The device's systems read no parameters yet."],
  ],
])("%s says in its sections what it lacks", async (_, bare, hints) => {
  await edit({ ...stack, ...bare });
  expect(textsOf("[data-section] .thing-hint")).toEqual(hints);
});

test("whoever edits a thing stays in the view that he has chosen, and finds the next thing's values in its own view", async () => {
  const known: Record<string, object> = {
    ...answers,
    "thing-categories/22/system-templates/list": { template_list: [{ id: 101, name: "Analyser" }] },
    "things/7/details": stack,
    "things/9/details": {
      ...stack,
      name: "Chimney",
      address: "Gate 9",
      thing_details: { parts: [{ serial_no: "A7", parameters_measured: ["so2"] }] },
    },
  };
  const platform = fakeAnswers(known);
  vi.stubGlobal("fetch", platform.fetch);
  const pageOf = (thing_id: string) => {
    const match = { params: { customer_id: "5", application_id: "16", thing_id } };
    return <ThingConfigure {...({ ...partner, match } as unknown as DevicePageProps)} />;
  };
  const { rerender } = render(pageOf("7"), { wrapper: MemoryRouter });
  await screen.findByText("Gate 2");
  // While it is only shown, so are its device's systems.
  await press("Detailed Device Configuration");
  const device = screen.getByLabelText("Device Config", { selector: "section" });
  expect(shownFields(device)).toEqual([
    "Device: KQ8",
    "System Templates: Custom",
    "Template: Custom",
    "Sampling Time (sec): 45",
  ]);
  expect(device.querySelector("input, [aria-label^=Add], [aria-label^=Remove]")).toBeNull();
  fireEvent.click(screen.getByText("Quick Config"));
  const quick = ["Basic Details", "Device Config", "Location & Address"];
  expect(Object.keys(sections())).toEqual(quick);
  expect(screen.queryByText("Enable IoT")).toBeNull();
  await beginEdit();
  expect(Object.keys(sections())).toEqual(quick);
  await submit();
  await waitFor(() => expect(pencil()).not.toBeNull());
  // It opens in that view from now on.
  const thing_details = { ...stack.thing_details, config_mode: "quick" };
  expect(platform.taken()).toEqual([
    ["/clients/5/applications/16/things/7/edit", { ...stack, ...unsent, thing_details }],
  ]);
  // Somebody else moves it before the next edit.
  known["things/7/details"] = { ...stack, thing_details, address: "Gate 3" };
  await beginEdit();
  expect(field(/^Address/).value).toBe("Gate 3");
  rerender(pageOf("9"));
  await screen.findByText("Gate 9");
  expect(sections()).toMatchObject({
    "Asset Info": ["Serial No: A7", "Parameters: Name of so2"],
  });
});

test("what is entered of a station's analysers and boards is stored, and nothing else of it changes", async () => {
  const save = await edit(stack);
  fireEvent.change(field(/^Vendor:/), { target: { value: "New" } });
  fireEvent.mouseDown(field(/^Parameters:/));
  fireEvent.click(screen.getByTitle("Name of no2"));
  expect(sections()["Asset Info"]).toEqual([
    "Vendor: New",
    "Serial No: A1",
    "Parameters: Name of so2,Name of no2",
    "Serial No: A9",
    "Parameters: Name of pm10",
  ]);
  fireEvent.click(screen.getByLabelText("Remove Analyzer 2"));
  await press("+ Add Analyzer");
  type(/^Analyzer 2 ID/, "18");
  await screen.findByText("Please Enter Analyser Serial No in asset info");
  type(/^Serial No:/, "A2");
  await choose(/^Analyser status/, "Faulty");
  await choose(/^Parameters:/, "Name of pm10");
  // The first one measures the others.
  expect(offered()).toEqual(["Name of pm10"]);

  type(/^Analyzer 2 ID/, "18");
  fireEvent.click(screen.getByLabelText(/^Push Data/));
  fireEvent.click(screen.getByLabelText(/^Send Alerts/));
  expect(shownFields().filter((field) => field.endsWith(": Enabled"))).toEqual([
    "Enable IoT: Enabled",
    "Push Data: Enabled",
    "Send Alerts: Enabled",
  ]);
  await choose(/^Protocol/, "Rajasthan (CSV)");
  type(/^Station ID/, " S9 ");
  type(/^Unit ID/, "U2");
  fireEvent.change(field(/^Unit ID/), { target: { value: "U3" } });
  fireEvent.change(field(/^Long Name/), { target: { value: "Sulphur" } });
  const key = screen.getByText("Site Private Key").parentElement!;
  const files = [new File(["secret"], "site.txt")];
  fireEvent.change(key.querySelector("input")!, { target: { files } });
  await waitFor(() => expect(key.textContent).toContain("••••"));
  expect(await save()).toEqual([
    [
      "/clients/5/applications/16/things/7/edit",
      {
        ...stack,
        ...unsent,
        thing_details: {
          config_mode: "advanced",
          parts: [
            { serial_no: "A1", vendor: "New", parameters_measured: ["so2", "no2"] },
            {
              serial_no: "A2",
              vendor: "",
              make: "",
              model: "",
              certification: "",
              status_flag: "F",
              parameters_measured: ["pm10"],
            },
          ],
          cpcb_data_push_details: {
            push_data: true,
            send_alerts: true,
            industry_id: "I1",
            station_id: "S1",
            analyzers: { A1: "17", A2: "18" },
          },
          spcb_data_push_details: {
            server_type: "9",
            station_id: "S9",
            site_private_key: "secret",
            parameter_details: [
              { name: "pm10", unit_id: "U2" },
              { name: "so2", unit_id: "U3", long_name: "Sulphur" },
            ],
          },
          calibration: stack.thing_details!["calibration"],
        },
      },
    ],
  ]);
});

test("what is entered of a station's cylinders is stored, and so are those of the zero gas", async () => {
  const parts = [
    { serial_no: "A1", parameters_measured: ["so2"] },
    { serial_no: "A9", parameters_measured: ["no2", "pm10"] },
  ];
  const { so2 } = stack.thing_details!["calibration"] as Record<string, object>;
  const calibrated = { so2: { ...so2, cyl_due: Date.UTC(2027, 2, 5, 12) / 1000 } };
  const station = { ...stack, thing_details: { ...stack.thing_details, parts, calibration: calibrated } };
  const save = await edit(station);
  const calibration = within(screen.getByLabelText("Calibration Settings", { selector: "section" }));
  expect(textsOf("[data-section=calibration] .thing-parameters li")).toEqual(["Name of so2", "Name of no2"]);
  fireEvent.click(calibration.getByLabelText("Name of no2"));
  // That of the zero gas follows the others'.
  const [ofSo2, ofNo2, ofZero] = [
    ...document.querySelectorAll("[data-section=calibration] .thing-editor-block"),
  ].map((block) => within(block as HTMLElement));
  const enter = (cylinder: typeof ofNo2, name: RegExp, value: string) =>
    fireEvent.change(cylinder!.getByLabelText(name), { target: { value } });
  enter(ofNo2, /^MM/, "2");
  enter(ofNo2, /^SS/, "30");
  enter(ofNo2, /^SS/, "60");
  await screen.findByText("Please Enter Value Between 0 and 60");
  enter(ofNo2, /^Cylinder Channel/, "3");
  enter(ofNo2, /^Cylinder Concentration/, "40.5");
  enter(ofNo2, /^Concentration Factor/, "1.5");
  enter(ofNo2, /^Cylinder No/, "C7");
  enterDate(ofNo2!.getByLabelText(/^Cylinder Due Date/), "07 Mar 2027");
  enter(ofZero, /^Cylinder No/, "Z1");
  for (const name of ["b", "cert"]) fireEvent.click(ofSo2!.getByLabelText(`Delete ${name}`));
  fireEvent.click(document.querySelector("[data-section=calibration] .ant-picker-clear")!);
  const upload = (cylinder: typeof ofNo2, label: string, ...names: string[]) => {
    const button = cylinder!.getByText(label).parentElement!.querySelector("input")!;
    return act(async () =>
      fireEvent.change(button, { target: { files: names.map((name) => new File([], name)) } }),
    );
  };
  await upload(ofSo2, "Other Documents", "d", "e");
  await upload(ofSo2, "Other Documents", "f");
  let arrive = noop;
  uploaded = new Promise<void>((resolve) => (arrive = resolve));
  await upload(ofNo2, "Cylinder Certificate", "new");
  // A save would leave the file behind.
  expect(saveButton().disabled).toBe(true);
  await act(async () => {
    enter(ofNo2, /^Cylinder Supplied/, "Norval");
    arrive();
  });
  expect(await save()).toEqual([
    [
      "/clients/5/applications/16/things/7/edit",
      {
        ...station,
        ...unsent,
        thing_details: {
          ...station.thing_details,
          calibration: {
            so2: { cyl_due: "", cyl_cert: {}, docs: ["a", "c", "d", "e", "f"].map(file) },
            no2: {
              check_duration: 150,
              cyl_channel_no: 3,
              cyl_conc_in_ppm: 40.5,
              cyl_conc_factor: 1.5,
              cyl_no: "C7",
              cyl_due: Date.UTC(2027, 2, 7) / 1000,
              cyl_supl_by: "Norval",
              cyl_cert: file("new"),
            },
            zero: { cyl_no: "Z1" },
          },
        },
      },
    ],
  ]);
});

test("who resets an edit goes on from the thing as it is stored, with its own device", async () => {
  const save = await edit(stack, { "clients/5/devices/8/link-status": { is_linked: true } });
  callIt("Mistaken");
  for (const name of [/^Address/, /^Vendor:/, /^Industry ID/]) type(name, "Mistaken");
  type(/^Enter Latitude/, "1");
  fireEvent.click(screen.getByLabelText("Delete a"));
  fireEvent.click(screen.getAllByLabelText("Name of so2")[0]!);
  await choose(/^Device/, "KQ9");
  await screen.findByText(/linked to another asset/);
  // Its own one feeds only this thing.
  await choose(/^Device/, "KQ8");
  await press("Reset");
  expect(field(/^Vendor:/).value).toBe("Old");
  expect(screen.queryByText(/linked to another asset/)).toBeNull();
  expect(await save()).toEqual([["/clients/5/applications/16/things/7/edit", { ...stack, ...unsent }]]);
});

test("what is typed while a save is on its way stays, and a reset then goes back to what was saved", async () => {
  await edit(stack);
  const { fetch } = globalThis;
  let answer = noop;
  const late = new Promise<void>((resolve) => (answer = resolve));
  vi.stubGlobal("fetch", async (address: string, request: RequestInit) => {
    if (address.includes("things/7/edit")) await late;
    return fetch(address, request);
  });
  const form = () => [nameField(), field(/^Address/), field(/^Industry ID/)].map(({ value }) => value);
  callIt("Chimney");
  await submit();
  type(/^Address/, "Gate 3");
  type(/^Industry ID/, "I2");
  expect(textsOf(".form-actions button:enabled")).toEqual([]);
  await act(async () => answer());
  await waitFor(() => expect(socket.sent).toHaveLength(1));
  expect(form()).toEqual(["Chimney", "Gate 3", "I2"]);
  await press("Reset");
  expect(form()).toEqual(["Chimney", "Gate 2", "I1"]);
});

test("the device takes what was saved also when somebody has left before the answer came", async () => {
  await edit(stack);
  // That of the thing as it was only shown is closed.
  socket.isClosed = false;
  const { fetch } = globalThis;
  let answer = noop;
  const late = new Promise<void>((resolve) => (answer = resolve));
  vi.stubGlobal("fetch", async (address: string, request: RequestInit) => {
    if (address.includes("things/7/edit")) await late;
    return fetch(address, request);
  });
  callIt("Chimney");
  await submit();
  cleanup();
  expect([socket.sent, socket.isClosed]).toEqual([[], false]);
  answer();
  await waitFor(() => expect(socket.isClosed).toBe(true));
  expect(socket.sent).toEqual([{ name: "sync_settings_to_device", payload: { device_id: "8" } }]);
});

test("a reset takes a template's values out of a generator's forms again", async () => {
  const set: ThingInfo = {
    ...stack,
    category: 18,
    configurations: [
      {
        source_id: 8,
        source_type: "device",
        system_details: { template_id: 101 },
        parameters: ["rpm", "fuel"].map((destination_key) => ({ destination_key, is_active: 1 })),
      },
    ],
    thing_details: { kva: "82", capacity: "100", dg_type: "gas", config_mode: "quick" },
  };
  const save = await edit(set);
  const ratings = () => [/^kva/, /^capacity/, /^dg_type/].map((name) => field(name).value);
  await choose(/^Thing template/, "Standby");
  await waitFor(() => expect(ratings()).toEqual(["125", "250", "diesel"]));
  await press("Reset");
  await waitFor(() => expect(ratings()).toEqual(["82", "100", "gas"]));
  expect(await save()).toEqual([["/clients/5/applications/16/things/7/edit", { ...set, ...unsent }]]);
});

test("of a rented-out generator, its renter, ticks, limits, units and further attributes are stored as they were changed", async () => {
  const treated = {
    source_unit: "Hz",
    destination_unit: "/m3",
    offset: 3,
    multiplier: 60,
    range_min: 10,
    range_max: 900,
    range_filter_handling: "range_max",
    garbage_data_handling: "nan",
    zero_data_handling: "last_hr_avg",
    no_data_handling: "prev_value",
  };
  const set: ThingInfo = {
    ...stack,
    customer_id: 500,
    category: 18,
    is_rental: 1,
    rented_to: 5,
    configurations: [
      {
        source_id: 8,
        source_type: "device",
        system_details: { template_id: 101 },
        parameters: [
          { destination_key: "rpm", address: 1, is_active: 1, ...treated },
          { destination_key: "fuel", address: 2, is_active: 1 },
          { destination_key: "volt", address: 3, is_active: 0 },
          { destination_key: "used" },
        ],
      },
    ],
    thing_details: { kva: "125", capacity: "250", dg_type: "diesel", config_mode: "advanced" },
  };
  const category = "clients/500/applications/16/thing-categories/18/details";
  const forms = { basic: formOf("make"), advanced: formOf("panel"), remote_control: formOf("relay") };
  const renters = { "clients/500/customers/list?lite=true": answers["clients/500/customers/list"] };
  const save = await edit(
    set,
    { ...renters, [category]: { thing_category_details: forms } },
    { customer_type: [4] },
  );
  await choose(/^Rented to/, "Mill");
  expect(screen.queryByTitle("Closed")).toBeNull();
  type(/^Address/, "Gate 9");
  type(/^make/, "Norval");
  type(/^panel/, "P1");
  type(/^relay/, "R1");
  fireEvent.click(screen.getByLabelText("Name of fuel"));
  fireEvent.click(screen.getByLabelText("Settings of Name of rpm"));
  expect(textsOf(".ant-modal-title")).toEqual(["Name of rpm"]);
  expect(shownFields(document.querySelector(".ant-modal")!)).toEqual([
    "Data Receive Unit: Hz",
    "Data View Unit: /m3",
    "Min: 10",
    "Max: 900",
    "Offset: 3",
    "Multiplier: 60",
    "Out of Range Data: Send Max Value",
    "Garbage Data: Send NAN",
    "Zero Data: Last Hour Average Value",
    "No Data: Send Previous Value",
  ]);
  type(/^Max/, "1500");
  await choose(/^Data View Unit/, "ppm");
  await takeOut(/^Garbage Data/);
  await press("Close");
  expect(document.querySelector(".ant-modal")).toBeNull();
  type(/^Search Parameters/, "volt");
  // Those that the search hides stay as they are.
  fireEvent.click(screen.getAllByLabelText("Select All")[0]!);
  fireEvent.click(screen.getByLabelText("Settings of Name of volt"));
  expect(shownFields(document.querySelector(".ant-modal")!)).toEqual([
    "Data Receive Unit: volt unit",
    "Data View Unit: volt unit",
  ]);
  type(/^Max/, "500");
  type(/^Min/, "10");
  await choose(/^No Data/, "Send Zero Value");
  expect(await save()).toEqual([
    [
      "/clients/500/applications/16/things/7/edit",
      {
        ...set,
        ...unsent,
        rented_to: 6,
        address: "Gate 9",
        thing_details: { ...set.thing_details, make: "Norval", panel: "P1", relay: "R1" },
        configurations: [
          {
            ...set.configurations![0],
            parameters: [
              {
                destination_key: "rpm",
                address: 1,
                is_active: 1,
                ...treated,
                range_max: 1500,
                destination_unit: "ppm",
                garbage_data_handling: undefined,
              },
              { destination_key: "fuel", address: 2, is_active: 0 },
              {
                destination_key: "volt",
                address: 3,
                is_active: 1,
                range_max: "500",
                range_min: "10",
                no_data_handling: "0",
              },
            ],
          },
        ],
      },
    ],
  ]);
});

test("the platform's staff give a customer's generator to its partner, and then set it up by that one's templates", async () => {
  const own: ThingInfo = {
    ...stack,
    category: 18,
    vendor_id: 1,
    thing_details: { kva: "125", capacity: "250", dg_type: "diesel", config_mode: "quick" },
  };
  const customers = [
    { id: 5, name: "Dairy", vendor_id: 500 },
    { id: 500, name: "Norval", is_vendor: 1, customer_type: [2] },
    { id: 600, name: "Aerlin", is_vendor: 1, customer_type: [2] },
  ];
  const staff = { client_id: 1, client_name: "Kelvra", application_id: 12 };
  const machines = "customers/500/thing-categories/18/machine-info-templates/list";
  const larger = { id: 302, name: "N250", data: { kva: "250", capacity: "400", dg_type: "gas" } };
  const more = {
    "clients/1/customers/list": { customers },
    [machines]: { template_list: [...answers[machines].template_list, larger] },
  };
  const save = await edit(own, more, staff);
  for (const settled of [/^Customer Name/, /^Thing Type/])
    expect(screen.queryByLabelText(settled)).toBeNull();
  await choose(/^Partner Name/, "Norval");
  expect(offered()).toEqual(["Kelvra", "Norval"]);
  await waitFor(() => choose(/^Thing template/, "Standby"));
  await waitFor(() => expect(chosenIn(/^System Templates/)).toBe("Controller"));
  await choose(/^Machine Info Template/, "N250");
  await waitFor(() => expect(field(/^kva/).value).toBe("250"));
  const [[path, record] = []] = await save();
  expect(path).toBe("/clients/5/applications/16/things/7/edit");
  expect(record).toMatchObject({
    vendor_id: 500,
    thing_templates: { thing_template: 201, machine_info_template: "302" },
    thing_details: { kva: "250", capacity: "400", dg_type: "gas" },
    configurations: [{ source_id: 8, system_details: { template_id: "101" } }],
  });
});

test("what is set up of a device by hand, in its detailed configuration, is stored as the system's", async () => {
  const system = { template_id: "custom", sampling_interval: 60, protocol: "1", slave_id: "1", note: "own" };
  const serial = {
    hardware_interface: "rs485",
    baud_rate: "9600",
    data_bits: "8",
    stop_bits: "1",
    parity: "even",
  };
  const set: ThingInfo = {
    ...stack,
    category: 18,
    configurations: [
      {
        source_id: 8,
        source_type: "device",
        system_details: { ...system, ...serial },
        parameters: ["rpm", "fuel"].map((destination_key) => ({
          destination_key,
          function_code: "3",
          address: "1",
          src_multiplier: 0.1,
          input_max: 100,
          source_unit: "Hz",
          is_active: 1,
        })),
      },
    ],
    thing_details: { kva: "125", capacity: "250", dg_type: "diesel", config_mode: "advanced" },
  };
  const ofProtocol = formOf("slave_id");
  // The platform describes it as locked, but not for who may configure devices.
  ofProtocol.Form.child["slave_id"]!.child.input = { compo: "Input", props: { disabled: true } } as never;
  const registers = formOf("point", "address");
  registers.Form.child["point"] = {
    compo: "Form.Item",
    props: { name: "function_code", label: "Point Type" },
    child: { input: { compo: "Select", props: { fillOptionsKey: "point_options" } } as never },
  };
  const save = await edit(set, {
    "clients/500/applications/16/protocols/list": { protocol_list: [{ id: 1, name: "Modbus" }] },
    "clients/5/applications/16/protocols/1/config": {
      config: { protocol_config: ofProtocol, general_config: registers },
    },
  });
  await press("Detailed Device Configuration");
  expect((await screen.findByLabelText("slave_id")).matches(":enabled")).toBe(true);
  const shown = () => shownFields(document.querySelector(".system-body")!);
  expect(shown()).toEqual([
    "Template: Custom",
    "Sampling Time (sec): 60",
    "Interface Type: RS485",
    "Baud Rate: 9600",
    "Data Bits: 8",
    "Stop Bits: 1",
    "Parity: Even",
    "Protocol Type: Modbus",
    "slave_id: 1",
  ]);
  type(/^Sampling Time/, "30");
  await choose(/^Baud Rate/, "4800");
  fireEvent.change(await screen.findByLabelText("slave_id"), { target: { value: "7" } });

  fireEvent.click(screen.getByText("General Parameters", { selector: "nav button" }));
  const read = ["Point Type: Holding Register", "address: 1"];
  await waitFor(() => expect(shown()).toEqual([...read, ...read]));
  fireEvent.click((await screen.findAllByText("Scale"))[0]!);
  const scale = [...document.querySelectorAll<HTMLInputElement>(".system-scale input")];
  // Its factor and offset, then the ranges of what it reads and gives.
  expect(scale.map(({ value }) => value)).toEqual(["0.1", "0", "", "100", "", ""]);
  await press("Close");
  fireEvent.click(await screen.findByLabelText("Remove Name of fuel"));
  await choose(/^Select Parameters/, "Name of volt");
  await press("Add");
  await waitFor(() => type(/^address/, "40"));
  fireEvent.change(field(/^address/), { target: { value: "2" } });
  await choose(/^Point Type/, "Input Register");
  expect(shown()).toEqual([
    "Point Type: Holding Register",
    "address: 2",
    "Point Type: Input Register",
    "address: 40",
  ]);
  fireEvent.click(screen.getByText("Parameter Settings", { selector: "nav button" }));
  expect(shown()).toEqual([
    "Data Receive Unit: Hz",
    "Data View Unit: rpm unit",
    "Data Receive Unit: volt unit",
    "Data View Unit: volt unit",
  ]);
  for (const [name, value] of [
    [/^Min/, "10"],
    [/^Max/, "500"],
    [/^Multiplier/, "3"],
  ] as const)
    type(name, value);
  fireEvent.click(screen.getByText("Data Handling"));
  fireEvent.mouseDown(field(/^Zero Data/));
  fireEvent.click(screen.getByTitle("Disabled"));
  await choose(/^Out of Range/, "Send Min Value");
  await choose(/^Garbage Data/, "Send NAN");
  await choose(/^No Data/, "Send Previous Value");
  const [speed] = set.configurations![0]!.parameters!;
  const added = {
    source_unit: "volt unit",
    destination_unit: "volt unit",
    multiplier: "3",
    function_code: "4",
    address: "40",
    range_filter_handling: "range_min",
    garbage_data_handling: "nan",
    no_data_handling: "prev_value",
    range_min: "10",
    range_max: "500",
  };
  expect(await save()).toEqual([
    [
      "/clients/5/applications/16/things/7/edit",
      {
        ...set,
        ...unsent,
        configurations: [
          {
            ...set.configurations![0],
            system_details: { ...system, ...serial, sampling_interval: 30, baud_rate: "4800", slave_id: "7" },
            parameters: [
              { ...speed, address: "2", zero_data_handling: "disabled" },
              { ...parameter("volt", 3), ...added, is_active: 1 },
            ],
          },
        ],
      },
    ],
  ]);
});

test("what a removed system has read of a generator is read by the one that stays, where that one's template says", async () => {
  const system = (template_id: number, priority: number, ...parameters: object[]) => ({
    source_id: 8,
    source_type: "device",
    system_details: { template_id, priority, sampling_interval: 60, hardware_interface: "rs485" },
    parameters: parameters as never,
  });
  const speed = { destination_key: "rpm", address: 1, is_active: 1 };
  const set: ThingInfo = {
    ...stack,
    category: 18,
    configurations: [
      system(101, 0, speed),
      system(
        102,
        1,
        { destination_key: "volt", address: 30, is_active: 1 },
        { destination_key: "fuel", address: 31, is_active: 1 },
        { destination_key: "used", is_active: 1 },
      ),
    ],
    thing_details: { kva: "125", capacity: "250", dg_type: "diesel", config_mode: "advanced" },
  };
  const details = "clients/5/applications/16/thing-categories/18/system-templates/101/details";
  const template = { status: "failure", message: "Not now" };
  const save = await edit(set, {
    "clients/5/applications/16/devices/list": { devices: [{ id: 8, qr_code: "KQ8", type_id: 79 }] },
    [details]: template,
  });
  await press("Detailed Device Configuration");
  const remove = await screen.findByLabelText("Remove system-2");
  // The second one's template is no longer offered.
  const tabs = () => textsOf(".system-tab > button").filter(Boolean);
  const both = ["system-1 (Controller)", "system-2"];
  expect(tabs()).toEqual(both);
  // That comes with the template.
  expect(field(/^Protocol Type/).disabled).toBe(true);
  fireEvent.click(remove);
  // While nobody knows what the other one can read, both stay.
  await screen.findByText("Not now");
  expect(tabs()).toEqual(both);
  Object.assign(template, { status: "success" }, answers[details]);
  fireEvent.click(remove);
  await waitFor(() => expect(screen.queryByText(/^system-2/)).toBeNull());
  // Devices of this type have four of them.
  await choose(/^Serial Port/, "4");
  const added = (key: string, order: number, more: object) => ({
    ...parameter(key, order),
    source_unit: `${key} unit`,
    destination_unit: `${key} unit`,
    ...more,
  });
  expect(await save()).toEqual([
    [
      "/clients/5/applications/16/things/7/edit",
      {
        ...set,
        ...unsent,
        configurations: [
          {
            ...set.configurations![0],
            system_details: { ...set.configurations![0]!.system_details, serial_port: "4" },
            parameters: [
              speed,
              added("fuel", 2, { address: 2, multiplier: 2, is_active: 1 }),
              added("volt", 3, { address: 3, is_active: 1 }),
              // The device could also tell its position.
              added("lat", 5, { is_active: 0 }),
              // What is calculated from the fuel goes on being recorded.
              added("used", 6, { source: "derived_optional", derived_from: ["fuel"], is_active: 1 }),
            ],
          },
        ],
      },
    ],
  ]);
});

test.each([
  [
    "a fuel sensor's template says what kind it is, which nobody changes by hand then",
    "pressure",
    true,
    "pressure",
  ],
  [
    "a controller's template that names a capacitive sensor leaves its kind open",
    "capacitive",
    false,
    "float",
  ],
])("%s, and its calibration can be entered", async (_, fuel_sensor_type, is_fuel_sensor, kindInForm) => {
  const kind = {
    compo: "Form.Item",
    props: { name: "fuel_sensor_type", label: "Sensor" },
    child: {
      input: {
        compo: "Input",
        props: { seval: ["disabled"], disabled: "(context.state.disable_fuel_sensor_type)" },
      },
    },
  };
  const calibration = {
    compo: "div",
    props: { seval: ["displayChild"], displayChild: "(context.state.show_calibration)" },
    child: formOf("calibration").Form.child,
  };
  const set: ThingInfo = {
    ...stack,
    category: 18,
    configurations: [],
    thing_details: { kva: "125", capacity: "250", dg_type: "diesel", config_mode: "advanced" },
  };
  const save = await edit(set, {
    "clients/5/applications/16/thing-categories/18/details": {
      thing_category_details: {
        advanced: {
          Form: { compo: "Form", state: { show_calibration: false }, child: { kind, calibration } },
        },
      },
    },
    "clients/500/applications/16/thing-categories/18/system-templates/list": {
      template_list: [{ id: 103, name: "Capvel", template_key: "3" }],
    },
    "system-templates/103/details": {
      template_details: {
        is_fuel_sensor,
        fuel_sensor_type,
        param_values: { general: { fuel: { address: 9 } } },
      },
    },
  });
  expect(field(/^Sensor/).disabled).toBe(false);
  expect(screen.queryByLabelText("calibration")).toBeNull();
  await choose(/^System Templates/, "Capvel");
  // Its list of parameters says the same.
  await screen.findAllByText("Please Select a Device", { selector: ":not(p)" });
  await waitFor(() => expect(sections()["Device Config"]).toEqual([]));
  await choose(/^Device/, "KQ8");
  await choose(/^System Templates/, "Capvel");
  await screen.findByLabelText("calibration");
  expect(field(/^Sensor/).disabled).toBe(is_fuel_sensor);
  if (!is_fuel_sensor) type(/^Sensor/, "float");
  expect(field(/^Sensor/).value).toBe(kindInForm);
  type(/^calibration/, "12");
  const [[, record] = []] = await save();
  expect(record).toMatchObject({
    thing_details: { fuel_sensor_type: kindInForm, calibration: "12" },
    configurations: [
      {
        source_id: 8,
        system_details: { template_id: "103" },
        parameters: [
          { destination_key: "fuel", address: 9, is_active: 1 },
          { destination_key: "used", is_active: 0 },
        ],
      },
    ],
  });
});

test("Vestrel's partners enter the day of a generator's commissioning beside its numbers, also of a customer who has left", async () => {
  const set: ThingInfo = {
    ...stack,
    category: 18,
    configurations: [],
    customer_id: 7,
    customer_name: "Closed",
    thing_details: {
      kva: "125",
      capacity: "250",
      dg_type: "diesel",
      config_mode: "advanced",
      engine_sl_no: "E1",
      commissioning_date: "2027-03-05T12:00:00.000Z",
    },
  };
  settings.VESTREL_CLIENT_IDS.push(700);
  const save = await edit(set, {}, { vendor_id: 700 });
  expect(sections()["Basic Details"]).toEqual(
    expect.arrayContaining([
      "Customer Name: Closed",
      "Engine Serial No.: E1",
      "Commissioning Date: 05 Mar 2027",
    ]),
  );
  enterDate(field(/^Commissioning Date/), "07 Mar 2027");
  callIt("");
  const [[, record] = []] = await save();
  expect(record).toMatchObject({
    // Without a name it is called by its engine.
    name: "ESN-E1",
    thing_details: { ...set.thing_details, commissioning_date: "2027-03-07T00:00:00.000Z" },
  });
});

test("a station for effluents is stored with its new camera, and both of its devices take that", async () => {
  const [reading] = stack.configurations!;
  const effluents: ThingInfo = {
    ...stack,
    category: 23,
    thing_details: { config_mode: "advanced", camera_id: 44, parts: [{ parameters_measured: ["ph"] }] },
    configurations: [
      { ...reading!, parameters: [{ destination_key: "ph", is_active: 1 }] },
      { source_id: 10, source_type: "device", parameters: [] },
    ],
  };
  const save = await edit(effluents);
  type(/^Camera ID/, "45");
  expect(await save()).toEqual([
    [
      "/clients/5/applications/16/things/7/edit",
      { ...effluents, ...unsent, thing_details: { ...effluents.thing_details, camera_id: "45" } },
    ],
  ]);
  expect(synced()).toEqual(["8", "10"]);
});

test("a flow meter's readings go to the water board as it is set up, and its next device reads what the former one did", async () => {
  const [reading] = stack.configurations!;
  const configurations = [{ ...reading!, parameters: [{ destination_key: "flow", is_active: 1 }] }];
  const meter = { ...stack, category: 86, thing_details: { config_mode: "advanced" }, configurations };
  // Meters stand in an application of their own.
  const assigned = { devices: [{ id: 8, qr_code: "KQ8" }] };
  const save = await edit(meter, { "clients/5/applications/20/devices/list": assigned }, {}, "20");
  await choose(/^Protocol/, "Odisha NIC");
  type(/^Site ID/, "4");
  await choose(/^Device/, "KQ9");
  expect(await save()).toEqual([
    [
      "/vendors/500/assign",
      {
        device_ids: [{ id: 9, serial_no: "KQ9" }],
        customer_id: 5,
        application_id: 20,
        device_vendor_id: 500,
        convert_device_to_things: false,
      },
    ],
    [
      "/clients/5/applications/20/things/7/edit",
      {
        ...meter,
        ...unsent,
        configurations: [{ ...configurations[0], source_id: 9 }],
        thing_details: { config_mode: "advanced", wrd_data_push_details: { server_type: "1", site_id: "4" } },
      },
    ],
  ]);
  expect(synced()).toEqual(["9"]);
});

test("who edits a thing reads what could not be loaded, has it with the next attempt, and reads that its device doesn't know of the change", async () => {
  const templates = "clients/500/applications/16/thing-categories/22/system-templates";
  const protocols = { status: "failure", message: "No protocols." };
  await edit(stack, {
    "clients/500/applications/16/protocols/list": protocols,
    [`${templates}/list`]: { template_list: [{ id: 101, name: "Analyser" }] },
    "system-templates/101/details": { status: "failure", message: "No such template." },
  });
  screen.getByText(/Some choices could not be loaded/);
  type(/^Address/, "Gate 3");
  protocols.status = "success";
  fireEvent.click(screen.getByText("Try again"));
  await waitFor(() => expect(screen.queryByText(/Some choices could not be loaded/)).toBeNull());
  expect(field(/^Address/).value).toBe("Gate 3");
  await choose(/^System Templates/, "Analyser");
  await screen.findByText("No such template.");
  expect(chosenIn(/^System Templates/)).toBe("Custom");
  socket.connected = false;
  await submit();
  await screen.findByText(/^Saved, but the device was not synced/);
});

test.each([
  ["a vehicle's", 67, "143: speed"],
  ["a generator's, of this partner,", 18, "custom: rpm fuel volt lat used"],
])(
  "%s first device records what is usual, and an only customer and type are chosen already",
  async (_, id, recorded) => {
    const platform = fakeAnswers({
      "clients/1140/customers/list": { customers: [{ id: 5, name: "Dairy", vendor_id: 1140 }] },
      "applications/12/thing-categories/list": {
        things_categories: [generator, { id: 67, name: "Truck", parameter_details: [parameter("speed", 1)] }],
        applications: [{ id: 16, categories: [18, 67] }],
      },
      "customers/1140/details": { allowed_thing_categories: [id] },
      "thing-categories/18/details": answers["clients/5/applications/16/thing-categories/18/details"],
      "system-templates/list": { template_list: [{ id: 143, name: "Tracker" }] },
      "system-templates/143/details": { template_details: { param_values: { general: { speed: {} } } } },
      "vendors/1140/list?assignment=unassigned": { devices: [{ id: 9, qr_code: "KQ9" }] },
    });
    vi.stubGlobal("fetch", platform.fetch);
    render(<ThingAdd {...partner} client_id={1140} />, { wrapper: MemoryRouter });
    await waitFor(() => callIt("Seven"));
    await choose(/^Device/, "KQ9");
    if (id === 67) await screen.findByText("Tracker");
    else for (const rating of [/^kva/, /^capacity/, /^dg_type/]) type(rating, "250");
    await submit();
    await waitFor(() => expect(socket.sent).toHaveLength(1));
    const [, body] = platform.taken().at(-1)!;
    const [thing] = (body as { things: ThingInfo[] }).things;
    const read = thing!.configurations!.map(
      ({ system_details, parameters }) =>
        `${(system_details as SystemRecord).template_id}: ${keysOf(parameters!).join(" ")}`,
    );
    expect([thing!.category, read]).toEqual([id, [recorded]]);
  },
);

test("on a phone an edit goes on after a refusal and after a save, and its device is told only of what was stored", async () => {
  vi.stubGlobal("innerWidth", 390);
  const details = "clients/5/applications/16/things/7/details";
  const known: Record<string, object> = {
    ...answers,
    [details]: stack,
    "things/7/edit": { status: "failure", message: "Not in this state" },
  };
  const toast = vi.fn<(type: string, text: unknown) => void>();
  showToastsWith(toast);
  // Those of other tests may have waited for it.
  toast.mockClear();
  const platform = fakeAnswers(known);
  vi.stubGlobal("fetch", platform.fetch);
  const match = { params: { customer_id: "5", application_id: "16", thing_id: "7" } };
  render(<ThingConfigure {...({ ...partner, match } as unknown as DevicePageProps)} />, {
    wrapper: MemoryRouter,
  });
  await waitFor(() => expect(nameField()).not.toBeNull());
  const [push, calibration] = ["3rd Party Data Transmission", "Calibration Settings"];
  const always = ["Basic Details", "Device Config", "Asset Info", "Location & Address"];
  expect(Object.keys(sections())).toEqual([...always, "Mobile Advanced", "Parameters"]);
  fireEvent.click(screen.getByLabelText("Show advanced settings"));
  expect(Object.keys(sections())).toEqual([...always, "Mobile Advanced", "Parameters", push, calibration]);
  callIt(" ");
  await submit();
  const framed = () =>
    [...document.querySelectorAll("[class*=status-error]")].map((control) => control.contains(nameField()));
  expect(framed()).toEqual([true]);
  expect(toast.mock.calls).toEqual([["error", "Mandatory Fields are not filled: Thing Name"]]);
  callIt("Chimney");
  expect(framed()).toEqual([]);
  await submit();
  await waitFor(() => expect(toast).toHaveBeenLastCalledWith("error", "Not in this state"));
  expect(socket.sent).toEqual([]);

  known["things/7/edit"] = {};
  await submit();
  const told = { name: "sync_settings_to_device", payload: { device_id: "8" } };
  await waitFor(() => expect(socket.sent).toEqual([told]));
  await waitFor(() => expect(toast).toHaveBeenLastCalledWith("success", "Thing Configured successfully"));
  const renamed = { ...stack, ...unsent, name: "Chimney" };
  const path = "/clients/5/applications/16/things/7/edit";
  expect(platform.taken()).toEqual([
    [path, renamed],
    [path, renamed],
  ]);

  // Somebody else moves it meanwhile.
  known[details] = { ...stack, name: "Chimney", address: "Gate 3" };
  callIt("Stack");
  await submit();
  await waitFor(() => expect(socket.sent).toEqual([told, told]));
  expect(platform.taken()).toEqual([[path, { ...renamed, name: "Stack", address: "Gate 3" }]]);
  expect(field(/^Address/).value).toBe("Gate 3");
  returnTo.mockClear();
  fireEvent.click(screen.getByLabelText("Back"));
  expect(returnTo.mock.calls).toEqual([["/iot-platform/things"]]);
});

test("a customer edits his own generator without the lists that his partner keeps, and may take it out of IoT", async () => {
  const set: ThingInfo = {
    ...stack,
    category: 18,
    configurations: [
      {
        source_id: 8,
        source_type: "device",
        system_details: { template_id: "custom" },
        parameters: [{ destination_key: "rpm", is_active: 1 }],
      },
    ],
    thing_details: { kva: "125", capacity: "250", dg_type: "diesel", config_mode: "advanced" },
  };
  const refused = { status: 403, message: "Not your lists" };
  const customer = { client_id: 5, client_name: "Dairy", application_id: 16, vendor_id: 500 };
  const save = await edit(
    set,
    { "vendors/500/list?assignment=unassigned": refused, "protocols/list": refused },
    customer,
  );
  expect(screen.queryByText(/could not be loaded/)).toBeNull();
  expect(sections()).toMatchObject({ "Device Config": ["Device: KQ8", "System Templates: Custom"] });
  // He isn't asked whose it is.
  const basics = () => sections()["Basic Details"]!.map((text: string) => text.split(":")[0]);
  expect(basics()).not.toContain("Customer Name");
  expect(basics()).toContain("Thing template");
  fireEvent.click(screen.getByLabelText(/^Enable IoT/));
  screen.getByText("Without IoT the asset is saved without its device and parameters.");
  expect(Object.keys(sections())).toEqual(["Basic Details", "Asset Info", "Location & Address"]);
  expect(basics()).not.toContain("Thing template");
  const { thing_templates: _, ...kept } = set;
  expect(await save()).toEqual([
    [
      "/clients/5/applications/16/things/7/edit",
      { ...kept, ...unsent, is_iot_enabled: 0, configurations: [] },
    ],
  ]);
  expect(synced()).toEqual([]);
});

test("a partner who rents things out adds one as his own, of the types that can be rented, also after a refusal", async () => {
  const load = parameter("load", 1);
  const added = { status: "failure", message: "That name is taken" };
  const platform = fakeAnswers({
    "things/add": added,
    "clients/600/customers/list": { customers: [{ id: 8, name: "Site", vendor_id: 600 }] },
    "applications/12/thing-categories/list": {
      things_categories: [
        generator,
        { id: 2, name: "Lift", is_available_for_rent: 1, parameter_details: [load] },
        { id: 3, name: "Crane", is_available_for_rent: 1 },
      ],
      applications: [{ id: 16, categories: [18, 2, 3] }],
    },
    "clients/600/applications/16/devices/list": { devices: [{ id: 6, qr_code: "KQ6" }] },
  });
  vi.stubGlobal("fetch", platform.fetch);
  const lessor = { client_id: 600, client_name: "Aerlin", customer_type: [4] };
  render(<ThingAdd {...partner} {...lessor} />, { wrapper: MemoryRouter });
  await screen.findByLabelText(/^Thing Type/);
  await choose(/^Thing Type/, "Lift");
  expect(offered()).toEqual(["Crane", "Lift"]);
  await waitFor(() => field(/^Device/));
  // Who rents it is said later.
  expect(screen.queryByLabelText(/^Rented to/)).toBeNull();
  // Whose it is, its type and its name are marked as needed.
  const labels = textsOf("[data-section=basic] .thing-field-label");
  expect(labels.filter((label) => label.endsWith("*"))).toHaveLength(3);
  expect(saveButton().disabled).toBe(true);
  callIt("Lift 7");
  expect(saveButton().disabled).toBe(false);
  await choose(/^Device/, "KQ6");
  fireEvent.click(screen.getByLabelText("Name of load"));
  returnTo.mockClear();
  await submit();
  await screen.findByText("That name is taken");
  expect([socket.sent, returnTo.mock.calls]).toEqual([[], []]);
  const refused = platform.taken();
  added.status = "success";
  await submit();
  await waitFor(() => expect(returnTo).toHaveBeenCalled());
  expect(socket.sent).toEqual([{ name: "sync_settings_to_device", payload: { device_id: "6" } }]);
  const [[path, body] = [], ...others] = platform.taken();
  expect([[path, body], ...others]).toEqual(refused);
  expect(path).toBe("/clients/600/applications/16/things/add");
  expect(body).toMatchObject({
    things: [
      {
        name: "Lift 7",
        category: 2,
        vendor_id: 600,
        is_rental: true,
        is_iot_enabled: 1,
        configurations: [{ source_id: 6, parameters: [{ ...load, is_active: 1 }] }],
      },
    ],
  });
});

test("a customer adds a thing to his own, without being asked whose it is, and is then back at his things", async () => {
  const load = parameter("load", 1);
  const platform = fakeAnswers({
    "applications/12/thing-categories/list": {
      things_categories: [{ id: 2, name: "Lift", parameter_details: [load] }],
      applications: [{ id: 16, categories: [2] }],
    },
    "clients/5/applications/16/devices/list": { devices: [{ id: 6, qr_code: "KQ6" }] },
  });
  vi.stubGlobal("fetch", platform.fetch);
  render(<ThingAdd {...customer} />, { wrapper: MemoryRouter });
  await waitFor(() => expect(sections()["Basic Details"]).toContain("Thing Type: Lift"));
  expect(screen.queryByText(/^Customer Name/)).toBeNull();
  callIt("Lift 7");
  await choose(/^Device/, "KQ6");
  fireEvent.click(screen.getByLabelText("Name of load"));
  returnTo.mockClear();
  await submit();
  await waitFor(() => expect(returnTo.mock.calls).toEqual([["/things"]]));
  const [[path, body] = [], ...others] = platform.taken();
  expect([path, others]).toEqual(["/clients/5/applications/16/things/add", []]);
  expect(body).toMatchObject({
    things: [
      {
        name: "Lift 7",
        category: 2,
        vendor_id: 500,
        is_rental: false,
        is_iot_enabled: 1,
        configurations: [{ source_id: 6, parameters: [{ ...load, is_active: 1 }] }],
      },
    ],
  });
});

test("a new air station is sent with what its device records, its analyser and what the boards need", async () => {
  const so2 = parameter("so2", 1);
  const platform = fakeAnswers({
    "applications/12/thing-categories/list": {
      things_categories: [{ id: 22, name: "Air station", parameter_details: [so2, parameter("no2", 2)] }],
      applications: [{ id: 16, categories: [22] }],
    },
    "clients/5/applications/16/devices/list": { devices: [{ id: 6, qr_code: "KQ6" }] },
  });
  vi.stubGlobal("fetch", platform.fetch);
  render(<ThingAdd {...customer} />, { wrapper: MemoryRouter });
  await waitFor(() => field(/^Serial No:/));
  callIt("Stack 7");
  await choose(/^Device/, "KQ6");
  fireEvent.click(screen.getByLabelText("Name of so2"));
  await choose(/^Parameters:/, "Name of so2");
  type(/^Serial No:/, " A1 ");
  type(/^Industry ID/, "I1");
  type(/^Analyzer 1 ID/, "17");
  await choose(/^Protocol/, "Assam PCB");
  await choose(/^Data Push Medium/, "Server");
  type(/^Station ID/, "S9");
  type(/^Analyzer ID/, "18");
  returnTo.mockClear();
  await submit();
  await waitFor(() => expect(returnTo).toHaveBeenCalledWith("/things"));
  expect(platform.taken()).toEqual([
    [
      "/clients/5/applications/16/things/add",
      {
        things: [
          {
            name: "Stack 7",
            category: 22,
            address: "",
            vendor_id: 500,
            offline_timeout: "",
            parameter_details: {},
            is_rental: false,
            is_iot_enabled: 1,
            thing_templates: { thing_template: "custom", machine_info_template: "custom" },
            thing_details: {
              config_mode: "advanced",
              camera_id: "",
              parts: [
                {
                  vendor: "",
                  make: "",
                  model: "",
                  certification: "",
                  serial_no: "A1",
                  status_flag: "",
                  parameters_measured: ["so2"],
                },
              ],
              cpcb_data_push_details: { industry_id: "I1", station_id: "", analyzers: { A1: "17" } },
              spcb_data_push_details: {
                server_type: "3",
                data_push_medium: "0",
                station_name: "",
                station_long_name: "",
                station_id: "S9",
                industry_id: "",
                organization_id: "",
                site_id: "",
                aes_encryption_key: "",
                data_push_token: "",
                site_private_key: "",
                site_public_key: "",
                server_public_key: "",
                parameter_details: [{ name: "so2", analyzer_id: "18" }],
              },
              calibration: {},
            },
            configurations: [
              {
                source_id: 6,
                source_type: "device",
                system_details: { template_id: "custom", sampling_interval: 45, priority: 0 },
                parameters: [{ ...so2, source_unit: "so2 unit", destination_unit: "so2 unit", is_active: 1 }],
              },
            ],
          },
        ],
      },
    ],
  ]);
});

test("on a phone a generator can be added by its serial number, without a name", async () => {
  vi.stubGlobal("innerWidth", 390);
  const details = "clients/5/applications/16/thing-categories/18/details";
  const platform = fakeAnswers({
    "applications/12/thing-categories/list": {
      things_categories: [generator],
      applications: [{ id: 16, categories: [18] }],
    },
    [details]: answers[details],
  });
  vi.stubGlobal("fetch", platform.fetch);
  render(<ThingAdd {...customer} />, { wrapper: MemoryRouter });
  await waitFor(() => type(/^kva/, "125"));
  type(/^capacity/, "250");
  type(/^dg_type/, "diesel");
  type(/^Engine Serial/, "E1");
  returnTo.mockClear();
  await submit();
  await waitFor(() => expect(returnTo).toHaveBeenCalledWith("/things"));
  expect(platform.taken()).toMatchObject([
    [
      "/clients/5/applications/16/things/add",
      {
        things: [
          {
            name: "ESN-E1",
            thing_details: { kva: "125", capacity: "250", dg_type: "diesel", engine_sl_no: "E1" },
          },
        ],
      },
    ],
  ]);
});

test("a new thing whose answer is lost stays in the form, and the list tells whether it was added", async () => {
  const { fetch } = fakeAnswers({
    "applications/12/thing-categories/list": {
      things_categories: [{ id: 2, name: "Lift" }],
      applications: [{ id: 16, categories: [2] }],
    },
  });
  vi.stubGlobal("fetch", (address: string, request: RequestInit) =>
    address.includes("things/add") ? Promise.reject(new TypeError("Lost")) : fetch(address, request),
  );
  render(<ThingAdd {...customer} />, { wrapper: MemoryRouter });
  await waitFor(() => callIt("Lift 7"));
  returnTo.mockClear();
  await waitFor(() => expect(saveButton().disabled).toBe(false));
  await submit();
  const list = await screen.findByText("See the list");
  expect(list.closest("a")!.getAttribute("href")).toBe("/things");
  expect(nameField().value).toBe("Lift 7");
  expect(returnTo).not.toHaveBeenCalled();
});

test("the platform's staff are offered what the latest chosen customer has, whichever list comes last", async () => {
  const more = {
    "clients/1/customers/list": {
      customers: [
        { id: 5, name: "Dairy", vendor_id: 500 },
        { id: 9, name: "Port", vendor_id: 600 },
        ...[500, 600].map((id) => ({ id, name: `Partner ${id}`, is_vendor: 1, customer_type: [2] })),
      ],
    },
    "customers/600/details": { allowed_thing_categories: [2, 22] },
    "clients/9/applications/16/devices/list": { devices: [{ id: 6, qr_code: "KQ6" }] },
  };
  const { fetch } = fakeAnswers({ ...answers, ...more });
  let answer = noop;
  const late = new Promise<void>((resolve) => (answer = resolve));
  vi.stubGlobal("fetch", async (address: string, request: RequestInit) => {
    if (address.includes("clients/5/applications/16/devices")) await late;
    return fetch(address, request);
  });
  const staff = { client_id: 1, client_name: "Kelvra", application_id: 12 };
  render(<ThingAdd {...partner} {...staff} />, { wrapper: MemoryRouter });
  await screen.findByLabelText(/^Customer Name/);
  await choose(/^Customer Name/, "Dairy");
  await choose(/^Thing Type/, "Air station");
  await choose(/^Customer Name/, "Port");
  await waitFor(() => choose(/^Device/, "KQ6"));
  await act(async () => answer());
  const chosen = () =>
    shownFields().filter((field: string) => /^(Customer Name|Partner Name|Thing Type|Device):/.test(field));
  expect(chosen()).toEqual(["Customer Name: Port", "Thing Type: Air station", "Device: KQ6"]);
  // A station has an analyser to describe at once.
  expect(textsOf("[data-section=asset_info] h4")).toEqual(["Analyzer 1"]);
  await choose(/^Thing Type/, "Lift");
  await choose(/^Customer Name/, "Dairy");
  // It has no lifts, and the device is the former customer's.
  await waitFor(() => expect(chosen()).toEqual(["Customer Name: Dairy"]));
  returnTo.mockClear();
  fireEvent.click(screen.getByLabelText("Close", { selector: ".thing-editor-head button" }));
  await press("Cancel");
  expect(returnTo.mock.calls).toEqual([["/kelvra-x/things"], ["/kelvra-x/things"]]);
});

test("the platform's staff take a generator back from its renter", async () => {
  const set: ThingInfo = {
    ...stack,
    customer_id: 500,
    category: 18,
    is_rental: 1,
    rented_to: 5,
    thing_details: { kva: "125", capacity: "250", dg_type: "diesel", config_mode: "advanced" },
  };
  const customers = [
    { id: 5, name: "Dairy", vendor_id: 500, status: "inactive" },
    { id: 500, name: "Norval", is_vendor: 1, customer_type: [4] },
  ];
  const more = { "clients/1/customers/list": { customers }, "clients/500/customers/list": { customers } };
  const save = await edit(set, more, { client_id: 1, client_name: "Kelvra", application_id: 12 });
  expect(sections()["Basic Details"]).toContain("Rented to: Dairy");
  // They name a thing first.
  expect(sections()["Basic Details"]![2]).toMatch(/: Stack$/);
  // Whether it has IoT is theirs to say, too.
  expect(sections()["Basic Details"]).toContainEqual(expect.stringMatching(/: Enabled$/));
  // Its partner is the customer.
  expect(screen.queryByText("Partner Name")).toBeNull();
  await takeOut(/^Rented to/);
  expect(await save()).toEqual([
    ["/clients/500/applications/16/things/7/edit", { ...set, ...unsent, rented_to: "" }],
  ]);
});
