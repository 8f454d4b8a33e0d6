import { render, screen, waitFor } from "@testing-library/react";
import { noop } from "es-toolkit";
import { MemoryRouter } from "react-router";
import { afterEach, expect, test, vi } from "vitest";
import { fakeAnswers } from "@/data/requests/fake-answers";
import { choose, press, type } from "@/kit/fake-user";
import { CustomerThingAddForm } from "./CustomerThingAddForm";

afterEach(() => vi.unstubAllGlobals());

test("a customer's new thing comes after its device, which was in the partner's stock", async () => {
  const platform = fakeAnswers({
    "thing-categories/list": {
      things_categories: [
        { id: 67, name: "Truck" },
        { id: 72, name: "Meter" },
      ],
      applications: [{ id: 16, name: "Machines", categories: [67, 72] }],
    },
    "?assignment=unassigned": { devices: [{ id: 9, qr_code: "KQ9" }] },
  });
  vi.stubGlobal("fetch", platform.fetch);
  const onAdded = vi.fn();
  render(
    <CustomerThingAddForm
      client_id={500}
      application_id={17}
      customer_id={5}
      customer_name="Dairy"
      selected_application_id={16}
      successModalClose={onAdded}
      onClose={noop}
    />,
    { wrapper: MemoryRouter },
  );
  await screen.findByLabelText("Thing Name");
  await choose(/^Thing Type/, "Truck");
  await choose(/^Add devices/, "KQ9");
  type("Thing Name", "Truck 7");
  type("Latitude", "12.97");
  type("Longitude", "77.59");
  await waitFor(() => expect(screen.getByText("Save").closest("button")!.disabled).toBe(false));
  await press("Save");
  await waitFor(() => expect(onAdded).toHaveBeenCalled());
  expect(platform.taken()).toEqual([
    [
      "/vendors/500/assign",
      {
        device_ids: [{ id: 9, serial_no: "KQ9" }],
        customer_id: 5,
        application_id: 16,
        convert_device_to_things: false,
      },
    ],
    [
      "/clients/5/applications/16/things/add",
      {
        things: [
          expect.objectContaining({
            name: "Truck 7",
            category: 67,
            latitude: "12.97",
            longitude: "77.59",
            configurations: [{ source_id: 9, source_type: "device", parameters: [] }],
          }),
        ],
      },
    ],
  ]);
});
