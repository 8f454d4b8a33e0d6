import type { ComponentType } from "react";
import { render, screen, waitFor } from "@testing-library/react";
import { noop } from "es-toolkit";
import { MemoryRouter } from "react-router";
import { afterEach, expect, test, vi } from "vitest";
import { field, formOf } from "@demo/forms";
import { FakeSocket } from "@/data/socket/fake-socket";
import type { DevicePageProps } from "@/devices";
import { press } from "@/kit/fake-user";
import { AssetAdd } from "./assets/AssetAdd";
import { AssetConfiguration } from "./assets/AssetConfiguration";
import { CustomerThingAddForm } from "./customer-add/CustomerThingAddForm";
import { ThingDetails } from "./details/ThingDetails";
import { ThingAdd, ThingConfigure } from "./editor/thing-pages";
import { ThingList } from "./list/ThingList";
import { ThingQuickAdd } from "./quick-add/ThingQuickAdd";

vi.mock("@/data/socket/open", async (original) => ({
  ...(await original<object>()),
  openNamespaceSocket: () => new FakeSocket(),
}));
vi.mock("@/kit/maps/LocationMap", () => ({ LocationMap: () => null }));

afterEach(() => vi.unstubAllGlobals());

/** What a page asks for, in whose name, and what then stands there. It waits for all that is needed. */
interface Requests {
  needed: Record<string, [answer: object, shows: string]>;
  further: Record<string, [answer: object, shows?: string]>;
}

const generator = {
  id: 7,
  name: "Roof",
  category: 18,
  vendor_id: 500,
  customer_id: 5,
  application_id: 16,
  active_status: "active",
  is_iot_enabled: 1,
  latitude: 12.97,
  longitude: 77.59,
  address: "Gate 2",
  thing_templates: { thing_template: 201, machine_info_template: 301 },
  thing_details: { kva: "125", config_mode: "advanced" },
  configurations: [
    {
      source_id: 8,
      source_type: "device",
      system_details: { template_id: 101, system_id: 0 },
      parameters: [{ destination_key: "rpm", is_active: 1 }],
    },
  ],
};
const catalogue = {
  things_categories: [{ id: 18, name: "DG Set", parameter_details: [{ key: "rpm", name: "Speed" }] }],
  applications: [{ id: 16, name: "Machines", categories: [18] }],
};
const customers = { customers: [{ id: 5, name: "Dairy", vendor_id: 500, applications: [16] }] };
const listOf = (id: number, name: string) => ({ template_list: [{ id, name }] });
const form = formOf(field("kva", "Rating"));
const machine = { form_items: [{ type: "Input", name: "kva", form_item_properties: { label: "Rating" } }] };

const stored = { customer_id: "5", application_id: "16", thing_id: "7" };
const ofType = "thing-categories/18";
const pages: Record<string, [ComponentType<DevicePageProps>, params: object, Requests]> = {
  "the things": [
    ThingList as never,
    {},
    {
      needed: { "/vendors/500/applications/17/things/list": [{ things: [generator] }, "Roof"] },
      further: {
        "/clients/500/customers/list": [customers, "Dairy"],
        "/applications/17/thing-categories/list": [catalogue, "DG Set"],
      },
    },
  ],
  "a thing's details": [
    ThingDetails,
    stored,
    {
      needed: { "/clients/5/applications/16/things/7/details": [generator, "Roof"] },
      further: {
        [`/clients/5/applications/16/${ofType}/details`]: [{ thing_category_details: { v2: form } }],
        "/applications/12/thing-categories/list": [catalogue],
        "/clients/500/customers/list": [customers, "Dairy"],
        "/clients/5/applications/16/devices/list": [{ devices: [{ id: 8, qr_code: "KQ8" }] }, "KQ8"],
      },
    },
  ],
  "a thing's configuration": [
    ThingConfigure,
    stored,
    {
      needed: {
        "/clients/5/applications/16/things/7/details": [generator, "Gate 2"],
        "/clients/500/customers/list": [customers, "Dairy"],
        "/applications/12/thing-categories/list": [catalogue, "DG Set"],
      },
      further: {
        "/customers/500/details": [{}],
        [`/clients/5/applications/16/${ofType}/details`]: [
          { thing_category_details: { basic: form } },
          "Rating",
        ],
        "/clients/5/applications/16/devices/list": [{ devices: [{ id: 8, qr_code: "KQ8" }] }, "KQ8"],
        "/vendors/500/list": [{}],
        [`/customers/500/${ofType}/templates/list`]: [listOf(201, "Standby"), "Standby"],
        [`/customers/500/${ofType}/machine-info-templates/list`]: [listOf(301, "N125"), "N125"],
        [`/clients/500/applications/16/${ofType}/system-templates/list`]: [
          listOf(101, "Controller"),
          "Controller",
        ],
        "/clients/500/applications/16/protocols/list": [{}],
      },
    },
  ],
  "the form for a thing": [
    ThingAdd,
    {},
    {
      needed: {
        "/clients/500/customers/list": [customers, "Dairy"],
        "/applications/12/thing-categories/list": [catalogue, "DG Set"],
      },
      further: {
        "/customers/500/details": [{}],
        [`/clients/5/applications/16/${ofType}/details`]: [
          { thing_category_details: { mandatory: form } },
          "Rating",
        ],
        "/clients/5/applications/16/devices/list": [{}],
        "/vendors/500/list": [{}],
        [`/customers/500/${ofType}/templates/list`]: [listOf(201, "Standby")],
        [`/customers/500/${ofType}/machine-info-templates/list`]: [listOf(301, "N125")],
        [`/clients/500/applications/16/${ofType}/system-templates/list`]: [listOf(101, "Controller")],
        "/clients/500/applications/16/protocols/list": [{}],
      },
    },
  ],
  "the form for a customer's thing": [
    (page) => (
      <CustomerThingAddForm
        {...page}
        customer_id={5}
        customer_name="Dairy"
        selected_application_id={16}
        onClose={noop}
      />
    ),
    {},
    {
      needed: { "/applications/12/thing-categories/list": [catalogue, "Select Thing Type"] },
      further: { "/vendors/500/list": [{}, "Select Device"] },
    },
  ],
  "the form for several things": [
    ThingQuickAdd,
    {},
    {
      needed: {
        "/clients/500/customers/list": [customers, "Select Customer"],
        "/applications/12/thing-categories/list": [catalogue, "Select Customer"],
      },
      further: {},
    },
  ],
  "the form for an asset": [
    AssetAdd,
    {},
    {
      needed: {
        "/clients/500/customers/list": [customers, "Select Application Name"],
        "/applications/12/thing-categories/list": [catalogue, "Select Application Name"],
      },
      further: {},
    },
  ],
  "an asset's configuration": [
    AssetConfiguration,
    stored,
    {
      needed: {
        "/clients/5/applications/16/things/7/details": [generator, "Roof"],
        "/applications/12/thing-categories/list": [catalogue, "DG Set"],
      },
      further: { "/vendors/5/list": [{ devices: [] }] },
    },
  ],
  "an asset's machine information": [
    AssetConfiguration,
    { ...stored, section: "machine-info" },
    {
      needed: {
        "/clients/5/applications/16/things/7/details": [generator, "125"],
        "/applications/12/thing-categories/list": [catalogue, "125"],
        [`/clients/5/applications/16/${ofType}/details`]: [
          { thing_category_details: { sections: [machine] } },
          "Rating",
        ],
      },
      further: {},
    },
  ],
};

const isShown = (text: string) => document.body.innerHTML.includes(text);

test.each(
  Object.entries(pages).flatMap(([name, [, , { needed, further }]]) =>
    [...Object.keys(needed), ...Object.keys(further)].map((path) => [name, path] as const),
  ),
)(
  "whoever opens %s without an answer from %s reads so, and has it with the next attempt",
  async (name, missing) => {
    const [Page, params, { needed, further }] = pages[name]!;
    const all = { ...needed, ...further };
    let isRefused = true;
    vi.stubGlobal("fetch", async (address: string) => {
      const [path = ""] = address.split("?");
      const known = Object.entries(all).find(([end]) => path.endsWith(end));
      if (!known) return Response.json({ status: "failure", message: `Nobody is asked for ${address}` });
      const [end, [answer]] = known;
      return Response.json(
        isRefused && end === missing
          ? { status: "failure", message: "Not now" }
          : { status: "success", ...answer },
      );
    });
    const page = {
      client_id: 500,
      client_name: "Norval",
      application_id: 17,
      customer_type: [2],
      enabled_features: ["ThingManagement:ThingList"],
      getViewAccess: () => true,
      user_preferences: {},
      location: { pathname: "/things", search: "" },
      history: { location: { search: "" } },
      match: { params },
    } as unknown as DevicePageProps;
    render(<Page {...page} />, { wrapper: MemoryRouter });
    await screen.findByText(/Not now/);
    const texts = Object.entries(all).flatMap(([path, [, shows]]) => (shows ? [[path, shows] as const] : []));
    const others = missing in needed ? [] : texts.filter(([path]) => path !== missing);
    await waitFor(() => expect(texts.filter(([, text]) => isShown(text))).toEqual(others));
    isRefused = false;
    await press("Try again");
    await waitFor(() => expect(texts.filter(([, text]) => !isShown(text))).toEqual([]));
    expect(screen.queryByText(/Not now|Nobody is asked/)).toBeNull();
  },
);
