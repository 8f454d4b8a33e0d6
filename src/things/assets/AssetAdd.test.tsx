import { fireEvent, render, screen, waitFor } from "@testing-library/react";
import { MemoryRouter } from "react-router";
import { afterEach, expect, test, vi } from "vitest";
import { fakeAnswers } from "@/data/requests/fake-answers";
import { choose, press, type } from "@/kit/fake-user";
import type { DevicePageProps } from "@/devices";
import { AssetAdd } from "./AssetAdd";

afterEach(() => vi.unstubAllGlobals());

test("a new asset is added to the chosen application, with what was ticked of its device", async () => {
  const platform = fakeAnswers({
    "customers/list": { applications: [{ id: 16 }, { id: 17 }] },
    "thing-categories/list": {
      things_categories: [
        {
          id: 18,
          name: "DG Set",
          parameter_details: [
            { key: "rpm", name: "Speed" },
            { key: "volt", name: "Voltage" },
          ],
        },
        { id: 19, name: "Lift" },
      ],
      applications: [
        { id: 16, name: "Machines", categories: [18, 19] },
        { id: 17, name: "Partners", categories: [] },
      ],
    },
    "?assignment=unassigned": {
      devices: [
        { id: 9, qr_code: "KQ9" },
        { id: 10, qr_code: "KQ10" },
      ],
    },
  });
  vi.stubGlobal("fetch", platform.fetch);
  const returnTo = vi.fn();
  const page = {
    client_id: 500,
    application_id: 17,
    enabled_features: ["ThingManagement:ThingList"],
    getViewAccess: () => true,
    location: { pathname: "/rental-assets/add", search: "" },
    match: { params: {} },
    history: { returnTo },
  } as unknown as DevicePageProps;
  render(<AssetAdd {...page} />, { wrapper: MemoryRouter });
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
  await press("Save & Add New");
  await waitFor(() => expect(screen.getByLabelText<HTMLInputElement>(/^Thing Name/).value).toBe(""));
  expect(returnTo).not.toHaveBeenCalled();
  expect(platform.taken()).toEqual([
    [
      "/clients/500/applications/16/things/add",
      {
        things: [
          expect.objectContaining({
            name: "Pump 7",
            category: 18,
            configurations: [
              {
                source_id: 9,
                source_type: "device",
                parameters: [{ destination_key: "volt", name: "Voltage" }],
              },
              {
                source_id: 10,
                source_type: "device",
                parameters: [{ destination_key: "rpm", name: "Speed" }],
              },
            ],
          }),
        ],
      },
    ],
  ]);

  await choose(/^Application Name/, "Machines");
  type(/^Thing Name/, "Pump 8");
  await choose(/^Thing Type/, "Lift");
  await press("Save");
  await waitFor(() => expect(returnTo).toHaveBeenCalledWith("/iot-platform/rental-assets"));
});
