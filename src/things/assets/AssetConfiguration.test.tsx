import { act, fireEvent, render, screen, waitFor } from "@testing-library/react";
import { noop } from "es-toolkit";
import { MemoryRouter } from "react-router";
import { afterEach, expect, test, vi } from "vitest";
import { field, formOf } from "@demo/forms";
import { fakeAnswers } from "@/data/requests/fake-answers";
import { FakeSocket } from "@/data/socket/fake-socket";
import type { DevicePageProps } from "@/devices";
import { askFirst } from "@/kit/feedback/ask-first";
import { openNotification } from "@/kit/feedback/open-notification";
import { choose, chosenIn, enterDate, entriesIn, press, takeOut, type } from "@/kit/fake-user";
import { shownFields, shownTicks } from "../shared/shown-fields";
import { AssetConfiguration } from "./AssetConfiguration";

vi.mock("@/kit/feedback/ask-first", () => ({ askFirst: vi.fn() }));
vi.mock("@/kit/feedback/open-notification", () => ({ openNotification: vi.fn() }));
let socket: FakeSocket;
vi.mock("@/data/socket/open", async (original) => ({
  ...(await original<object>()),
  openNamespaceSocket: () => (socket = new FakeSocket()),
}));

afterEach(() => {
  vi.unstubAllGlobals();
  vi.mocked(openNotification).mockClear();
  vi.mocked(askFirst).mockClear();
  replace.mockClear();
  returnTo.mockClear();
});

const device = { source_id: 9, source_type: "device" };
const system = { system_id: 0, template_id: 101, fuel_sensor_name: "0" };
const speed = { destination_key: "rpm", address: "7" };
const second = {
  source_id: 10,
  source_type: "device",
  parameters: [{ destination_key: "load" }],
  system_details: [system, { system_id: 1, template_id: 102, fuel_sensor_name: "0" }],
};
const stored = {
  name: "DG",
  latitude: 12.97,
  longitude: 77.59,
  category: 18,
  offline_timeout: 600,
  address: "Gate 2",
  parameter_details: [],
  configurations: [{ ...device, parameters: [speed], system_details: [system] }, second],
  thing_details: { kva: "125", make: "Norval" },
};

/** Once the field is there. */
const enter = (name: RegExp, value: string) => waitFor(() => type(name, value));

const replace = vi.fn<(path: string) => void>();
const returnTo = vi.fn<(path: string) => void>();

const details = "clients/5/applications/16/things/7/details?rental=true";

async function open(section: string, more: Record<string, object> = {}) {
  const answers: Record<string, object> = {
    [details]: {
      ...stored,
      id: 7,
      devices: [9, 10].map((id) => ({ id, qr_code: `KQ${id}` })),
    },
    "vendors/5/list?assignment=unassigned": { devices: [{ id: 11, qr_code: "KQ11" }] },
    "things/7/edit?rental=true": {},
    "things/7/edit": { status: "failure" },
    "thing-categories/list": {
      things_categories: [
        {
          id: 18,
          name: "DG Set",
          parameter_details: [
            { key: "rpm", name: "Speed" },
            { key: "volt", name: "Voltage" },
            { key: "load" },
          ],
        },
        { id: 30, name: "Lift", parameter_details: [{ key: "trips", name: "Trips" }] },
        { id: 67, name: "Truck" },
      ],
      applications: [{ id: 16, name: "Machines", categories: [18, 30] }],
    },
    "clients/5/applications/16/thing-categories/18/system-templates/list?rental=true": {
      template_list: [
        { id: 101, name: "Norval" },
        { id: 102, name: "Aerlin" },
      ],
    },
    "clients/5/applications/16/thing-categories/18/details?rental=true": {
      thing_category_details: {
        sections: [
          {
            hidden: true,
            form_items: [{ type: "Input", name: "x", form_item_properties: { label: "KVA" } }],
          },
          { form_items: [{ type: "Input", name: "kva", form_item_properties: { label: "KVA" } }] },
        ],
      },
    },
    ...more,
  };
  const platform = fakeAnswers(answers);
  vi.stubGlobal("fetch", platform.fetch);
  const pageAt = (tab: string, thing_id = "7", within: object = {}) =>
    ({
      client_id: 500,
      application_id: 17,
      getViewAccess: () => true,
      location: { pathname: `/rental-assets/7/configuration/${tab}`, search: "" },
      history: { replace, returnTo },
      match: { params: { customer_id: "5", application_id: "16", thing_id, section: tab } },
      ...within,
    }) as unknown as DevicePageProps;
  const { rerender } = render(<AssetConfiguration {...pageAt(section)} />, { wrapper: MemoryRouter });
  await screen.findByText(/^(Configure|Save)$/);
  const turnTo = (...to: Parameters<typeof pageAt>) => rerender(<AssetConfiguration {...pageAt(...to)} />);
  return { platform, answers, turnTo };
}

test.each<[string, () => Promise<unknown>, button: string, object]>([
  [
    "general",
    async () => {
      await enter(/^Thing Name/, "Roof");
      await enter(/^Latitude/, "13.5");
      await enter(/^Longitude/, "78.5");
      await enter(/^Address/, "Gate 3");
      fireEvent.click(screen.getByText("Voltage"));
    },
    "Configure",
    {
      name: "Roof",
      latitude: "13.5",
      longitude: "78.5",
      address: "Gate 3",
      configurations: [
        {
          ...device,
          parameters: [speed, { destination_key: "volt", name: "Voltage" }],
          system_details: [system],
        },
        second,
      ],
    },
  ],
  [
    "general",
    async () => {
      await choose(/^Add Devices/, "KQ10");
      await act(async () => vi.mocked(askFirst).mock.lastCall![0].onOk(noop));
      await choose(/^Add Devices/, "KQ11");
      fireEvent.click(screen.getByRole("tab", { name: "KQ11" }));
      await press("load");
    },
    "Configure",
    {
      is_iot_enabled: 1,
      configurations: [
        stored.configurations[0],
        { source_id: 11, source_type: "device", parameters: [{ destination_key: "load" }] },
      ],
    },
  ],
  [
    "device-config",
    async () => {
      fireEvent.click(await screen.findByText("KQ10"));
      await screen.findByLabelText(/^Template/);
      // That comes with the template.
      expect(screen.queryByLabelText(/^Sampling Time/)).toBeNull();
      await choose(/^Template/, "Aerlin");
      await waitFor(() => expect(chosenIn(/^Template/)).toBe("Aerlin"));
    },
    "Configure",
    {
      configurations: [
        stored.configurations[0],
        { ...second, system_details: [{ ...system, template_id: "102" }, second.system_details[1]] },
      ],
    },
  ],
  [
    "device-config",
    async () => {
      await press("KQ10");
      await press("system-2");
      await choose(/^Fuel Sensor/, "DLC1001 [Fuel Sensor]");
    },
    "Configure",
    {
      configurations: [
        stored.configurations[0],
        {
          ...second,
          system_details: [system, { ...second.system_details[1], fuel_sensor_name: "8" }],
        },
      ],
    },
  ],
  [
    "device-config",
    async () => {
      fireEvent.click(await screen.findByLabelText("Add system"));
      await choose(/^Template/, "Aerlin");
      await press("KQ10");
      await press("Remove system-2");
    },
    "Configure",
    {
      configurations: [
        {
          ...stored.configurations[0],
          system_details: [system, { system_id: 1, template_id: "102", fuel_sensor_name: "0" }],
        },
        { ...second, system_details: [system] },
      ],
    },
  ],
  ["machine-info", () => enter(/^KVA/, "82"), "Save", { thing_details: { kva: "82", make: "Norval" } }],
])(
  "what is changed on the tab %s is saved with all else as it is stored, also after a refusal",
  async (section, edit, button, changed) => {
    const { platform, answers } = await open(section);
    await edit();
    const save = () => act(async () => fireEvent.click(screen.getByText(button)));
    answers["things/7/edit?rental=true"] = { status: "failure", message: "Not in this state" };
    await save();
    await waitFor(() => expect(openNotification).toHaveBeenCalledWith("error", "Not in this state"));
    answers["things/7/edit?rental=true"] = {};
    await waitFor(() => expect(screen.getByText(button).closest("button")!.matches(":enabled")).toBe(true));
    await save();
    const done = expect.stringMatching(/^Thing configured successfully/i);
    await waitFor(() => expect(openNotification).toHaveBeenLastCalledWith("success", done));
    const sent = [
      "/clients/5/applications/16/things/7/edit",
      { ...stored, ...changed, rental_enabled: true },
    ];
    expect(platform.taken()).toEqual([sent, sent]);
    // There is nothing left to ask about.
    const [tab, path] = section === "general" ? ["Machine Info", "machine-info"] : ["General", "general"];
    fireEvent.click(screen.getByRole("tab", { name: tab }));
    expect(replace).toHaveBeenLastCalledWith(`/rental-assets/7/configuration/${path}`);
  },
);

test("each system of an asset's devices is shown as its template sets it up", async () => {
  const templates = "thing-categories/18/system-templates";
  await open("device-config", {
    [`${templates}/101/details?rental=true`]: {
      template_key: "controller_Norval_N1",
      template_details: {
        system_config: { sampling_interval: 60 },
        hardware_interface: { hardware_interface: "rs485", serial_port: "2", baud_rate: "9600" },
        protocol_config: { protocol: "1", slave_id: "7" },
      },
    },
    [`${templates}/102/details?rental=true`]: {
      template_key: "controller_Aerlin_A1",
      template_details: {
        system_config: { sampling_interval: 30 },
        hardware_interface: { hardware_interface: "ethernet", ip: "10.0.0.7", port: "502" },
        protocol_config: { protocol: "2" },
      },
    },
    "protocols/list?rental=true": {
      protocol_list: [
        { id: 1, name: "Modbus RTU" },
        { id: 2, name: "Modbus TCP" },
      ],
    },
    "protocols/1/config?rental=true": {
      config: { protocol_config: formOf(field("slave_id", "Slave ID")) },
    },
  });
  const norvals = [
    "Template: Norval",
    "Fuel Sensor: None [Fuel Sensor]",
    "Sampling Time (sec): 60",
    "System Make: Norval",
    "System Model: N1",
    "Interface Type: RS485",
    "Serial Port: 2",
    "Baud Rate: 9600",
    "Protocol Type: Modbus RTU",
    "Slave ID: 7",
  ];
  await waitFor(() => expect(shownFields()).toEqual(norvals));
  await press("KQ10");
  await waitFor(() => expect(shownFields()).toEqual(norvals));
  await press("system-2");
  expect(shownFields()).toEqual([
    "Template: Aerlin",
    "Fuel Sensor: None [Fuel Sensor]",
    "Sampling Time (sec): 30",
    "System Make: Aerlin",
    "System Model: A1",
    "Interface Type: Ethernet",
    "IP Address: 10.0.0.7",
    "Port: 502",
    "Protocol Type: Modbus TCP",
  ]);
});

test("each device of an asset tells whether it runs its own stored settings, and takes them again", async () => {
  await open("device-config");
  await screen.findByText("System Settings");
  const tell = (event: string, message?: object) => act(async () => socket.receive(event, message));
  const state = () => document.querySelector(".device-config-head")!.textContent;
  const begin = async () => {
    await act(async () => socket.connect());
    await tell("subscribe_to_devices_successful");
    return socket.sent.map(({ payload }) => payload);
  };
  expect(await begin()).toEqual([{ device_ids: [9] }, { device_id: 9 }]);
  await tell("update_device_details", { device_id: 9, device_sync_status: "not_in_sync" });
  await tell("update_device_details", { device_id: 10, device_sync_status: "in_sync" });
  expect(state()).toBe("System SettingsDevice not in sync");
  await press("KQ10");
  expect(await begin()).toEqual([{ device_ids: [10] }, { device_id: 10 }]);
  expect(state()).toBe("System SettingsIn Sync");
  await tell("update_device_details", { device_id: 10, device_sync_status: "not_in_sync" });
  await tell("update_device_details", { device_id: 10, connection_status: "online" });
  await press("Device not in sync");
  await act(async () => vi.mocked(askFirst).mock.lastCall![0].onOk(noop));
  expect(socket.sent.at(-1)).toEqual({ name: "sync_settings_to_device", payload: { device_id: 10 } });
  await tell("request_refused", { event: "sync_settings_to_device", message: "It takes none now" });
  expect(openNotification).toHaveBeenLastCalledWith("error", "It takes none now");
  // What is under way can be stopped.
  await tell("update_device_details", { device_id: 10, pending_messages_found: true });
  await press("Syncing...");
  expect(vi.mocked(askFirst).mock.lastCall![0].about).toBe("KQ10");
  await act(async () => vi.mocked(askFirst).mock.lastCall![0].onOk(noop));
  expect(socket.sent.at(-1)).toEqual({
    name: "stop_syncing_settings_to_device",
    payload: { device_id: 10 },
  });
});

test("who configures an asset's devices reads which choices didn't come, can use the others, and take them back", async () => {
  const failure = { status: "failure", message: "Not now" };
  await open("device-config", {
    "protocols/list?rental=true": failure,
    "system-templates/101/details?rental=true": failure,
  });
  await screen.findByText(
    "The protocols could not be loaded. The details of a template could not be loaded.",
  );
  expect(shownFields()[0]).toBe("Template: Norval");
  await choose(/^Template/, "Aerlin");
  await waitFor(() => expect(shownFields()[0]).toBe("Template: Aerlin"));
  await press("Discard Changes");
  await act(async () => vi.mocked(askFirst).mock.lastCall![0].onOk(noop));
  expect(shownFields()[0]).toBe("Template: Norval");
});

test("an asset's machine information stands in its form as it is stored, and is saved as it is entered", async () => {
  const item = (type: string, name: string, label: string, more: object = {}, properties: object = {}) => ({
    type,
    name,
    ...more,
    form_item_properties: { label, ...properties },
  });
  const named = (key: string, ...names: string[]) =>
    names.map((name) => ({ [key]: name.toLowerCase(), name }));
  const thing_details = {
    make: "norval",
    dg_type: "gas",
    kva: "125",
    model: "N125",
    notes: "Near the gate",
    engine_sl_no: "E1",
    lifetime_runhour_manual_record_time: "2027-03-05T12:00:00.000Z",
    uses: ["backup"],
    fuels: ["diesel"],
    mode: "auto",
  };
  const { platform } = await open("machine-info", {
    [details]: { ...stored, id: 7, thing_details },
    "clients/5/applications/16/thing-categories/18/details?rental=true": {
      thing_category_details: {
        sections: [
          {
            title: "Machine",
            form_items: [
              item("Select", "make", "Make", { data: named("id", "Norval", "Aerlin") }),
              item("Select", "dg_type", "DG Type", { data: named("value", "Diesel", "Gas") }),
              item("Input", "kva", "KVA", {}, { required: true, error_message: "KVA is Required" }),
              item("Input", "model", "Model", {}, { disabled: true }),
              item("Input", "panel", "Panel"),
              item("Input", "topology", "Topology", {}, { initialValue: "Open" }),
              item("Select", "fuels", "Fuels", {
                data: named("id", "Diesel", "Biogas"),
                properties: { mode: "multiple" },
              }),
            ],
          },
          {
            title: "Use",
            form_items: [
              item("DatePicker", "lifetime_runhour_manual_record_time", "Run Hours Read On"),
              item("Input.TextArea", "notes", "Notes"),
              item("Radio", "mode", "Mode", { data: named("value", "Auto", "Manual") }),
              item("CheckboxGroupWithAll", "uses", "Uses", { data: named("value", "Backup", "Events") }),
            ],
          },
        ],
      },
    },
  });
  expect(entriesIn(".things-info-config")).toEqual([
    "Make: Norval",
    "DG Type: Gas",
    "KVA: 125",
    "Model: N125",
    "Panel: ",
    "Topology: Open",
    "Fuels: Diesel",
    "Run Hours Read On: 05-Mar-2027",
    "Notes: Near the gate",
    "Mode: Auto",
    // Which boxes are ticked shows in what is saved.
    expect.stringMatching(/^Uses: /),
  ]);
  expect(screen.getByLabelText<HTMLInputElement>("Model").disabled).toBe(true);
  const take = async (select: string, option: string) => {
    fireEvent.mouseDown(screen.getByLabelText(select));
    await press(option);
  };
  await take("Make", "Aerlin");
  await take("DG Type", "Diesel");
  await take("Fuels", "Biogas");
  await enter(/^Panel/, "Aerlin P1");
  await press("Manual");
  await press("Events");
  await enter(/^Notes/, "On the roof");
  enterDate(screen.getByLabelText("Run Hours Read On"), "07-Mar-2027");
  await enter(/^KVA/, "");
  await press("Save");
  await screen.findByText("KVA is Required");
  expect(platform.taken()).toEqual([]);
  await enter(/^KVA/, "82");
  await waitFor(() => expect(screen.getByText("Save").closest("button")!.disabled).toBe(false));
  await press("Save");
  await waitFor(() => expect(openNotification).toHaveBeenCalled());
  expect(platform.taken()).toEqual([
    [
      "/clients/5/applications/16/things/7/edit",
      {
        ...stored,
        rental_enabled: true,
        thing_details: {
          ...thing_details,
          make: "aerlin",
          dg_type: "diesel",
          kva: "82",
          notes: "On the roof",
          lifetime_runhour_manual_record_time: "2027-03-07T00:00:00.000Z",
          uses: ["backup", "events"],
          fuels: ["diesel", "biogas"],
          panel: "Aerlin P1",
          topology: "Open",
          mode: "manual",
        },
      },
    ],
  ]);
});

test("a choice that is taken out of an asset's machine information is no longer stored", async () => {
  const cooling = {
    type: "Select",
    name: "cooling",
    form_item_properties: { label: "Cooling" },
    data: [{ id: "water", name: "Water" }],
    properties: { allowClear: true },
  };
  const { platform } = await open("machine-info", {
    [details]: { ...stored, id: 7, thing_details: { kva: "125", cooling: "water" } },
    "clients/5/applications/16/thing-categories/18/details?rental=true": {
      thing_category_details: { sections: [{ form_items: [cooling] }] },
    },
  });
  expect(chosenIn("Cooling")).toBe("Water");
  await takeOut("Cooling");
  await press("Save");
  await waitFor(() => expect(openNotification).toHaveBeenCalledWith("success", expect.anything()));
  expect(platform.taken()).toEqual([
    [
      "/clients/5/applications/16/things/7/edit",
      { ...stored, rental_enabled: true, thing_details: { kva: "125" } },
    ],
  ]);
});

test("what was typed on one tab isn't lost unasked, by a look at another, on the way back or taken back", async () => {
  const { platform } = await open("general");
  const name = screen.getByLabelText<HTMLInputElement>(/^Thing Name/);
  expect(screen.queryByText(/could not be loaded/)).toBeNull();
  expect(shownFields()).toEqual([
    "Thing ID: 7",
    "Thing Name: DG",
    "Thing Type: DG Set",
    "Application: Machines",
    "Latitude: 12.97",
    "Longitude: 77.59",
    "Address: Gate 2",
    "Add Devices: KQ9,KQ10",
  ]);
  await enter(/^Thing Name/, "Roof");
  await press("Discard Changes");
  expect(name.value).toBe("Roof");
  await act(async () => vi.mocked(askFirst).mock.lastCall![0].onOk(noop));
  expect(name.value).toBe("DG");
  vi.mocked(askFirst).mockClear();

  // No asset is without a name.
  await enter(/^Thing Name/, " ");
  await press("Configure");
  expect(openNotification).toHaveBeenLastCalledWith("error", "Thing Name is Required");
  expect(platform.taken()).toEqual([]);

  await enter(/^Thing Name/, "Roof");
  await press("Back");
  expect(askFirst).toHaveBeenCalledOnce();
  fireEvent.click(screen.getByText("Machine Info"));
  expect(askFirst).toHaveBeenCalledTimes(2);
  expect([replace.mock.calls, returnTo.mock.calls]).toEqual([[], []]);
  await act(async () => vi.mocked(askFirst).mock.lastCall![0].onOk(noop));
  expect(replace).toHaveBeenCalledWith("/rental-assets/7/configuration/machine-info");
  await press("Back");
  expect(askFirst).toHaveBeenCalledTimes(2);
  expect(returnTo).toHaveBeenCalledWith("/iot-platform/rental-assets");
});

test("machine information that was reset is as it is stored, and nothing is asked about it", async () => {
  const fields = ["KVA", "Panel"].map((label) => ({
    type: "Input",
    name: label.toLowerCase(),
    form_item_properties: { label },
  }));
  await open("machine-info", {
    "clients/5/applications/16/thing-categories/18/details?rental=true": {
      thing_category_details: { sections: [{ form_items: fields }] },
    },
  });
  await enter(/^KVA/, "82");
  await enter(/^Panel/, "Aerlin P1");
  await press("General");
  expect(askFirst).toHaveBeenCalledOnce();
  await press("Reset");
  expect(entriesIn(".things-info-config")).toEqual(["KVA: 125", "Panel: "]);
  await press("General");
  expect(askFirst).toHaveBeenCalledOnce();
  expect(replace).toHaveBeenCalledWith("/rental-assets/7/configuration/general");
});

/** What the tab "General" shows: what was typed of the asset, and what is ticked of the open device. */
const shown = () =>
  [...document.querySelectorAll<HTMLInputElement>(":is(.asset-form, .asset-boxes) input:enabled")].flatMap(
    ({ labels, type, checked, value, role }) => {
      if (type === "checkbox") return checked ? labels![0]!.textContent : [];
      return role === "combobox" ? [] : value;
    },
  );

test("whoever tries again to load an asset's stock keeps what was typed, and after a save the form goes on from what is stored", async () => {
  const stock = { "vendors/5/list?assignment=unassigned": { status: "failure", message: "Not now" } };
  const { platform, answers, turnTo } = await open("general", stock);
  await screen.findByText(/^The unassigned devices could not be loaded/);
  // Somebody else moves it.
  answers[details] = { ...answers[details], latitude: 13 };
  await press("Try again");
  await waitFor(() => expect(shown()).toEqual(["DG", "13", "77.59", "Gate 2", "Speed"]));
  await enter(/^Thing Name/, "Roof");
  await enter(/^Address/, "Gate 3");
  await press("Voltage");
  const typed = ["Roof", "13", "77.59", "Gate 3", "Speed", "Voltage"];
  await press("Try again");
  await screen.findByText(/^The unassigned devices could not be loaded/);
  expect(shown()).toEqual(typed);
  const save = async (button = "Configure") => {
    await press(button);
    await waitFor(() => expect(openNotification).toHaveBeenCalledOnce());
    vi.mocked(openNotification).mockClear();
    const [[path, record] = []] = platform.taken();
    expect(path).toBe("/clients/5/applications/16/things/7/edit");
    answers[details] = { ...answers[details], ...(record as object) };
    return record as object;
  };
  const saved = await save();
  expect(shown()).toEqual(typed);

  await enter(/^Thing Name/, "Mistaken");
  await press("Voltage");
  await press("Speed");
  await press("Discard Changes");
  await act(async () => vi.mocked(askFirst).mock.lastCall![0].onOk(noop));
  expect(shown()).toEqual(typed);
  // It gets its first name again.
  await enter(/^Thing Name/, "DG");
  await enter(/^Latitude/, "13.5");
  const moved = { ...saved, name: "DG", latitude: "13.5" };
  expect(await save()).toEqual(moved);
  turnTo("machine-info");
  await enter(/^KVA/, "82");
  expect(await save("Save")).toEqual({ ...moved, thing_details: { kva: "82", make: "Norval" } });
  await enter(/^KVA/, "Mistaken");
  await press("Reset");
  expect(entriesIn(".things-info-config")).toEqual(["KVA: 82"]);
});

test("whoever goes on to another asset finds and saves nothing of what was typed of the former one", async () => {
  // Its device has never recorded anything, and needn't begin with it.
  const configurations = [{ ...device, parameters: [], system_details: {} }];
  const other = { ...stored, name: "Lift", address: "Gate 9", configurations };
  const { platform, turnTo } = await open("general", { "things/9/details?rental=true": other });
  await enter(/^Thing Name/, "Roof");
  turnTo("general", "9");
  await waitFor(() => expect(shown()).toEqual(["Lift", "12.97", "77.59", "Gate 9"]));
  await enter(/^Thing Name/, "Lift 9");
  await press("Configure");
  await waitFor(() => expect(openNotification).toHaveBeenCalledWith("success", expect.anything()));
  const renamed = { ...other, name: "Lift 9", rental_enabled: true };
  expect(platform.taken()).toEqual([["/clients/5/applications/16/things/9/edit", renamed]]);
});

test("an asset that is opened inside a customer is that one's, and the way back leads to his others", async () => {
  const { turnTo } = await open("general", {
    "clients/6/applications/16/things/9/details": { ...stored, name: "Lift", configurations: [] },
    "vendors/6/list?assignment=unassigned": { devices: [{ id: 12, qr_code: "KQ12" }] },
  });
  const match = { params: { application_id: "16", thing_id: "9" } };
  turnTo("general", "9", { match, is_application_filter: true, customer_id: 6 });
  await waitFor(() => expect(shown()[0]).toBe("Lift"));
  await choose(/^Add Devices/, "KQ12");
  await press("Back");
  await act(async () => vi.mocked(askFirst).mock.lastCall![0].onOk(noop));
  expect(returnTo.mock.calls).toEqual([
    ["/iot-platform/customer-management/6/applications/16/rental-assets/list"],
  ]);
});

test("a reading that two devices of an asset record can be unticked at one of them, and stays with the other", async () => {
  const load = { destination_key: "load" };
  const first = { ...device, parameters: [speed, load], system_details: [system] };
  const shared = { ...stored, configurations: [first, second] };
  const { platform } = await open("general", { [details]: { ...shared, id: 7 } });
  expect(shownTicks()).toEqual(["Speed: ticked", "Voltage: free", "load: ticked"]);
  await press("load");
  expect(shownTicks()).toEqual(["Speed: ticked", "Voltage: free", "load: another's"]);
  await press("Configure");
  await waitFor(() => expect(openNotification).toHaveBeenCalledWith("success", expect.anything()));
  expect(platform.taken()).toEqual([
    [
      "/clients/5/applications/16/things/7/edit",
      {
        ...shared,
        rental_enabled: true,
        configurations: [{ ...first, parameters: [speed, { ...load, is_active: 0 }] }, second],
      },
    ],
  ]);
});

test("outside the generators' application, an asset's chosen template isn't lost by a look at another tab, and is stored without a fuel sensor", async () => {
  const configurations = [
    { ...device, parameters: [], system_details: [{ system_id: 0, template_id: 101 }] },
  ];
  const lift = { ...stored, category: 30, configurations };
  const { platform, turnTo } = await open("device-config", {
    "clients/5/applications/20/things/9/details?rental=true": lift,
    "clients/5/applications/20/thing-categories/30/system-templates/list?rental=true": {
      template_list: [
        { id: 101, name: "Norval" },
        { id: 102, name: "Aerlin" },
      ],
    },
  });
  const params = { customer_id: "5", application_id: "20", thing_id: "9", section: "device-config" };
  turnTo("device-config", "9", { match: { params } });
  await waitFor(() => expect(shownFields()).toEqual(["Template: Norval"]));
  await choose(/^Template/, "Aerlin");
  await waitFor(() => expect(shownFields()).toEqual(["Template: Aerlin"]));
  // Another tab doesn't take the chosen template away unasked.
  await press("General");
  expect([vi.mocked(askFirst).mock.calls.length, replace.mock.calls]).toEqual([1, []]);
  await press("Configure");
  await waitFor(() => expect(openNotification).toHaveBeenCalledWith("success", expect.anything()));
  expect(platform.taken()).toEqual([
    [
      "/clients/5/applications/20/things/9/edit",
      {
        ...lift,
        rental_enabled: true,
        configurations: [{ ...configurations[0], system_details: [{ system_id: 0, template_id: "102" }] }],
      },
    ],
  ]);
});

test("an asset that has no device, and a type without machine information, say so on their tabs", async () => {
  const { turnTo } = await open("general", {
    [details]: { ...stored, configurations: [] },
    "clients/5/applications/16/thing-categories/18/details?rental=true": {},
  });
  await press("Device Config");
  expect(openNotification).toHaveBeenCalledWith("error", "Please add at least one device first");
  expect(replace).not.toHaveBeenCalled();
  turnTo("device-config");
  screen.getByText("Please add at least one device first");
  turnTo("machine-info");
  await screen.findByText("This thing type has no machine information.");
});

test("an asset's first device can be set up as soon as it is saved", async () => {
  const { turnTo } = await open("general", { [details]: { ...stored, configurations: [] } });
  await choose(/^Add Devices/, "KQ11");
  await press("Speed");
  await press("Configure");
  await waitFor(() => expect(openNotification).toHaveBeenCalledWith("success", expect.anything()));
  turnTo("device-config");
  await screen.findByText("System Settings");
  screen.getByText("KQ11");
});

test("an asset's device and type can be taken back with what was recorded, and another type has its own parameters and machine information", async () => {
  const item = { type: "Input", name: "load", form_item_properties: { label: "Load" } };
  const { platform, turnTo } = await open("general", {
    "clients/5/applications/16/thing-categories/30/details?rental=true": {
      thing_category_details: { sections: [{ form_items: [item] }] },
    },
  });
  const agree = () => act(async () => vi.mocked(askFirst).mock.lastCall![0].onOk(noop));
  const stored = shown();
  const open10 = () => fireEvent.click(screen.getByRole("tab", { name: "KQ10" }));
  open10();
  await choose(/^Add Devices/, "KQ10");
  await agree();
  await choose(/^Add Devices/, "KQ10");
  // Its tab doesn't open by itself, and take the next ticks.
  expect(shown()).toEqual(stored);
  open10();
  expect(shown().slice(4)).toEqual(["load"]);
  fireEvent.click(screen.getByRole("tab", { name: "KQ9" }));

  await choose(/^Thing Type/, "Lift");
  // Its application has none of them.
  expect(screen.queryByTitle("Truck")).toBeNull();
  expect(shown()).toEqual(stored);
  expect(vi.mocked(askFirst).mock.lastCall![0].content).toBe(
    "Are you sure you want to change Thing Type to Lift? The system templates of its devices go with the former type.",
  );
  await agree();
  expect(shown()).toEqual(["DG", "12.97", "77.59", "Gate 2"]);
  await press("Device Config");
  expect(openNotification).toHaveBeenLastCalledWith("error", "Please select at least one parameter first");
  expect(replace).not.toHaveBeenCalled();
  await choose(/^Thing Type/, "DG Set");
  await agree();
  expect(shown()).toEqual(stored);

  await choose(/^Thing Type/, "Lift");
  await agree();
  await press("Trips");
  await choose(/^Add Devices/, "KQ10");
  await agree();
  await press("Configure");
  await waitFor(() => expect(openNotification).toHaveBeenLastCalledWith("success", expect.anything()));
  expect(platform.taken()).toMatchObject([
    [
      "/clients/5/applications/16/things/7/edit",
      {
        category: 30,
        configurations: [
          {
            ...device,
            system_details: {},
            parameters: [{ destination_key: "trips", name: "Trips" }],
          },
        ],
      },
    ],
  ]);
  turnTo("machine-info");
  await screen.findByLabelText("Load");
});
