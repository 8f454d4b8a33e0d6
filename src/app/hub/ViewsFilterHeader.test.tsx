import { act, render, screen } from "@testing-library/react";
import { ConfigProvider } from "antd";
import { beforeEach, expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { choose, press, textsOf } from "@/kit/fake-user";
import type { HubChoice } from "./choice";
import { ViewsFilterHeader } from "./ViewsFilterHeader";

const catalogue = {
  things_categories: [
    { value: 18, title: "DG Set" },
    { value: 67, title: "Vehicle" },
  ],
  customers: [
    { value: 5, title: "Mills", applications: [16] },
    { value: 7, title: "Towers", applications: [16] },
  ],
  categoryMap: new Map([
    [18, new Set([5, 7])],
    [67, new Set([7])],
  ]),
  customerByThing: new Map(),
  rentals: new Set<number>(),
};
const choice: HubChoice = { page_name: "panel-view", thing_type: 18, is_rental: "false", client_id: 5 };
const openPage = vi.fn();
const onChoose = vi.fn();

function open(isNarrow: boolean, clubbed = false, hasFilters = true) {
  const width = { matches: isNarrow, addEventListener: vi.fn(), removeEventListener: vi.fn() };
  vi.spyOn(window, "matchMedia").mockReturnValue(width as unknown as MediaQueryList);
  const props = { client_id: 1100, application_id: 17, customer_type: [2] } as PageProps;
  const pages = [
    { key: "map-view", title: "Map View" },
    { key: "panel-view", title: "Panel View" },
  ];
  const filters = hasFilters ? { choice, setting: { props, catalogue } } : undefined;
  render(
    // Without motion a drawer is gone once it is closed.
    <ConfigProvider theme={{ token: { motion: false } }}>
      <ViewsFilterHeader {...{ pages, openPage, onChoose, filters, clubbed }} page_name="panel-view" />
    </ConfigProvider>,
  );
  return width;
}

beforeEach(() => void vi.clearAllMocks());

test("on a desk a filter holds at once", async () => {
  open(false);
  await choose("Customers", "Towers");
  expect(onChoose.mock.calls).toEqual([[{ ...choice, client_id: 7 }]]);
});

test.each([
  ["on a desk, where the menu has the other pages,", false, []],
  ["on a phone, where it leads to the others,", true, ["Panel View"]],
])("a page without filters %s has only its title", (_, isNarrow, buttons) => {
  open(isNarrow, false, false);
  expect([textsOf("header"), textsOf("button")]).toEqual([["Panel View"], buttons]);
});

test("on a phone the page changes once the filters are applied, and its title leads to the others", async () => {
  open(true);
  screen.getByText("DG Set · Mills");
  const shown = () => textsOf(".hub-filter-drawer .ant-select-content");
  await press("Filters");
  await choose("Thing Type", "Vehicle");
  expect([shown(), onChoose.mock.calls]).toEqual([["Vehicle", "Towers"], []]);
  // Who leaves them has chosen nothing.
  await press("Close");
  await press("Filters");
  expect(shown()).toEqual(["DG Set", "Mills"]);
  await choose("Thing Type", "Vehicle");
  await press("Apply filters");
  // The first customer has no vehicles.
  expect(onChoose.mock.calls).toEqual([[{ ...choice, thing_type: 67, client_id: 7 }]]);
  // Nothing lies over the page any more.
  expect(document.querySelector(".hub-filter-drawer")).toBeNull();

  await press("Panel View");
  await press("Map View");
  expect(openPage.mock.calls).toEqual([["map-view"]]);
});

test("a tablet that is turned has its filters in sight, or behind a button", async () => {
  const width = open(true);
  const turn = (isNarrow: boolean) => {
    width.matches = isNarrow;
    act(() => width.addEventListener.mock.calls.forEach(([, listener]) => listener()));
    return [screen.queryByLabelText("Filters") !== null, screen.queryByLabelText("Customers") !== null];
  };
  expect([turn(false), turn(true)]).toEqual([
    [false, true],
    [true, false],
  ]);
});

test.each([
  ["narrow", true],
  ["wide", false],
])(
  "among a partner's dashboards the filters are behind a button, also on a %s screen",
  async (_, isNarrow) => {
    open(isNarrow, true);
    screen.getByText("DG Set · Mills");
    // The dashboard's own title stands above.
    expect(screen.queryByText("Panel View")).toBeNull();
    await press("Filters");
    await choose("Customers", "Towers");
    await press("Apply filters");
    expect(onChoose.mock.calls).toEqual([[{ ...choice, client_id: 7 }]]);
  },
);
