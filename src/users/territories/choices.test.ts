import { expect, test } from "vitest";
import { convertTerritoryDataToTreeData, findTerritory } from "@/data/territories";
import { entry, roles, territories } from "../fixtures";
import { assignableUsers, parentChoices } from "./choices";

test("a territory can't be put below itself", () => {
  const west = findTerritory(convertTerritoryDataToTreeData(territories), 2);
  expect(parentChoices(territories, west).map(({ name }) => name)).toEqual(["India", "South"]);
});

test("who sees all territories is not offered", () => {
  const users = [
    { contact_id: 1, role_details: [entry(17, 1)] },
    { contact_id: 2, role_details: [entry(17, 2)], territory_ids: "*" as const },
    { contact_id: 3, role_details: [entry(17, 2)], territory_ids: [2] },
    { contact_id: 4, role_details: [entry(17, 99)] },
  ];
  expect(assignableUsers(users, roles).map(({ id }) => id)).toEqual([3, 4]);
});
