import { act, render } from "@testing-library/react";
import { MemoryRouter } from "react-router";
import { expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { getMonthlyDataCount, getPlatformDashboardData } from "@/data/endpoints/customers";
import { Dashboard } from "./Dashboard";

vi.mock("@/data/endpoints/customers");
vi.mock("./PlatformThingsMap", () => ({ PlatformThingsMap: () => null }));
vi.mock("./TrendChart", () => ({ TrendChart: () => null }));

test.each([
  [
    1280,
    [
      "Things Onboarded 120 90 - Things Online",
      "Devices Connected 140 95 - Devices Online",
      "Users 33",
      "Customers 12",
    ],
  ],
  [390, ["Things 120 90 Online", "Devices 140 95 Online", "Customers 12", "Users 33"]],
])(
  "each of the platform's counts stands beside its name, on a screen of %i pixels",
  async (width, counts) => {
    vi.stubGlobal("innerWidth", width);
    vi.mocked(getMonthlyDataCount).mockResolvedValue({ status: "success" });
    vi.mocked(getPlatformDashboardData).mockResolvedValue({
      status: "success",
      active_thing_count: 120,
      online_thing_count: 90,
      active_device_count: 140,
      online_device_count: 95,
      active_user_count: 33,
      client_count: 12,
      things_array: [{ id: 1, name: "DG", lat: 18.5, long: 73.8, client_id: 5, application_id: 16 }],
    } as never);
    const page = {
      client_id: 1,
      application_id: 12,
      clubbed: true,
      enabled_features: [],
      getViewAccess: () => true,
      location: { pathname: "/kelvra-x/dashboard", search: "" },
    } as unknown as PageProps;
    const { container } = await act(async () => render(<Dashboard {...page} />, { wrapper: MemoryRouter }));
    const tiles = [...container.querySelectorAll(".platform-counts li")].map((tile) =>
      [...tile.children]
        .map(({ textContent }) => textContent)
        .join(" ")
        .trim(),
    );
    expect(tiles).toEqual(counts);
    vi.unstubAllGlobals();
  },
);
