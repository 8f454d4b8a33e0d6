import { expect, test } from "vitest";
import { placeOf, type Tab, tabOfBody, tabPath } from "./place";

const root = "/kelvra-x/customer-management";
const at = (address: string) => {
  const [pathname, query = ""] = address.split("?");
  return placeOf({ pathname, search: `?${query}` });
};
const customer = (body: string, more = {}) => ({ kind: "customer", id: 7, body, ...more });

test.each([
  ["/", { kind: "list" }],
  ["/contacts/new?quick_add=true", { kind: "add", isQuick: true }],
  ["/customer-group/7/details/view", { kind: "group", id: 7 }],
  ["/customer-group/7/details/edit", { kind: "detour" }],
  ["/customer-group/add", { kind: "detour" }],
  ["/users/", { kind: "detour" }],
  ["/7", { kind: "detour", to: { id: 7, tab: "overview" } }],
  ["/7/devices/", { kind: "detour", to: { id: 7, tab: "devices" } }],
  ["/7/details/address/edit", customer("detailsEdit", { section: "all" })],
  ["/7/details/other/edit", customer("detailsEdit", { section: "other" })],
  ["/7/applications/edit?current_edit_id=16", customer("settings", { application_id: 16 })],
  ["/7/applications/16/users/9/edit", customer("users")],
  ["/7/applications/16/roles/3/edit", customer("users")],
  ["/7/applications/16/things/9/configuration/general", customer("thingConfigure")],
  ["/7/things/9/devices/4/debug", customer("things")],
  ["/7/applications/16/devices/4/debug", customer("devices")],
  ["/7/applications/16/devices/4/configuration", customer("deviceConfiguration")],
  ["/7/applications/16/devices/4/calibration/", customer("deviceCalibration")],
  ["/7/applications/16/devices/4/calibration/add", customer("deviceCalibration")],
])("what %s opens", (path, place) => {
  expect(at(root + path)).toEqual(place);
});

test("the path of every tab opens that tab", () => {
  for (const tab of new Set<Tab>(Object.values(tabOfBody))) {
    const place = at(tabPath(root, 7, tab));
    expect(place.kind === "customer" && tabOfBody[place.body]).toBe(tab);
  }
});
