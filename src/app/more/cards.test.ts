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

test("one customer keeps its work orders elsewhere", () => {
  const labelsOf = (client_id: number) => customerCards({ client_id }).map(({ label }) => label);
  expect(labelsOf(5)).toContain("Work Orders");
  expect(labelsOf(1561)).not.toContain("Work Orders");
});
