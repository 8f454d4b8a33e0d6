import { render, screen, waitFor } from "@testing-library/react";
import { MemoryRouter } from "react-router";
import { afterEach, expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { fakeAnswers } from "@/data/requests/fake-answers";
import { choose, press, type } from "@/kit/fake-user";
import { ThingQuickAdd } from "./ThingQuickAdd";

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

test("typed things go to the chosen customer, with the templates of its partner", async () => {
  const platform = fakeAnswers({
    "applications/12/thing-categories/list": {
      things_categories: [
        { id: 1, name: "Tank Truck" },
        { id: 2, name: "Tank" },
      ],
      applications: [{ id: 16, name: "Fuel", categories: [1, 2] }],
    },
    "customers/list": {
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
  render(<ThingQuickAdd {...pageOf([2])} />, { wrapper: MemoryRouter });
  await screen.findByLabelText(/^Customer Name/);
  await choose(/^Customer Name/, "Dairy");
  const customers = [...document.querySelectorAll(".ant-select-item-option")];
  expect(customers.map(({ textContent }) => textContent)).toEqual(["Dairy", "Mill"]);
  await choose(/^Thing Type/, "Tank");
  type(/^Thing Name/, "Tank 7");
  await choose(/^Thing Template/, "Small");
  await choose(/^Machine info/, "500 litres");
  await press("Add Things");
  expect(platform.taken()).toEqual([
    [
      "/clients/5/applications/16/things/add",
      {
        things: [
          expect.objectContaining({
            name: "Tank 7",
            category: 2,
            vendor_id: 500,
            thing_templates: { thing_template: 20, machine_info_template: 200 },
          }),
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
  const platform = fakeAnswers({
    "applications/12/thing-categories/list": {
      things_categories: [
        { id: 1, name: "Truck" },
        { id: 2, name: "Lift", is_available_for_rent: 1 },
      ],
      applications: [{ id: 30, name: "Lifts", categories: [1, 2] }],
    },
    "clients/500/applications/30/thing-categories/2/details": {
      thing_category_details: { v2: { Form: { compo: "Form", child: { make } } } },
    },
  });
  vi.stubGlobal("fetch", platform.fetch);
  render(<ThingQuickAdd {...pageOf([4])} />, { wrapper: MemoryRouter });
  await screen.findByLabelText(/^Thing Type/);
  await choose(/^Thing Type/, "Lift");
  expect(screen.queryByTitle("Truck")).toBeNull();
  type(/^Thing Name/, "Lift 7");
  await choose(/^Make/, "Norval");
  type(/^Model/, "N12");
  await press("Add Things");
  expect(platform.taken()).toEqual([
    [
      "/clients/500/applications/30/things/add",
      {
        things: [
          expect.objectContaining({
            name: "Lift 7",
            category: 2,
            is_rental: true,
            is_iot_enabled: 0,
            thing_details: { make: "norval", model: "N12" },
          }),
        ],
      },
    ],
  ]);
});
