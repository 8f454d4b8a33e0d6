import { fireEvent, render, screen, waitFor } from "@testing-library/react";
import { noop } from "es-toolkit";
import { MemoryRouter } from "react-router";
import { afterEach, expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { fakeAnswers } from "@/data/requests/fake-answers";
import { showToastsWith } from "@/data/toast";
import { choose, offered, press, textsOf, type } from "@/kit/fake-user";
import type { SpreadsheetRecord } from "@/kit/files/read-spreadsheet";
import { ThingQuickAdd } from "./ThingQuickAdd";

interface Sample {
  load(): Promise<Blob>;
}

/** Stands in for somebody's file. */
let sheet: SpreadsheetRecord[];
vi.mock("@/kit/files/SpreadsheetPicker", () => ({
  SpreadsheetPicker: ({ sample, onPick }: { sample: Sample; onPick(picked: object): void }) => (
    <>
      <button type="button" onClick={() => void sample.load().catch(noop)}>
        Sample file
      </button>
      <button type="button" onClick={() => onPick({ name: "Things.xlsx", records: sheet })}>
        Pick a file
      </button>
    </>
  ),
}));

afterEach(() => vi.unstubAllGlobals());

const template = (id: number, name: string) => ({ template_list: [{ id, name }] });

const returnTo = vi.fn();
const pageOf = (customer_type: number[]) =>
  ({
    client_id: 500,
    application_id: 17,
    customer_type,
    enabled_features: ["ThingManagement:ThingList"],
    getViewAccess: () => true,
    location: { pathname: "/things/quick-add", search: "" },
    history: { returnTo },
  }) as unknown as PageProps;

/** It is set up later. */
const unknown = {
  latitude: 0,
  longitude: 0,
  address: "",
  offline_timeout: "",
  parameter_details: {},
  configurations: [],
};

/** The typed names, then what is chosen. */
const form = () => [
  ...[...document.querySelectorAll<HTMLInputElement>(".quick-add-row input.ant-input")].map(
    ({ value }) => value,
  ),
  ...textsOf(".quick-add .ant-select-content"),
];
const none = ["Select thing template", "Select machine info template"];

test("typed things go to the chosen customer, with the templates of its partner", async () => {
  const platform = fakeAnswers({
    "applications/12/thing-categories/list": {
      things_categories: [
        { id: 1, name: "Tank Truck" },
        { id: 2, name: "Tank" },
      ],
      applications: [{ id: 16, name: "Fuel", categories: [1, 2] }],
    },
    "clients/500/customers/list": {
      customers: [
        { id: 5, name: "Dairy", vendor_id: 500, applications: [16], status: "active" },
        { id: 6, name: "Mill", vendor_id: 500, applications: [16], status: "active" },
        { id: 7, name: "Closed", vendor_id: 500, applications: [16], status: "inactive" },
        { id: 8, name: "Dealer", vendor_id: 500, applications: [16], status: "active", is_vendor: 1 },
      ],
    },
    "customers/500/thing-categories/2/templates/list": template(20, "Small"),
    "customers/500/thing-categories/2/machine-info-templates/list": template(200, "500 litres"),
  });
  vi.stubGlobal("fetch", platform.fetch);
  // It is also a customer itself, and rents things out.
  render(<ThingQuickAdd {...pageOf([4, 5])} />, { wrapper: MemoryRouter });
  await screen.findByLabelText(/^Customer Name/);
  await choose(/^Customer Name/, "Dairy");
  expect(offered()).toEqual(["Dairy", "Mill"]);
  await choose(/^Thing Type/, "Tank");
  type(/^Thing Name/, "Tank 7");
  await choose(/^Thing Template/, "Small");
  // That template is the type's.
  await choose(/^Thing Type/, "Tank Truck");
  expect(form()).toEqual(["Tank 7", "Dairy", "Tank Truck", ...none]);
  await choose(/^Thing Type/, "Tank");
  await choose(/^Thing Template/, "Small");
  await choose(/^Machine info/, "500 litres");
  await press("Add Things");
  expect(platform.taken()).toEqual([
    [
      "/clients/5/applications/16/things/add",
      {
        things: [
          {
            ...unknown,
            name: "Tank 7",
            category: 2,
            vendor_id: 500,
            is_rental: false,
            is_iot_enabled: 0,
            thing_templates: { thing_template: 20, machine_info_template: 200 },
            thing_details: {},
          },
        ],
      },
    ],
  ]);
  await waitFor(() => expect(returnTo).toHaveBeenCalledWith("/iot-platform/things"));
});

test("a rental partner's things are its own, of the makes that their type has", async () => {
  const make = {
    compo: "Form.Item",
    props: { name: "make", label: "Make" },
    child: {
      select: {
        compo: "Select",
        child: { norval: { compo: "Option", props: { value: "norval" }, child: "Norval" } },
      },
    },
  };
  const makes = "clients/500/applications/30/thing-categories/2/details";
  const known: Record<string, object> = {
    "applications/12/thing-categories/list": {
      things_categories: [
        { id: 1, name: "Truck" },
        { id: 2, name: "Lift", is_available_for_rent: 1 },
      ],
      // Of several with a type, the first one gets a thing for rent.
      applications: [
        { id: 30, name: "Lifts", categories: [1, 2] },
        { id: 31, name: "Stores", categories: [2] },
      ],
    },
    [makes]: { status: "failure", message: "Not now" },
  };
  const platform = fakeAnswers(known);
  const fetch = vi.fn(platform.fetch);
  vi.stubGlobal("fetch", fetch);
  render(<ThingQuickAdd {...pageOf([4])} />, { wrapper: MemoryRouter });
  await screen.findByLabelText(/^Thing Type/);
  await choose(/^Thing Type/, "Lift");
  expect(screen.queryByTitle("Truck")).toBeNull();
  type(/^Thing Name/, "Lift 7");
  await screen.findByText("The makes could not be loaded. Not now");
  known[makes] = { thing_category_details: { v2: { Form: { compo: "Form", child: { make } } } } };
  await press("Try again");
  await choose(/^Make/, "Norval");
  type(/^Model/, "N12");
  expect(screen.queryByText(/could not be loaded/)).toBeNull();
  expect(screen.getByLabelText("Close").getAttribute("href")).toBe("/iot-platform/things");
  await press("Add Things");
  expect(platform.taken()).toEqual([
    [
      "/clients/500/applications/30/things/add",
      {
        things: [
          {
            ...unknown,
            name: "Lift 7",
            category: 2,
            vendor_id: 0,
            is_rental: true,
            is_iot_enabled: 0,
            thing_details: { make: "norval", model: "N12" },
          },
        ],
      },
    ],
  ]);
  // The sample sheet has their columns.
  await press("Excel");
  await press("Sample file");
  expect(fetch.mock.lastCall![0]).toMatch(/\/Rental1\.xlsx$/);
  const cells = { "Thing type": "Lift", "Thing name": "Lift 8", Make: "Norval", Model: "N5" };
  sheet = [{ row: 2, cells }];
  await press("Pick a file");
  await press("Upload");
  await waitFor(() => expect(form()).toEqual(["Lift 8", "N5", "Lift", "Norval"]));
});

const told = vi.fn<(type: string, text: unknown) => void>();
showToastsWith(told);

async function openAsStaff() {
  const answers: Record<string, object> = {
    "applications/12/thing-categories/list": {
      things_categories: [
        { id: 1, name: "Tank Truck" },
        { id: 2, name: "Tank" },
        { id: 3, name: "Lift" },
      ],
      // Of several with a type, a customer's last one gets the thing.
      applications: [
        { id: 4, name: "Stores", categories: [2] },
        { id: 16, name: "Fuel", categories: [1, 2] },
        { id: 30, name: "Lifts", categories: [3] },
      ],
    },
    "clients/1/customers/list": {
      customers: [
        { id: 5, name: "Dairy", vendor_id: 500, applications: [16, 30], status: "active" },
        { id: 6, name: "Mill", vendor_id: 600, applications: [4, "16"], status: "active" },
      ],
    },
    "customers/500/thing-categories/2/templates/list": template(20, "Small"),
    "customers/600/thing-categories/2/templates/list": { status: "failure", message: "Not now" },
    "things/add": { status: "failure", message: "That name is taken" },
  };
  const platform = fakeAnswers(answers);
  vi.stubGlobal("fetch", platform.fetch);
  returnTo.mockClear();
  render(<ThingQuickAdd {...pageOf([2])} client_id={1} application_id={12} />, { wrapper: MemoryRouter });
  await screen.findByLabelText(/^Customer Name/);
  return { platform, answers };
}

test("who chooses another partner's customer keeps the typed things, but for their templates, until they are added", async () => {
  const { platform, answers } = await openAsStaff();
  told.mockClear();
  fireEvent.mouseDown(screen.getByLabelText(/^Thing Type/));
  screen.getByText("Select a customer first");
  await choose(/^Customer Name/, "Dairy");
  await choose(/^Thing Type/, "Lift");
  type(/^Thing Name/, "Lift 7");
  await press(/^Add more things/);
  expect(form()).toEqual(["Lift 7", "", "Dairy", "Lift", ...none, "Select thing type", ...none]);
  await choose(/^Thing Type/, "Tank");
  type(/^Thing Name/, "Tank 7");
  await choose(/^Thing Template/, "Small");
  await choose(/^Customer Name/, "Mill");
  // That customer has no lifts.
  expect(form()).toEqual(["Lift 7", "Tank 7", "Mill", "Select thing type", ...none, "Tank", ...none]);
  await screen.findByText(/^The templates could not be loaded/);
  answers["customers/600/thing-categories/2/templates/list"] = template(30, "Large");
  await press("Try again");
  await choose(/^Thing Template/, "Large");

  Element.prototype.scrollIntoView = () => {};
  await press("Add Things");
  expect(told).toHaveBeenLastCalledWith("error", "Please fill all mandatory fields");
  const framed = () =>
    [...document.querySelectorAll(".quick-add-row")].map((row) =>
      textsOf(".ant-form-item:has([class*=status-error]) label", row),
    );
  expect(framed()).toEqual([["Thing Type*"], []]);
  expect(platform.taken()).toEqual([]);
  await press("Remove thing 1");
  await press(/^Add more things/);
  await choose(/^Thing Type/, "Tank Truck");
  // Now the second one has no name.
  await press("Add Things");
  expect(told).toHaveBeenCalledTimes(2);
  expect(framed()).toEqual([[], ["Thing Name*"]]);
  expect(platform.taken()).toEqual([]);
  type(/^Thing Name/, "Truck 8");
  fireEvent.change(screen.getAllByLabelText(/^Thing Name/)[0]!, { target: { value: "Tank 9" } });
  await press("Add Things");
  await screen.findByText("That name is taken");
  expect(returnTo).not.toHaveBeenCalled();
  expect(form()).toEqual(["Tank 9", "Truck 8", "Mill", "Tank", "Large", none[1], "Tank Truck", ...none]);
  answers["things/add"] = {};
  await press("Add Things");
  await waitFor(() => expect(returnTo).toHaveBeenCalledWith("/kelvra-x/things"));
  expect(told).toHaveBeenLastCalledWith("success", "Thing added successfully");
  const added = [
    "/clients/6/applications/16/things/add",
    {
      things: [
        {
          // The customer's partner has them, whoever adds them.
          name: "Tank 9",
          category: 2,
          vendor_id: 600,
          is_iot_enabled: 1,
          thing_templates: { thing_template: 30, machine_info_template: "" },
        },
        {
          name: "Truck 8",
          category: 1,
          vendor_id: 600,
          is_iot_enabled: 1,
          thing_templates: { thing_template: "", machine_info_template: "" },
        },
      ],
    },
  ];
  expect(platform.taken()).toMatchObject([added, added]);
});

test("things whose answer is lost stay in the form, and the list tells whether they were added", async () => {
  await openAsStaff();
  await choose(/^Customer Name/, "Dairy");
  await choose(/^Thing Type/, "Lift");
  type(/^Thing Name/, "Lift 7");
  const { fetch } = globalThis;
  vi.stubGlobal("fetch", (address: string, request: RequestInit) =>
    address.includes("things/add") ? Promise.reject(new TypeError("Lost")) : fetch(address, request),
  );
  Element.prototype.scrollIntoView = () => {};
  await press("Add Things");
  const list = await screen.findByText("See the list");
  expect(list.closest("a")!.getAttribute("href")).toBe("/kelvra-x/things");
  expect(form()).toEqual(["Lift 7", "Dairy", "Lift", ...none]);
  expect(returnTo).not.toHaveBeenCalled();
});

test("a spreadsheet fills the form for its customer, but a faulty one leaves what was typed", async () => {
  const { platform, answers } = await openAsStaff();
  await choose(/^Customer Name/, "Mill");
  type(/^Thing Name/, "Pump 7");
  const upload = async (...rows: [type: string, name: string, template?: string][]) => {
    sheet = rows.map(([thingType, name, template], place) => ({
      row: place + 2,
      cells: {
        "Customer Name": "Dairy",
        "Thing type": thingType,
        "Thing name": name,
        ...(template && { "Thing template": template }),
      },
    }));
    await press("Excel");
    await press("Pick a file");
    await press("Upload");
  };
  await upload(["Tank", "Tank 7"], ["Crane", "Crane 7"]);
  const problem = "Invalid Thing Category at row 2";
  await waitFor(() => expect(told).toHaveBeenLastCalledWith("error", problem));
  expect(form()).toEqual(["Pump 7", "Dairy", "Select thing type", ...none]);
  const templates = "customers/500/thing-categories/2/templates/list";
  const offered = answers[templates]!;
  answers[templates] = { status: "failure", message: "Its templates didn't come" };
  const things: Parameters<typeof upload> = [
    ["Tank", "Tank 7", "Small"],
    ["Tank Truck", "Truck 8"],
  ];
  await upload(...things);
  await waitFor(() => expect(told).toHaveBeenLastCalledWith("error", "Its templates didn't come"));
  expect(form()).toEqual(["Pump 7", "Dairy", "Select thing type", ...none]);
  answers[templates] = offered;
  await upload(...things);
  const filled = ["Tank 7", "Truck 8", "Dairy", "Tank", "Small", none[1], "Tank Truck", ...none];
  await waitFor(() => expect(form()).toEqual(filled));
  expect(platform.taken()).toEqual([]);
});
