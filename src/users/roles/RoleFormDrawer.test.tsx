import { fireEvent, render, screen, waitFor, within } from "@testing-library/react";
import { afterEach, expect, test, vi } from "vitest";
import type { AccessCatalogue } from "@/data/records";
import { press, type } from "@/kit/fake-user";
import { auditor, platformWith } from "../fixtures";
import { RoleFormDrawer } from "./RoleFormDrawer";

afterEach(() => vi.unstubAllGlobals());

test("who takes the last right and the description from a role saves it without them", async () => {
  const platform = platformWith({});
  vi.stubGlobal("fetch", platform.fetch);
  const catalogue: AccessCatalogue = {
    version: 3,
    access_groups: [
      { group_name: "View", access_list: [{ key: "V:V", name: "View" }] },
      { group_name: "Add", access_list: [{ key: "A:A", name: "Add" }] },
    ],
  };
  const onDone = vi.fn();
  render(
    <RoleFormDrawer
      ask={async () => ({ ...auditor, access: ["V:V"] })}
      client_id={55}
      application_id={16}
      catalogue={catalogue}
      onDone={onDone}
      onClose={() => {}}
    />,
  );
  await screen.findByLabelText("Role Name *");
  const ticked = () => [...document.querySelectorAll(".ant-tree-treenode-checkbox-checked")].length;
  expect(ticked()).toBe(1);
  fireEvent.click(within(screen.getByRole("tree")).getByText("View"));
  expect(ticked()).toBe(0);
  type("Description", "");
  await press("Submit");
  await waitFor(() => expect(onDone).toHaveBeenCalledOnce());
  expect(platform.taken()).toEqual([
    [
      "/clients/55/applications/16/users/roles/9/edit",
      { client_id: 55, application_id: 16, name: "Auditor", description: "", access: [], acl_version: 3 },
    ],
  ]);
});
