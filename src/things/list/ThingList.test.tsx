import { act, cleanup, fireEvent, render, screen, waitFor } from "@testing-library/react";
import { MemoryRouter } from "react-router";
import { afterEach, expect, test, vi } from "vitest";
import type { Thing } from "@/data/records";
import { fakeAnswers } from "@/data/requests/fake-answers";
import { FakeSocket } from "@/data/socket/fake-socket";
import { press, textsOf } from "@/kit/fake-user";
import { askFirst } from "@/kit/feedback/ask-first";
import { ThingDetails } from "../details/ThingDetails";
import { ThingList } from "./ThingList";
import type { ThingPageProps } from "./list-view";

vi.mock("@/data/socket", async (original) => ({
  ...(await original<object>()),
  openNamespaceSocket: () => new FakeSocket(),
}));
vi.mock("@/kit/feedback/ask-first", async (original) => ({
  ...(await original<object>()),
  askFirst: vi.fn(),
}));

afterEach(() => vi.unstubAllGlobals());

const at = (time: string) => Date.parse(time) / 1000;

const generator: Thing = {
  id: 1,
  name: "DG 2",
  category: 18,
  customer_id: 20,
  vendor_id: 7,
  vendor_name: "Norval Rentals",
  application_id: 16,
  active_status: "active",
  status_code: 2,
  is_iot_enabled: 1,
  thing_details: { kva: "125" },
  devices: ["KQ5", "KQ6", "KQ8"].map((qr_code, id) => ({ id: 5 + id, qr_code })),
  curr_month_data_availability: 89.6,
  added_at: at("2026-01-02T10:00:00Z"),
  last_data_received_time: at("2026-02-03T10:00:00Z"),
  // By now the next day at its customer.
  subscription_start_time: at("2026-03-04T20:00:00Z"),
};
const rented: Thing = {
  id: 2,
  name: "Lift",
  category: 30,
  customer_id: 7,
  current_assigned_customer: 20,
  application_id: 16,
  active_status: "inactive",
  is_iot_enabled: 0,
  is_rental: 1,
  functional_status: "breakdown",
  rental_status: "on_rent",
};

const answers = {
  "things/1/details": {
    ...generator,
    is_rental: 1,
    functional_status: "functional",
    rental_status: "available",
    thing_details: { kva: "125", make: "halden" },
    configurations: [
      {
        source_id: 5,
        parameters: [{ destination_key: "rpm" }, { destination_key: "trip" }, { destination_key: "hours" }],
      },
    ],
  },
  "thing-categories/18/details": {
    thing_category_details: {
      v2: {
        Form: {
          compo: "Form",
          child: {
            kva: { compo: "Form.Item", props: { name: "kva", label: "KVA *" } },
            make: {
              compo: "Form.Item",
              props: { name: "make", label: "Make" },
              child: {
                select: {
                  compo: "Select",
                  child: {
                    one: { compo: "Select.Option", props: { value: "halden" }, child: "Halden Power" },
                  },
                },
              },
            },
          },
        },
      },
    },
  },
  "devices/list": { devices: [{ id: 5, qr_code: "KQ5" }] },
  "thing-categories/list": {
    things_categories: [
      {
        id: 18,
        name: "DG Set",
        parameter_details: [
          { key: "rpm", name: "Speed" },
          { key: "trip", name: "Trip", type: "fault" },
          { key: "hours", name: "Run Hours", source: "derived_optional" },
        ],
      },
      { id: 30, name: "Scissor Lift" },
    ],
    applications: [{ id: 16, name: "Machines", categories: [18, 30] }],
  },
  "customers/list": {
    customers: [
      { id: 20, name: "Mill", client_time_zone: "Asia/Kolkata" },
      { id: 7, name: "Norval Rentals", is_vendor: 1 },
    ],
  },
};

const pageIn = (application_id: number, more: Partial<ThingPageProps> = {}) =>
  ({
    client_id: 7,
    application_id,
    logged_in_user_client_id: 7,
    customer_type: [4],
    enabled_features: ["ThingManagement:ThingList", "ThingsRental:ThingsRental"],
    user_preferences: {},
    getViewAccess: () => true,
    location: { pathname: "/things", search: "" },
    history: { location: { search: "" } },
    match: { params: {} },
    ...more,
  }) as unknown as ThingPageProps;

const partners = "/vendors/7/applications/17/things/list";

/** `list` is all that the things are asked for by. */
async function open(
  application_id: number,
  more?: Partial<ThingPageProps>,
  list = partners,
  things = [generator, rented],
) {
  const platform = fakeAnswers({ ...answers, [list]: { things } });
  vi.stubGlobal("fetch", platform.fetch);
  render(<ThingList {...pageIn(application_id, more)} />, { wrapper: MemoryRouter });
  await waitFor(() => expect(document.querySelector(".ant-table-row, .row-card")).toBeTruthy());
  return platform;
}

/** What stands below each title, and where the first thing's links lead. */
function shown() {
  const [first, second] = document.querySelectorAll(".ant-table-row");
  const cells = [first!, second!].map((row) => textsOf("td", row));
  const links = [...first!.querySelectorAll("a")].map((link) => link.getAttribute("href"));
  return {
    rows: textsOf(".ant-table-thead th").map((title, column) => [title, ...cells.map((row) => row[column])]),
    links,
  };
}

const inBoth = {
  devices: ["Devices", "KQ5KQ6+ 1 more", "-"],
  availability: ["Data Availability (%) (This Month)", "90", "-"],
  pictures: ["Debug", "Configure", "Dashboard"].map((title) => [title, "", ""]),
  status: ["Status", "ActiveInactive", "ActiveInactive"],
  delete: ["Delete", "", ""],
};

test.each([
  [
    "the platform's staff",
    12,
    "/vendors/7/applications/12/things/list?account_type=production",
    [
      ["Asset Name", "DG 2 Added on: 10:00, 02 Jan 2026", "Lift RentNon-IoTAdded on: -"],
      inBoth.devices,
      ["Customer Name", "MillNorval Rentals", "Mill"],
      inBoth.availability,
      ...inBoth.pictures,
      ["Subscribed On", "05 Mar 2026", "NA"],
      inBoth.status,
      inBoth.delete,
    ],
    [
      "/kelvra-x/customers/20/applications/16/things/1/thing-details",
      "/kelvra-x/things/1/devices/5/debug",
      "/kelvra-x/things/1/devices/5/debug?tab=raw_log",
      "/kelvra-x/customers/20/applications/16/things/1/configuration/general",
      "/kelvra-x/dg-monitoring/detailed-view?thing_type=18&is_rental=false&client_id=20&end_iot_views=1&thing_id=1",
    ],
  ],
  [
    "a partner who rents things out",
    17,
    partners,
    [
      ["Asset Name", "DG 2 Added on: 10:00, 02 Jan 2026", "Lift RentNon-IoTAdded on: -"],
      inBoth.devices,
      ["Customer Name", "Mill", "Mill"],
      inBoth.availability,
      ...inBoth.pictures,
      ["Functional Status", "-", "Breakdown"],
      ["Rental Status", "-", "On rent"],
      inBoth.status,
      inBoth.delete,
    ],
    [
      "/iot-platform/customers/20/applications/16/things/1/thing-details",
      "/iot-platform/things/1/devices/5/debug",
      "/iot-platform/customers/20/applications/16/things/1/configuration/general",
    ],
  ],
  [
    "a customer",
    16,
    "/clients/7/applications/16/things/list?status=all&without_device=true",
    [
      ["Asset Name", "DG 2 DG SetAdded on: 10:00, 02 Jan 2026", "Lift RentNon-IoTScissor LiftAdded on: -"],
      inBoth.devices,
      ["Partner Name", "Norval Rentals", "-"],
      ["Configure", "", ""],
      inBoth.delete,
    ],
    [
      "/customers/20/applications/16/things/1/thing-details",
      "/customers/20/applications/16/things/1/configuration/general",
    ],
  ],
])("%s sees of each thing", async (_, application, list, rows, links) => {
  await open(application, {}, list);
  expect(shown()).toEqual({ rows, links });
});

test("on a phone each thing has a card", async () => {
  vi.stubGlobal("innerWidth", 390);
  await open(17);
  expect(textsOf(".row-card")).toEqual(["DG 2 Last data received: 03 Feb 2026, 10:00", "Lift RentNon-IoT"]);
});

test("a thing is switched off, deleted and repaired under its owner's name", async () => {
  const platform = await open(17, {}, partners, [{ ...generator, devices: [] }, rented]);
  const agree = () => act(async () => vi.mocked(askFirst).mock.lastCall![0].onOk(() => {}));
  await press("DG 2 is active");
  await agree();
  expect(platform.taken()).toEqual([["/clients/20/applications/16/things/1/deactivate"]]);
  await press("Lift is active");
  await agree();
  expect(platform.taken()).toEqual([["/clients/7/applications/16/things/2/activate"]]);
  await press("Delete DG 2");
  await agree();
  expect(platform.taken()).toEqual([["/clients/20/applications/16/things/1/delete"]]);
  await press("Change the functional status of Lift");
  await press("Functional");
  await screen.findByText(
    "Do you want to change the functional status for Lift from Breakdown to Functional?",
  );
  await press("Yes");
  await waitFor(() =>
    expect(platform.taken()).toEqual([
      ["/clients/7/applications/16/things/2/functional-status/edit", { functional_status: "functional" }],
    ]),
  );
});

test("a thing's details stand over the list, and on a page of their own on phones, where its subscription can be moved", async () => {
  const match = { params: { thing_id: "1", customer_id: "20", application_id: "16" } } as never;
  const platform = await open(17, { match, location: { pathname: "/things/thing-details" } as never });
  await screen.findByText("Machine Info");
  expect(textsOf("#thing_details_desktop :is(.facts > *, [role=tab], .thing-details-parameters li)")).toEqual(
    [
      "Connectivity StatusOFFLINE",
      "Last Data Received at03 Feb 2026, 10:00",
      "Thing TypeDG Set",
      "IoT enabledYes",
      "DevicesKQ5KQ6KQ8",
      "CustomerMill",
      "Subscribed On05 Mar 2026",
      "Functional StatusFunctional",
      "Rental StatusAvailable",
      "Data Availability (This Month)90 %",
      "KVA125",
      "MakeHalden Power",
      "General",
      "Fault",
      "Calculated",
      "Speed",
    ],
  );
  cleanup();
  render(<ThingDetails {...pageIn(17, { match })} />, { wrapper: MemoryRouter });
  await screen.findByText("Machine Info Details");
  expect(textsOf(".facts > *")).toEqual([
    "DevicesKQ5",
    "CustomerMill",
    "IoT enabledYes",
    "Subscribed On05 Mar 2026 ",
    "StatusActiveInactive",
    "Functional StatusFunctional",
    "Rental StatusAvailable",
  ]);
  vi.mocked(askFirst).mockClear();
  fireEvent.click(screen.getByLabelText("Delete DG 2"));
  await screen.findByText("Please delink device to delete");
  expect(askFirst).not.toHaveBeenCalled();

  fireEvent.click(screen.getByLabelText("Change"));
  const date = await screen.findByLabelText("Subscribed on");
  fireEvent.mouseDown(date);
  fireEvent.click(date);
  fireEvent.click(await screen.findByTitle("2026-03-10"));
  fireEvent.click(screen.getByText("Save"));
  await screen.findByText(/Thing subscription date updated/);
  // Mill's day begins at its own midnight.
  expect(platform.taken()).toEqual([
    [
      "/clients/20/applications/16/things/1/subscription-date/edit",
      { subscription_start_time: at("2026-03-10T00:00+05:30") },
    ],
  ]);
});
