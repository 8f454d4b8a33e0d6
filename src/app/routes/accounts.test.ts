import { accessRecordOf } from "@demo/access";
import { accounts, type Account } from "@demo/accounts";
import { customerOf, customersSeenBy } from "@demo/customers";
import { expect, test, vi } from "vitest";
import type { Thing } from "@/data/records";
import { loadAccess } from "../access/load";
import { askForAccess } from "../access/requests";
import { noAccess, type AccessState } from "../access/state";
import { buildMenus } from "../menus";
import { buildRoutes } from "./build";
import { matchRoute } from "./route";

let user: Account;

const thingsOf = (client_id: number): Thing[] =>
  Object.entries(customerOf(client_id)!.owns).flatMap(([category, count = 0]) =>
    Array.from({ length: count }, (_, id) => ({
      id,
      name: "",
      category: Number(category),
      is_iot_enabled: 1,
    })),
  );

vi.mock("@/data/endpoints/customers", () => ({ getCustomerInfo: async () => ({ status: "success" }) }));
vi.mock("@/data/endpoints/session", () => ({
  getApplicationDetails: async () => accessRecordOf(user, user.client_id),
}));
vi.mock("@/data/endpoints/things", () => ({
  getClientThingsList: async () => ({ status: "success", things: thingsOf(user.client_id) }),
  getVendorThingsList: async () => ({
    status: "success",
    things: customersSeenBy(user.client_id).flatMap((customer) => thingsOf(customer.id)),
  }),
}));
async function signIn(login: string): Promise<AccessState> {
  user = accounts.find((account) => account.email.startsWith(`${login}@`))!;
  const loaded = await loadAccess(askForAccess(user.client_id));
  if ("refusal" in loaded) throw new Error(JSON.stringify(loaded.refusal));
  return { ...noAccess, ...loaded.access };
}

test.each([
  ["owner", "/kelvra-x", "DashboardClubbed", "Dashboard"],
  ["partner", "/iot-platform", "DashboardClubbed", "RentalDashboard"],
  ["rental", "/iot-platform", "DashboardClubbed", "RentalDashboard"],
  ["plain", "/iot-platform", "CustomerManagement", "CustomerManagement"],
  ["testdrive", "/iot-platform", "OrdersList", "OrdersList"],
  ["generators", "/dg-monitoring", "GeneratorDashboard", "GeneratorDashboard"],
  ["towers", "/dg-monitoring", "GeneratorDashboard", "GeneratorDashboard"],
  ["tanks", "/dg-monitoring", "FuelTankDashboard", "FuelTankDashboard"],
  ["mills", "/dg-monitoring", "DashboardTemplate24", "DashboardTemplate24"],
  ["single", "/dg-monitoring", "GeneratorDashboard", "GeneratorDashboard"],
  ["compressors", "/dg-monitoring", "CompressorDashboard", "CompressorDashboard"],
  ["generic", "/dg-monitoring", "GenericMapView", "GenericMapView"],
  ["sites", "/dg-monitoring", "SiteDashboard", "SiteDashboard"],
  ["pellmora", "/environment-monitoring", "GenericMapView", "GenericMapView"],
  ["workorders", "/dg-monitoring", "ServiceModule", "ServiceModule"],
  ["rider", "/store/home", "Home", "Home"],
])("%s signs in to %s: %s on a phone, %s on a wide screen", async (login, landingPath, onPhone, onDesk) => {
  const access = await signIn(login);
  const isRentalStore = login === "rider";
  for (const [windowWidth, page] of [
    [390, onPhone],
    [1440, onDesk],
  ] as const) {
    const routes = buildRoutes(access, { isRentalStore, windowWidth });
    expect(matchRoute(routes, landingPath)?.route.key).toBe(page);
    expect(matchRoute(routes, "/")?.route.key).toBe(page);
  }
  // Nobody is left without a menu, on either kind of screen.
  const { sider, mobile_menu } = buildMenus(access, isRentalStore).head_side_object_data.header_component;
  expect(sider.menu_items).not.toHaveLength(0);
  expect(mobile_menu.length).toBeGreaterThan(0);
  expect(mobile_menu.length).toBeLessThanOrEqual(5);
});
