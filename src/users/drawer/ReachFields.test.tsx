import { render } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import type { Named, Territory, UserDetail } from "@/data/records";
import { convertTerritoryDataToTreeData } from "@/data/territories";
import type { Answer } from "@/kit/feedback/Asking";
import { choose, entriesIn } from "@/kit/fake-user";
import { entry, roleIds, rowOf, scopeFor, territories } from "../fixtures";
import type { UserDraft } from "./draft";
import { ReachFields } from "./ReachFields";
import { draftOf, recordOf } from "./record";
import type { Scope } from "./scope";

const tree = convertTerritoryDataToTreeData(territories);

function open(scope: Scope, user: Partial<UserDetail>) {
  const row = rowOf({ role_details: [entry(scope.application_id, roleIds.manager)], ...user });
  const draft = draftOf(row, scope);
  const onChange = vi.fn<(next: UserDraft) => void>();
  const things = { data: [{ id: 5, name: "Pump" }] } as Answer<Named[]>;
  const answers = { things, territories: { data: territories } as Answer<Territory[]>, tree };
  const form = { draft, stored: draft.entries, isReadOnly: false, isChecked: false, onChange };
  render(
    <div className="reach">
      <ReachFields scope={scope} {...form} {...answers} />
    </div>,
  );
  return { row, onChange };
}

test("who has all territories is shown with them, and still has all after a press on one of them", async () => {
  const scope = scopeFor("staff");
  const { row, onChange } = open(scope, { applications: [16], territory_ids: "*" });
  expect(entriesIn(".reach")).toEqual([
    "Applications *: Application 16",
    "Select Territory: India",
    "Customers: Select Customers",
  ]);
  await choose("Select Territory", "South");
  expect(recordOf(onChange.mock.lastCall![0], row, scope, tree).territory_ids).toBe("*");
});

test.each([
  ["lets things be given out, the form asks for them", undefined, ["Things: Pump"]],
  ["gives every user every thing, the form doesn't ask", { resorce_alocation: 0 }, []],
])("where the plan %s", (_name, plan, fields) => {
  open(scopeFor("application", {}, { plan }), { things: [5] });
  expect(entriesIn(".reach")).toEqual(fields);
});

test("an administrator of an application is shown with all its things, whichever are stored", () => {
  const role_details = [entry(16, roleIds.admin)];
  open(scopeFor("application"), { role_details, things: [5] });
  expect(entriesIn(".reach")).toEqual(["Things: All"]);
});
