import { expect, test } from "vitest";
import { convertTerritoryDataToTreeData, findTerritory } from "@/data/territories";
import { entry, roles, territories } from "../fixtures";
import { assignableUsers, parentChoices } from "./choices";

test("a territory can't be put below itself", () => {
  const west = findTerritory(convertTerritoryDataToTreeData(territories), 2);
  expect(parentChoices(territories, west).map(({ name }) => name)).toEqual(["India", "South"]);
});

test("who sees all territories, or can't sign in, is not offered", () => {
  const users = [
    { contact_id: 1, role_details: [entry(17, 1)] },
    { contact_id: 2, role_details: [entry(17, 2)], territory_ids: "*" as const },
    { contact_id: 3, role_details: [entry(17, 2)], territory_ids: [2] },
    { contact_id: 4, role_details: [entry(17, 99)] },
    {
      contact_id: 5,
      role_details: [entry(17, 2)],
      activation_status_details: [{ application_id: 17, is_active: 0 }],
    },
  ];
  expect(assignableUsers(users, roles).map(({ id }) => id)).toEqual([3, 4]);
});
