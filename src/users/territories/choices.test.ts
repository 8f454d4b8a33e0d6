import { expect, test } from "vitest";
import type { UserDetail } from "@/data/records";
import { convertTerritoryDataToTreeData, findTerritory } from "@/data/territories";
import { entry, roles, territories } from "../fixtures";
import { assignableUsers, parentChoices } from "./choices";

test("a territory can't be put below itself", () => {
  const west = findTerritory(convertTerritoryDataToTreeData(territories), 2);
  expect(parentChoices(territories, west).map(({ name }) => name)).toEqual(["India", "South"]);
});

test("who sees all territories, or can't sign in, is not offered", () => {
  const user = (
    contact_id: number,
    role: number,
    territory_ids?: UserDetail["territory_ids"],
    is_active = 1,
  ) => ({
    contact_id,
    role_details: [entry(17, role)],
    territory_ids,
    activation_status_details: [{ application_id: 17, is_active }],
  });
  const users = [user(1, 1), user(2, 2, "*"), user(3, 2, [2]), user(4, 99), user(5, 2, [2], 0)];
  expect(assignableUsers(users, roles).map(({ id }) => id)).toEqual([3, 4]);
});
