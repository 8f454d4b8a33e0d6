import { fireEvent, render, screen, waitFor } from "@testing-library/react";
import { MemoryRouter } from "react-router";
import { afterEach, expect, test, vi } from "vitest";
import { fakeAnswers } from "@/data/requests/fake-answers";
import { choose, chosenIn, isDialogOpen, press, textsOf, type } from "@/kit/fake-user";
import type { DevicePageProps } from "@/devices";
import { shownTicks } from "../shared/shown-fields";
import { AssetAdd } from "./AssetAdd";

Element.prototype.scrollIntoView = () => {};
afterEach(() => vi.unstubAllGlobals());

const categories = [
  {
    id: 18,
    name: "DG Set",
    parameter_details: [
      { key: "rpm", name: "Speed" },
      { key: "volt", name: "Voltage" },
      { key: "power", name: "Power", source: "derived_optional", derived_from: ["volt", "rpm"] },
      { key: "trip", name: "Trip", type: "fault" },
    ],
  },
  { id: 19, name: "Lift", parameter_details: [{ key: "trips", name: "Trips" }] },
  {
    id: 20,
    name: "Meter",
    parameter_details: [
      ...Array.from({ length: 10 }, (_, at) => ({ key: `p${at}`, name: `Phase ${at}` })),
      ...["Trip", "Stall"].map((name) => ({ key: name, name, type: "fault" })),
    ],
  },
];
const returnTo = vi.fn<(path: string) => void>();

async function open(right = "ThingManagement:Add") {
  const answers: Record<string, object> = {
    "clients/500/customers/list": { applications: [{ id: 16 }, { id: 17 }, { id: 18 }] },
    "thing-categories/list": {
      things_categories: categories,
      applications: [
        { id: 16, name: "Machines", categories: [18, 19, 20] },
        { id: 17, name: "Partners", categories: [] },
        { id: 18, name: "Energy", categories: [19] },
      ],
    },
    "vendors/500/list?assignment=unassigned": {
      devices: [
        { id: 9, qr_code: "KQ9" },
        { id: 10, qr_code: "KQ10" },
      ],
    },
    "things/add?rental=true": {},
  };
  const platform = fakeAnswers(answers);
  vi.stubGlobal("fetch", platform.fetch);
  returnTo.mockClear();
  const page = {
    client_id: 500,
    application_id: 17,
    enabled_features: ["ThingManagement:ThingList"],
    getViewAccess: (keys: string[]) => keys.includes(right),
    location: { pathname: "/rental-assets/add", search: "" },
    match: { params: {} },
    history: { returnTo },
  } as unknown as DevicePageProps;
  render(<AssetAdd {...page} />, { wrapper: MemoryRouter });
  await screen.findByText("Add Thing");
  return { platform, answers };
}

test("a new asset is added to the chosen application, with what was ticked of its device", async () => {
  const { platform } = await open();
  await screen.findByLabelText(/^Application Name/);
  await choose(/^Application Name/, "Machines");
  // Things of the partners' own application are added elsewhere.
  expect(screen.queryByTitle("Partners")).toBeNull();
  type(/^Thing Name/, "Pump 7");
  await choose(/^Thing Type/, "DG Set");
  await choose(/^Add Devices/, "KQ9");
  await press("Voltage");
  await choose(/^Add Devices/, "KQ10");
  fireEvent.click(screen.getByRole("tab", { name: "KQ10" }));
  // The first device provides that one.
  expect(screen.getByLabelText<HTMLInputElement>("Voltage").disabled).toBe(true);
  await press("Speed");
  await press("Trip");
  await press("Save & Add New");
  await waitFor(() => expect(screen.getByLabelText<HTMLInputElement>(/^Thing Name/).value).toBe(""));
  expect(fields()).toEqual(nothing);
  expect(returnTo).not.toHaveBeenCalled();
  expect(platform.taken()).toEqual([
    [
      "/clients/500/applications/16/things/add",
      {
        things: [
          {
            latitude: "",
            longitude: "",
            address: "",
            offline_timeout: "",
            parameter_details: {},
            thing_details: {},
            rental_enabled: true,
            name: "Pump 7",
            category: 18,
            configurations: [
              {
                source_id: 9,
                source_type: "device",
                parameters: [
                  { destination_key: "volt", name: "Voltage" },
                  // It follows from those of both devices.
                  { destination_key: "power", name: "Power" },
                ],
              },
              {
                source_id: 10,
                source_type: "device",
                parameters: [
                  { destination_key: "rpm", name: "Speed" },
                  { destination_key: "trip", name: "Trip", type: "fault" },
                ],
              },
            ],
          },
        ],
      },
    ],
  ]);

  await choose(/^Application Name/, "Energy");
  type(/^Thing Name/, "Lift 8");
  await choose(/^Thing Type/, "Lift");
  expect(screen.queryByTitle("DG Set")).toBeNull();
  await press("Save");
  await waitFor(() => expect(returnTo).toHaveBeenCalledWith("/iot-platform/rental-assets"));
  // Nothing is left of the first one.
  expect(platform.taken()).toEqual([
    [
      "/clients/500/applications/18/things/add",
      {
        things: [
          {
            latitude: "",
            longitude: "",
            address: "",
            offline_timeout: "",
            parameter_details: {},
            thing_details: {},
            rental_enabled: true,
            configurations: [],
            name: "Lift 8",
            category: 19,
          },
        ],
      },
    ],
  ]);
});

/** What can be ticked on the open device's tab, and what follows by itself. */
const ticks = () => [...shownTicks(), ...textsOf(".asset-derived .is-selected")];
const fields = () => [/^Application Name/, /^Thing Type/, /^Add Devices/].map(chosenIn);
const nothing = ["Select Application Name", "Select Thing Type", "Select Devices"];

test("what is chosen of a new asset follows each other choice, and outlasts a refusal", async () => {
  const { platform, answers } = await open();
  await screen.findByLabelText(/^Application Name/);
  await choose(/^Application Name/, "Machines");
  type(/^Thing Name/, "Pump 7");
  await choose(/^Thing Type/, "DG Set");
  await choose(/^Add Devices/, "KQ9");
  await press("Voltage");
  await choose(/^Add Devices/, "KQ10");
  fireEvent.click(screen.getByRole("tab", { name: "KQ10" }));
  await press("Speed");
  const both = ["Speed: ticked", "Voltage: another's", "Trip: free", "Power"];
  expect(ticks()).toEqual(both);

  await choose(/^Add Devices/, "KQ9");
  await press("Cancel");
  expect(ticks()).toEqual(both);
  await choose(/^Add Devices/, "KQ9");
  await press("Delete");
  expect(ticks()).toEqual(["Speed: ticked", "Voltage: free", "Trip: free"]);

  await choose(/^Thing Type/, "Lift");
  screen.getByText("Are you sure you want to change Thing Type to Lift ?");
  await press("Ok");
  expect(fields()).toEqual(["Machines", "Lift", "KQ10"]);
  expect(ticks()).toEqual(["Trips: free"]);
  await press("Trips");

  answers["things/add?rental=true"] = { status: "failure", message: "Its device is taken" };
  await press("Save");
  await screen.findByText("Its device is taken");
  expect(returnTo).not.toHaveBeenCalled();
  answers["things/add?rental=true"] = {};
  await waitFor(() => expect(screen.getByText("Save").closest("button")!.disabled).toBe(false));
  await press("Save");
  await waitFor(() => expect(returnTo).toHaveBeenCalled());
  const [refused, ...accepted] = platform.taken();
  expect(accepted).toEqual([refused]);
  expect(refused).toMatchObject([
    "/clients/500/applications/16/things/add",
    { things: [{ name: "Pump 7", category: 19, configurations: [{ source_id: 10 }] }] },
  ]);

  answers["vendors/500/list?assignment=unassigned"] = { status: "failure", message: "Not now" };
  await choose(/^Application Name/, "Energy");
  screen.getByText("Are you sure you want to change Application to Energy ?");
  await press("Ok");
  await screen.findByText(/The unassigned devices could not be loaded/);
  expect(fields()).toEqual(["Energy", "Select Thing Type", "Select Devices"]);
  expect(screen.getByLabelText<HTMLInputElement>(/^Thing Name/).value).toBe("Pump 7");
});

test("an asset whose answer is lost stays in the form, and the list tells whether it was added", async () => {
  await open();
  await screen.findByLabelText(/^Application Name/);
  await choose(/^Application Name/, "Machines");
  type(/^Thing Name/, "Pump 7");
  await choose(/^Thing Type/, "Lift");
  const { fetch } = globalThis;
  vi.stubGlobal("fetch", (address: string, request: RequestInit) =>
    address.includes("things/add") ? Promise.reject(new TypeError("Lost")) : fetch(address, request),
  );
  await press("Save");
  const list = await screen.findByText("See the list");
  expect(list.closest("a")!.getAttribute("href")).toBe("/iot-platform/rental-assets");
  expect(fields()).toEqual(["Machines", "Lift", "Select Devices"]);
  expect(returnTo).not.toHaveBeenCalled();
});

test("an asset that lacks something isn't added, and who discards it, and says so twice, begins with an empty form", async () => {
  const { platform } = await open();
  await screen.findByLabelText(/^Application Name/);
  await choose(/^Application Name/, "Machines");
  type(/^Thing Name/, "Pump 7");
  await press("Save");
  await screen.findAllByText("Thing Type is Required");
  expect(platform.taken()).toEqual([]);
  await choose(/^Thing Type/, "DG Set");
  await choose(/^Add Devices/, "KQ9");
  const form = () => [screen.getByLabelText<HTMLInputElement>(/^Thing Name/).value, ...fields()];
  const discard = async (answer: string) => {
    fireEvent.click(screen.getAllByText("Discard")[0]!);
    await waitFor(() => expect(isDialogOpen()).toBe(true));
    await press(answer);
  };
  await discard("Cancel");
  expect(form()).toEqual(["Pump 7", "Machines", "DG Set", "KQ9"]);
  await discard("Discard");
  expect(form()).toEqual(["", ...nothing]);
  expect(screen.queryByText("Voltage")).toBeNull();
});

test("who may only edit assets can't add one by its address", async () => {
  await open("ThingManagement:Edit");
  expect(screen.queryByText("Save")).toBeNull();
});

test("all that a new asset's device can read is ticked at once, also what the page doesn't list at first", async () => {
  await open();
  await screen.findByLabelText(/^Application Name/);
  await choose(/^Application Name/, "Machines");
  await choose(/^Thing Type/, "Meter");
  await choose(/^Add Devices/, "KQ9");
  const all = categories[2]!.parameter_details.slice(0, 10).map(({ name }) => name);
  const free = all.slice(0, 8).map((name) => `${name}: free`);
  expect(ticks()).toEqual([...free, "Trip: free", "Stall: free"]);
  const [general, faults] = screen.getAllByLabelText("Select All");
  fireEvent.click(faults!);
  const faulty = ["Trip: ticked", "Stall: ticked"];
  expect(ticks()).toEqual([...free, ...faulty]);
  fireEvent.click(general!);
  await press("View More");
  expect(ticks()).toEqual([...all.map((name) => `${name}: ticked`), ...faulty]);
  await press("View Less");
  expect(ticks()).toHaveLength(10);
});
