import { render, screen, waitFor } from "@testing-library/react";
import { MemoryRouter } from "react-router";
import { afterEach, expect, test, vi } from "vitest";
import { CustomerSpecificIds } from "@/data/access";
import { fakeAnswers } from "@/data/requests/fake-answers";
import { choose, offered, press, textsOf, type } from "@/kit/fake-user";
import { CustomerThingAddForm } from "./CustomerThingAddForm";

Element.prototype.scrollIntoView = () => {};
afterEach(() => vi.unstubAllGlobals());

const [onAdded, onClose] = [vi.fn(), vi.fn()];

async function open(answers: Record<string, object>, partner = 500) {
  answers[`vendors/${partner}/list?assignment=unassigned`] ??= { devices: [{ id: 9, qr_code: "KQ9" }] };
  const platform = fakeAnswers(answers);
  vi.stubGlobal("fetch", platform.fetch);
  for (const end of [onAdded, onClose]) end.mockClear();
  render(
    <CustomerThingAddForm
      client_id={partner}
      application_id={17}
      customer_id={5}
      customer_name="Dairy"
      selected_application_id={20}
      successModalClose={onAdded}
      onClose={onClose}
    />,
    { wrapper: MemoryRouter },
  );
  await screen.findByLabelText("Thing Name");
  return platform;
}

async function save() {
  await waitFor(() => expect(screen.getByText("Save").closest("button")!.disabled).toBe(false));
  await press("Save");
  await waitFor(() => expect(onClose).toHaveBeenCalledOnce());
  expect(onAdded).toHaveBeenCalledOnce();
}

test("a customer's new thing comes after its device, which was in the partner's stock", async () => {
  const platform = await open({
    "thing-categories/list": {
      things_categories: [
        { id: 67, name: "Truck" },
        { id: 76, name: "Meter" },
        { id: 18, name: "DG Set" },
      ],
      applications: [
        { id: 4, name: "Energy", categories: [76] },
        { id: 20, name: "Machines", categories: [67, 18] },
      ],
    },
    "thing-categories/18/templates/list": { template_list: [{ id: 3, name: "Standby" }] },
  });
  expect(textsOf(".ant-drawer-title")).toEqual(["Things addition - Dairy - (\u00a0Machines\u00a0)"]);
  await choose(/^Thing Type/, "DG Set");
  expect(offered()).toEqual(["Truck", "DG Set"]);
  await waitFor(() => screen.getByLabelText(/^Thing template/));
  await choose(/^Thing template/, "Standby");
  // That template is the other type's.
  await choose(/^Thing Type/, "Truck");
  await choose(/^Add devices/, "KQ9");
  screen.getByText("It shows no values until its parameters are configured.");
  type("Thing Name", "Truck 7");
  type("Latitude", "12.97");
  type("Longitude", "77.59");
  await save();
  expect(platform.taken()).toEqual([
    [
      "/vendors/500/assign",
      {
        device_ids: [{ id: 9, serial_no: "KQ9" }],
        customer_id: 5,
        application_id: 20,
        convert_device_to_things: false,
      },
    ],
    [
      "/clients/5/applications/20/things/add",
      {
        things: [
          {
            address: "",
            offline_timeout: "",
            parameter_details: {},
            thing_details: {},
            thing_templates: { machine_info_template: null },
            name: "Truck 7",
            category: 67,
            latitude: "12.97",
            longitude: "77.59",
            configurations: [{ source_id: 9, source_type: "device", parameters: [] }],
          },
        ],
      },
    ],
  ]);
});

test("a customer's new generator is what the partner's template says, and is called after its engine", async () => {
  // Of this partner alone, devices become things by themselves when they are handed over.
  const partner = CustomerSpecificIds.plainDevicesClient;
  const system = "clients/5/applications/20/thing-categories/18/system-templates/101/details";
  const answers: Record<string, object> = {
    "thing-categories/list": {
      things_categories: [
        { id: 18, name: "DG Set", parameter_details: [{ key: "fuel" }, { key: "rpm" }, { key: "lat" }] },
      ],
      applications: [{ id: 20, name: "Machines", categories: [18] }],
    },
    [`customers/${partner}/thing-categories/18/templates/list`]: {
      template_list: [
        {
          id: 3,
          name: "Standby",
          data: {
            system_details: [{ template_id: 101 }],
            machine_info_template: 8,
          },
        },
      ],
    },
    [system]: { status: "failure", message: "Not now" },
    [`customers/${partner}/thing-categories/18/machine-info-templates/list`]: {
      template_list: [{ id: 8, name: "N125", data: '{"kva":"125"}' }],
    },
  };
  const platform = await open(answers, partner);
  await choose(/^Thing Type/, "DG Set");
  await waitFor(() => screen.getByLabelText(/^Thing template/));
  await choose(/^Thing template/, "Standby");
  await choose(/^Add devices/, "KQ9");
  type("Engine serial No.", "E1");
  // Without what its system reads it would show nothing.
  await press("Save");
  await screen.findByText("Not now");
  expect([platform.taken(), onClose.mock.calls]).toEqual([[], []]);
  answers[system] = { template_details: { param_values: { general: { fuel: { address: 7 } } } } };
  await save();
  const [assigned, added] = platform.taken();
  expect(assigned).toEqual([
    `/vendors/${partner}/assign`,
    {
      device_ids: [{ id: 9, serial_no: "KQ9" }],
      customer_id: 5,
      application_id: 20,
      convert_device_to_things: true,
    },
  ]);
  expect(added).toEqual([
    "/clients/5/applications/20/things/add",
    {
      things: [
        {
          name: "ESN-E1",
          category: 18,
          latitude: "",
          longitude: "",
          address: "",
          offline_timeout: "",
          parameter_details: {},
          thing_templates: { thing_template: 3, machine_info_template: null },
          thing_details: { kva: "125", engine_sl_no: "E1", genset_sl_no: "" },
          configurations: [
            {
              source_id: 9,
              source_type: "device",
              system_details: { template_id: "101", sampling_interval: 60, priority: 0 },
              parameters: [
                { key: "fuel", destination_key: "fuel", address: 7, is_active: 1 },
                { key: "lat", destination_key: "lat", is_active: 0 },
              ],
            },
          ],
        },
      ],
    },
  ]);
});

test("a refusal leaves what was entered of a customer's thing, and a reset leaves none of it", async () => {
  const truck = { id: 67, name: "Truck" };
  const answers: Record<string, object> = {
    "thing-categories/list": {
      things_categories: [truck, { id: 18, name: "DG Set" }],
      applications: [{ id: 20, name: "Machines", categories: [67, 18] }],
    },
    "thing-categories/18/templates/list": { template_list: [{ id: 3, name: "Standby" }] },
    "things/add": { status: "failure", message: "That name is taken" },
  };
  const platform = await open(answers);
  const form = () => [
    ...textsOf(".ant-select-content"),
    ...[...document.querySelectorAll<HTMLInputElement>("input.ant-input")].map(({ value }) => value),
  ];
  const isEnabled = (button: string) => !screen.getByText(button).closest("button")!.disabled;
  const first = form();
  expect(first).toEqual(["Select Thing Type", "Select Device", "", "", ""]);
  expect([isEnabled("Reset changes"), isEnabled("Save")]).toEqual([false, false]);

  type("Thing Name", "Roof");
  await press("Save");
  await screen.findAllByText("Please Select Thing Type");
  const complaints = () => textsOf(".ant-form-item-explain-error");
  expect(complaints()).toEqual(["Please Select Thing Type"]);
  await choose(/^Thing Type/, "DG Set");
  await press("Save");
  await screen.findAllByText("Please Select Thing Template");
  expect(platform.taken()).toEqual([]);
  await waitFor(() => screen.getByLabelText(/^Thing template/));
  await choose(/^Thing template/, "Standby");
  await choose(/^Add devices/, "KQ9");
  type("Thing Name", "Roof");
  type("Latitude", "12.97");
  type("Longitude", "77.59");
  type("Engine serial No.", "E1");
  type("Genset Serial No.", "G1");
  const entered = ["DG Set", "Standby", "KQ9", "Roof", "12.97", "77.59", "E1", "G1"];
  expect(form()).toEqual(entered);
  answers["vendors/500/assign"] = { status: "failure", message: "It is reserved" };
  await press("Save");
  await screen.findByText("It is reserved");
  // Without its device the thing isn't sent.
  expect(platform.taken().map(([path]) => path)).toEqual(["/vendors/500/assign"]);
  delete answers["vendors/500/assign"];
  await press("Save");
  await screen.findByText("That name is taken The device KQ9 belongs to Dairy now.");
  expect([onAdded.mock.calls, onClose.mock.calls]).toEqual([[], []]);
  expect(form()).toEqual(entered);
  await press("Save");
  // The device is handed over once.
  await waitFor(() =>
    expect(platform.taken().map(([path]) => path)).toEqual([
      "/vendors/500/assign",
      ...Array(2).fill("/clients/5/applications/20/things/add"),
    ]),
  );

  await waitFor(() => expect(isEnabled("Reset changes")).toBe(true));
  await press("Reset changes");
  await press("Close");
  expect(form()).toEqual(entered);
  await press("Reset changes");
  await press("Reset To Default");
  await waitFor(() => expect(form()).toEqual(first));
  await waitFor(() => expect(complaints()).toEqual([]));
  expect([isEnabled("Reset changes"), isEnabled("Save")]).toEqual([false, false]);
});

test("who adds a customer's thing reads which choices didn't come, and has them with the next attempt", async () => {
  const failure = { status: "failure", message: "Not now" };
  const [templates, devices]: [object, object] = [{ ...failure }, { ...failure }];
  await open({
    "thing-categories/list": {
      things_categories: [{ id: 18, name: "DG Set" }],
      applications: [{ id: 20, name: "Machines", categories: [18] }],
    },
    "thing-categories/18/templates/list": templates,
    "vendors/500/list?assignment=unassigned": devices,
  });
  await choose(/^Thing Type/, "DG Set");
  await screen.findByText(/^The templates/);
  const failures = () => textsOf(".form-drawer-fields [role=alert] p");
  expect(failures()).toEqual([
    "The templates could not be loaded. Not now",
    "The devices could not be loaded. Not now",
  ]);
  Object.assign(templates, { status: "success", template_list: [{ id: 3, name: "Standby" }] });
  Object.assign(devices, { status: "success", devices: [{ id: 9, qr_code: "KQ9" }] });
  await press("Try again");
  await waitFor(() => expect(failures()).toHaveLength(1));
  await press("Try again");
  await waitFor(() => expect(failures()).toEqual([]));
  await choose(/^Thing template/, "Standby");
  await choose(/^Add devices/, "KQ9");
});
