import { expect, test } from "vitest";
import type { AccessKey } from "@/data/access";
import { customerCards, platformCards } from "./cards";

test.each<[string, number, number[] | undefined, AccessKey[], string[]]>([
  ["the owner, without any feature", 12, undefined, [], ["Devices", "Things", "Users", "Services"]],
  [
    "a rental partner without alerts",
    17,
    [1, 4],
    ["InventoryManagement:InventoryManagement", "ThingsRental:ThingsRental"],
    ["Customers", "Inventory", "Users"],
  ],
  [
    "the same features without renting",
    17,
    [2],
    [
      "InventoryManagement:InventoryManagement",
      "ThingsRental:ThingsRental",
      "AlertManagement:AlertManagement",
    ],
    ["Users"],
  ],
])("cards of %s", (_name, application_id, customer_type, enabled_features, labels) => {
  const cards = platformCards({ client_id: 5, application_id, customer_type, enabled_features });
  expect(cards.map(({ label }) => label)).toEqual(labels);
  const prefix = application_id === 12 ? "/kelvra-x/" : "/iot-platform/";
  expect(cards.every(({ url }) => url.startsWith(prefix))).toBe(true);
});

test("where the cards of a partner lead", () => {
  const enabled_features: AccessKey[] = [
    "DeviceManagement:View",
    "ThingManagement:ThingList",
    "InventoryManagement:InventoryManagement",
    "ThingsRental:ThingsRental",
    "AlertManagement:AlertManagement",
    "ServiceManagement:ServiceManagement",
  ];
  const cards = platformCards({ client_id: 5, application_id: 17, customer_type: [4], enabled_features });
  expect(cards.map(({ label, url }) => `${label}: ${url}`)).toEqual([
    "Customers: /iot-platform/customer-management",
    "Devices: /iot-platform/devices/assigned",
    "Things: /iot-platform/things",
    "Inventory: /iot-platform/rental-inventory",
    "Alerts: /iot-platform/alerts-management",
    "Users: /iot-platform/user-management/users/view",
    "Services: /iot-platform/work-orders",
  ]);
  // Who lends cars for test drives also has the orders on the phone's bar, in place of the customers.
  const lender = { client_id: 2325, application_id: 17, customer_type: [1] };
  const cardsOfLender = platformCards({ ...lender, enabled_features: ["ThingsRental:ThingsRental"] });
  expect(cardsOfLender.map(({ label }) => label)).toEqual(["Customers", "Users"]);
});

test("the pages behind a customer's More; one customer keeps its work orders elsewhere", () => {
  const cardsOf = (client_id: number) => customerCards({ client_id }).map(({ label, url }) => [label, url]);
  const cards = [
    ["Things", "/dg-monitoring/things"],
    ["Alerts", "/dg-monitoring/alerts"],
    ["Users", "/dg-monitoring/user-management/users/view"],
    ["Work Orders", "/dg-monitoring/work-orders"],
    ["Notifications", "/dg-monitoring/user-notifications"],
  ];
  expect(cardsOf(5)).toEqual(cards);
  expect(cardsOf(1561)).toEqual(cards.toSpliced(3, 1));
});
