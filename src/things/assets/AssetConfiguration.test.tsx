import { act, fireEvent, render, screen, waitFor } from "@testing-library/react";
import { noop } from "es-toolkit";
import { MemoryRouter } from "react-router";
import { afterEach, expect, test, vi } from "vitest";
import { fakeAnswers } from "@/data/requests/fake-answers";
import { FakeSocket } from "@/data/socket/fake-socket";
import type { DevicePageProps } from "@/devices";
import { askFirst } from "@/kit/feedback/ask-first";
import { openNotification } from "@/kit/feedback/open-notification";
import { choose, press } from "@/kit/fake-user";
import { AssetConfiguration } from "./AssetConfiguration";

vi.mock("@/kit/feedback/ask-first", () => ({ askFirst: vi.fn() }));
vi.mock("@/kit/feedback/open-notification", () => ({ openNotification: vi.fn() }));
vi.mock("@/data/socket/open", async (original) => ({
  ...(await original<object>()),
  openNamespaceSocket: () => new FakeSocket(),
}));

afterEach(() => {
  vi.unstubAllGlobals();
  vi.mocked(openNotification).mockClear();
  vi.mocked(askFirst).mockClear();
  replace.mockClear();
});

const device = { source_id: 9, source_type: "device" };
const system = { system_id: 0, template_id: 101, fuel_sensor_name: "0" };
const speed = { destination_key: "rpm", address: "7" };
const second = {
  ...{ source_id: 10, source_type: "device" },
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

const type = async (name: RegExp, value: string) =>
  fireEvent.change(await screen.findByLabelText(name), { target: { value } });

const replace = vi.fn<(path: string) => void>();

const details = "clients/5/applications/16/things/7/details?rental=true";

async function open(section: string, more: Record<string, object> = {}) {
  const answers: Record<string, object> = {
    [details]: {
      ...{ ...stored, id: 7 },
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
  const pageAt = (tab: string) =>
    ({
      client_id: 500,
      application_id: 17,
      getViewAccess: () => true,
      location: { pathname: `/rental-assets/7/configuration/${tab}`, search: "" },
      history: { replace },
      match: { params: { customer_id: "5", application_id: "16", thing_id: "7", section: tab } },
    }) as unknown as DevicePageProps;
  const { rerender } = render(<AssetConfiguration {...pageAt(section)} />, { wrapper: MemoryRouter });
  await screen.findByText(/^(Configure|Save)$/);
  const turnTo = (tab: string) => rerender(<AssetConfiguration {...pageAt(tab)} />);
  return { platform, answers, turnTo };
}

test.each<[string, () => Promise<unknown>, button: string, object]>([
  [
    "general",
    async () => {
      await type(/^Thing Name/, "Roof");
      await type(/^Latitude/, "13.5");
      fireEvent.click(screen.getByText("Voltage"));
    },
    "Configure",
    {
      name: "Roof",
      latitude: "13.5",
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
      const field = await screen.findByLabelText(/^Template/);
      // That comes with the template.
      expect(screen.queryByLabelText(/^Sampling Time/)).toBeNull();
      fireEvent.mouseDown(field);
      fireEvent.click(await screen.findByTitle("Aerlin"));
      await waitFor(() => expect(field.closest(".ant-select")!.textContent).toContain("Aerlin"));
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
  ["machine-info", () => type(/^KVA/, "82"), "Save", { thing_details: { kva: "82", make: "Norval" } }],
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

test("what was typed on one tab isn't lost unasked, by a look at another or taken back", async () => {
  await open("general");
  const name = screen.getByLabelText<HTMLInputElement>(/^Thing Name/);
  await type(/^Thing Name/, "Roof");
  await press("Discard Changes");
  expect(name.value).toBe("Roof");
  await act(async () => vi.mocked(askFirst).mock.lastCall![0].onOk(noop));
  expect(name.value).toBe("DG");
  vi.mocked(askFirst).mockClear();

  await type(/^Thing Name/, "Roof");
  fireEvent.click(screen.getByText("Machine Info"));
  expect(askFirst).toHaveBeenCalledOnce();
  expect(replace).not.toHaveBeenCalled();
  await act(async () => vi.mocked(askFirst).mock.lastCall![0].onOk(noop));
  expect(replace).toHaveBeenCalledWith("/rental-assets/7/configuration/machine-info");
});

test("machine information that was reset is as it is stored, and nothing is asked about it", async () => {
  await open("machine-info");
  await type(/^KVA/, "82");
  await press("General");
  expect(askFirst).toHaveBeenCalledOnce();
  await press("Reset");
  expect(screen.getByLabelText<HTMLInputElement>(/^KVA/).value).toBe("125");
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

test("after a save, the form goes on from what is stored now, also where the stock can't be had", async () => {
  const stock = { "vendors/5/list?assignment=unassigned": { status: "failure", message: "Not now" } };
  const { platform, answers, turnTo } = await open("general", stock);
  await screen.findByText(/^The unassigned devices could not be loaded/);
  await type(/^Thing Name/, "Roof");
  await type(/^Address/, "Gate 3");
  await press("Voltage");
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
  const form = ["Roof", "12.97", "77.59", "Gate 3", "Speed", "Voltage"];
  expect(shown()).toEqual(form);

  await type(/^Thing Name/, "Mistaken");
  await press("Voltage");
  await press("Speed");
  await press("Discard Changes");
  await act(async () => vi.mocked(askFirst).mock.lastCall![0].onOk(noop));
  expect(shown()).toEqual(form);
  await type(/^Latitude/, "13.5");
  const moved = { ...saved, latitude: "13.5" };
  expect(await save()).toEqual(moved);
  turnTo("machine-info");
  await type(/^KVA/, "82");
  expect(await save("Save")).toEqual({ ...moved, thing_details: { kva: "82", make: "Norval" } });
});

test("an asset's device and type can be taken back with what was recorded, and another type has its own parameters", async () => {
  const { platform } = await open("general");
  const agree = () => act(async () => vi.mocked(askFirst).mock.lastCall![0].onOk(noop));
  const stored = shown();
  await choose(/^Add Devices/, "KQ10");
  await agree();
  await choose(/^Add Devices/, "KQ10");
  fireEvent.click(screen.getByRole("tab", { name: "KQ10" }));
  expect(shown().slice(4)).toEqual(["load"]);
  fireEvent.click(screen.getByRole("tab", { name: "KQ9" }));

  await choose(/^Thing Type/, "Lift");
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
});
