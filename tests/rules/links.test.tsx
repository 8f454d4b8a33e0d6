import { test } from "vitest";
import { hasNoOtherPages, leadsOn, opensBeside, type Step } from "./links";

/**
 * Who is where, and what is pressed there, mostly the second of its kind. The things list keeps its search to itself,
 * and a firmware upload is never opened again: they have neither here.
 */
type Way = [account: string, address: string, ...Step[]];

const onDesk: Way[] = [
  ["generic", "/no-such-page", "Go To Home Page"],
  ["lean", "/detailed-view", "Other things", ["Kharakvasla DG 1"]],
  ["generic", "/map-view", { chooses: "Mumbai Stack 2" }, "More filters"],
  ["air", "/environment-monitoring", ["Faridabad Environment Station 1"]],
  ["generic", "/workflow/calibration", "Open calibration 15"],
  ["generators", "/alerts?section=user", { chooses: "Pune DG 1" }],
  ["meterreadings", "/reports", "Run Report", { chooses: "Bālāpur DG 1" }],
  ["compressors", "/reports/compressor/daily-reports", { chooses: "Vellānūr Compressor 1" }, "Customize"],
  ["generic", "/reports/tanker-truck/trip-reports", { chooses: "Mumbai Tanker 1" }, ["79.29", "Details"]],
  ["partner", "/iot-platform/dg-monitoring/reports", "Run Report"],
  ["owner", "/kelvra-x/subscriptions", "Templates"],
  ["installer", "/iot-platform/devices/assigned", { search: "KQ" }, "Unassigned"],
  ["owner", "/kelvra-x/devices/assigned/30010004/communication?type_id=11", "Calibration"],
  ["partner", "/iot-platform/rental-orders", { chooses: "Page 2" }, ["NPR/112"]],
  ["renter", "/rental-summary", { chooses: "Rental 7" }, "Ajman City DG 1"],
  ["rider", "/store/account", "Edit address"],
];

const onPhone: Way[] = [
  ["generic", "/no-such-page", "More", "Alerts"],
  ["mills", "/dashboard", { chooses: "Running" }, { chooses: "Stopped" }, "Order fuel"],
  ["generators", "/map-view", { chooses: "Stopped" }],
  ["dunmere", "/real-time", "Other things", ["Borivli DG 1"]],
  ["pellmora", "/panel-view", { search: "Hatch" }, ["Kelvedon Hatch Air Station 1", "Detailed View"]],
  ["pellmora", "/detailed-view", "Other things", ["Kelvedon Hatch Air Station 1"], { chooses: "Humidity" }],
  ["lean", "/trip-view/trips", ["Koregaon DG 1"]],
  ["lean", "/work-orders", "Scheduled maintenance"],
  ["generic", "/workflow/compliance", ["Feeder failure"]],
  ["rental", "/iot-platform/reports", "Alert Usage Report"],
  ["lean", "/things", ["Kharakvasla DG 1"]],
  ["partner", "/iot-platform/customer-management", ["Brightwater Stores"]],
  ["owner", "/kelvra-x/production-inventory/circuits/", { search: "PB-00" }, ["PB-0041"]],
  ["partner", "/iot-platform/devices/unassigned/800110002/debug", { chooses: "Network Details" }],
  ["partner", "/iot-platform/user-management/users/view", { search: "Vera" }, ["Vera Lamb"]],
  ["generic", "/user-management/roles/view", "Edit Shift Lead"],
  ["rider", "/store/bookings", "Upload now"],
];

const named = (ways: Way[]) =>
  ways.map(([account, address, ...steps]) => {
    const presses = steps.flatMap((step) => (typeof step === "object" ? Object.values(step) : step));
    return [`${account} at ${address}: ${presses.join(", ")}`, account, address, steps] as const;
  });
test.each(named(onDesk))("%s", (_, account, address, steps) => leadsOn(1440, account, address, ...steps));
test.each(named(onPhone))("on a phone, %s", (_, account, address, steps) =>
  leadsOn(390, account, address, ...steps),
);

test.each([
  ["partner", "/iot-platform/things", "Khed DG 1", "Configure Thing"],
  ["owner", "/kelvra-x/devices/assigned", "KQ30060587", "Debug"],
])("%s at %s: the window of %s, %s", opensBeside);

test.each([
  ["workorders", "generic"],
  ["viewer", "partner"],
])("%s has no page of those that only %s has in the menu", hasNoOtherPages);
