import type { ComponentType } from "react";
import { act, render } from "@testing-library/react";
import { MemoryRouter } from "react-router";
import { expect, test, vi } from "vitest";
import type { DevicePageProps } from "@/devices";
import { AssetList } from "./assets/AssetList";
import { RentalDashboard } from "./dashboard/RentalDashboard";
import { RentalInventory } from "./inventory/RentalInventory";
import { RentalOrderRunDetails } from "./summary/RentalOrderRunDetails";
import { RentalSummary } from "./summary/RentalSummary";

const pages: [string, ComponentType<DevicePageProps>][] = [
  ["assets", AssetList],
  ["dashboard", RentalDashboard],
  ["inventory", RentalInventory],
  ["summary", RentalSummary],
  ["runs", RentalOrderRunDetails],
];

test.each(pages)("whose plan has no rentals sees none of their %s at its address", async (_, Page) => {
  const fetch = vi.fn<() => void>();
  vi.stubGlobal("fetch", fetch);
  const page = {
    client_id: 1100,
    application_id: 17,
    app_name: "iot-platform",
    clubbed: true,
    enabled_features: [],
    t: () => "",
    user_preferences: {},
    location: { pathname: "/", search: "" },
    match: { params: {} },
  } as unknown as DevicePageProps;
  await act(async () => render(<Page {...page} />, { wrapper: MemoryRouter }));
  expect(document.querySelector("[role=alert]")?.textContent).toMatch(/Access Denied/);
  expect(fetch).not.toHaveBeenCalled();
  vi.unstubAllGlobals();
});
