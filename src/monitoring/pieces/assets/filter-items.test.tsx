import { act, fireEvent, render } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { CustomerSpecificIds, type PageProps } from "@/data/access";
import type { Thing } from "@/data/records";
import { settings } from "@/data/settings";
import { press, textsOf } from "@/kit/fake-user";
import { GenericFilter } from "@/kit/filters/GenericFilter";
import { filterItemsOf } from "./filter-items";
import { readPanelFilters } from "./filters";

test("who has filtered a site's things by a state reads which site it is, and gets back to all states", async () => {
  const page = { client_id: CustomerSpecificIds.multiSiteClient } as PageProps;
  const categories = [{ id: 18, name: "DG Set", status_options: ["Running", "Stopped"] }];
  const things = [1, 2].map((id): Thing => ({ id, name: `DG ${id}`, category: 18, site_id: id }));
  const location = { pathname: "/panel-view", search: "?view=panel?filter=site:2,status:Running", hash: "" };
  const push = vi.fn<(path: string) => void>();
  render(
    <GenericFilter
      filterData={(search) =>
        filterItemsOf(page, readPanelFilters(search, { things, categories, isList: false }))
      }
      default={["all", ""]}
      url="/panel-view?view=panel"
      location={location}
      history={{ location, push, replace: push }}
    />,
  );
  expect(textsOf(".ant-select")).toEqual([settings.SITE_NAMES[1], "All Assets"]);
  await press(/^More filters/);
  await act(async () => void fireEvent.click(document.querySelector(".ant-select-clear")!));
  await press("Apply");
  expect(push.mock.calls).toEqual([["/panel-view?view=panel?filter=site:2"]]);
});
