import { expect, test, vi } from "vitest";
import { addressOf, portalOf } from "./web-apps";

vi.mock("../settings", () => ({
  settings: {
    PLATFORM_WEB_APP_URL: "https://platform.test",
    POLLUTION_WEB_APP_URL: "https://air.test",
    FLOOD_WEB_APP_URL: "https://flood.test",
  },
}));

test.each([
  ["DG Monitoring", "https://platform.test/enterprise/7/dg-monitoring/"],
  ["dg-monitoring", "https://platform.test/enterprise/7/dg-monitoring/"],
  ["Kelvra", "https://platform.test/enterprise/7/dg-monitoring/"],
  ["Heat & Cold", "https://platform.test/enterprise/7/heat-%26-cold/"],
  ["Pollution  Monitoring", "https://air.test/enterprise/7/pollution-monitoring/"],
  ["flood-monitoring", "https://flood.test"],
])("a customer's %s stands at %s", (application, address) => {
  expect(addressOf(application, 7)).toBe(address);
});

test("the things of all air-quality stations lead to one entrance", () => {
  expect(portalOf("pollution-monitoring", 7)).toBe("https://air.test");
  expect(portalOf("dg-monitoring", 7)).toBe("https://platform.test/enterprise/7/dg-monitoring/");
});
