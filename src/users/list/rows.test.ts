import { expect, test } from "vitest";
import { entry, rowOf } from "../fixtures";
import { applicationsToChange, filterTableData, getFilteredTableData, thingTagsOf } from "./rows";

const inTwo = {
  role_details: [entry(16, 2), entry(17, 2)],
  activation_status_details: [
    { application_id: 16, is_active: 0 },
    { application_id: 17, is_active: 1 },
  ],
};

test("a user is listed, and active, by application", () => {
  expect(([16, 17, "all", 1] as const).map((shown) => rowOf(inTwo, shown)?.isActive)).toEqual([
    false,
    true,
    true,
    undefined,
  ]);
  expect(rowOf({})).toBeUndefined();
  // A role doesn't always come with a status.
  const [status] = inTwo.activation_status_details;
  const row = rowOf({ ...inTwo, activation_status_details: [status!] });
  expect(applicationsToChange(row, "delete", "all")).toEqual([16, 17]);
  expect(applicationsToChange(row, "status", "all")).toEqual([16]);
  expect(applicationsToChange(rowOf(inTwo, 16), "status", 16)).toEqual([16]);
});

test("the last sign-in is told on the customer's clock", () => {
  const users = [1_706_949_300, 0].map((last_login) => ({ contact_id: 1, last_login, ...inTwo }));
  const rows = filterTableData({ users, clock: { zone: "Asia/Kolkata", is12Hours: true } }, "all");
  expect(rows.map(({ login }) => login)).toEqual(["02:05 PM, 03 Feb 2024", "Invitation Sent"]);
  // The own staff's is told on that of who looks.
  expect(filterTableData({ users }, "all", "12_hr")[0]!.login).toBe("08:35 AM, 03 Feb 2024");
});

test.each([
  ["+91", [1]],
  ["+91 90-00", [1]],
  ["A.B", [2]],
  ["ann", [1, 2]],
  ["undefined", []],
])("searching for %s", (text, ids) => {
  const rows = [
    rowOf({ ...inTwo, contact_id: 1, last_name: "Arb", email: undefined, mobile_no: ["+919000"] }),
    rowOf({ ...inTwo, contact_id: 2, email: "a.b@example.com" }),
  ];
  expect(getFilteredTableData(rows, text).map(({ id }) => id)).toEqual(ids);
});

test("four things are named and the rest is counted, as are all whose names are missing", () => {
  const known = [1, 2, 3, 4, 5].map((id) => ({ id, name: `T${id}` }));
  expect(thingTagsOf({ contact_id: 1, things: [1, 2, 3, 4, 5, 6] }, known)).toEqual([
    "T1",
    "T2",
    "T3",
    "T4",
    "+ 2",
  ]);
  expect(thingTagsOf({ contact_id: 1, things: [8, 9] }, known)).toEqual(["2 selected"]);
});
