import { act, render, screen } from "@testing-library/react";
import { noop } from "es-toolkit";
import { expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import type { Thing, ThingCategory } from "@/data/records";
import { setUserZone } from "@/data/time";
import { press } from "@/kit/fake-user";
import { textOf } from "../text-of";
import type { ThingView } from "./address";
import { ThingHeader } from "./ThingHeader";

vi.mock("@/kit/maps/places", () => ({
  reverseGeocodeAddress: async ({ lat, lng }: { lat: number; lng: number }) =>
    `${lat > 18.6 ? "Ring Road" : "Mill Lane"}, Old Town, ${lng === 73.8 ? "Pune" : "Elsewhere"}, Maharashtra, India`,
}));

test("the header tells how a vehicle is and where, also once it has driven on", async () => {
  setUserZone("UTC");
  const truck: Thing = { id: 7, name: "Truck", category: 67, latitude: 18.5, longitude: 73.8 };
  const vehicles: ThingCategory = { id: 67, name: "Vehicle", status_options: ["Moving", "Stopped"] };
  const push = vi.fn<(path: string) => void>();
  const page = {
    client_id: 5,
    application_id: 16,
    logged_in_user_client_id: 5,
    location: { pathname: "/detailed-view", search: "?from=panel&thing_id=7" },
    history: { push },
  } as unknown as PageProps;
  const headerAt = (minute: number, lat: number, OnOffStatus: string, view: ThingView = "detailed-view") => (
    <ThingHeader
      page={page}
      view={view}
      thing={truck}
      row={{
        thing_id: 7,
        time: Date.parse("2026-03-10T10:00Z") / 1000 + 60 * minute,
        data: { lat, long: 73.8 },
        OnOffStatus,
      }}
      totalData={{ status: "success", things: [truck], things_categories: [vehicles] }}
      showDrawer={noop}
    />
  );
  const { rerender } = render(headerAt(0, 18.51, "0"));
  const told = async () => {
    await act(async () => {});
    return textOf(screen.getByRole("banner"));
  };
  const views = "Detailed View Analog View";
  expect(await told()).toBe(`Truck Stopped 10 Mar 2026, 10:00 Location: Mill Lane, Old Town, Pune ${views}`);
  rerender(headerAt(9, 18.71, "2"));
  expect(await told()).toBe(
    `Truck Not Connected 10 Mar 2026, 10:09 Offline Location: Ring Road, Old Town, Pune ${views}`,
  );
  // Each view of the truck leads to the other, and back to the list.
  await press("Analog View");
  rerender(headerAt(9, 18.71, "2", "real-time"));
  await press("Detailed View");
  await press("Close");
  expect(push.mock.calls.flat()).toEqual([
    "/real-time?from=panel&thing_id=7",
    "/detailed-view?from=panel&thing_id=7",
    "/panel-view?view=panel",
  ]);
});

test.each<[string, number, Partial<ThingCategory>, Partial<PageProps>, number, string[]]>([
  ["a station", 21, {}, {}, 2, ["Detailed View", "Analog View", "Close"]],
  // There is nothing else to go back to.
  ["the only station of a customer", 21, {}, {}, 1, ["Detailed View", "Analog View"]],
  ["the only vehicle, which has a map", 67, {}, {}, 1, ["Detailed View", "Analog View", "Close"]],
  ["a station that has no dials", 21, { pages: { real_time: false } }, {}, 2, ["Close"]],
  ["a station that has only dials", 21, { pages: { detailed_view: false } }, {}, 2, ["Close"]],
  ["an air monitor", 89, { no_location: true }, {}, 2, ["Detailed View", "Analog View", "Back"]],
  ["a station, for who has none but this page", 21, {}, { isServed: () => false }, 2, []],
])("the header of %s leads to these views, and back", async (_name, category, kind, own, count, ways) => {
  const place = { latitude: 18.5, longitude: 73.8 };
  const things = [7, 8].slice(0, count).map((id) => ({ id, name: `Thing ${id}`, category, ...place }));
  const page = {
    client_id: 5,
    application_id: 16,
    location: { pathname: "/detailed-view", search: "?from=panel&thing_id=7" },
    ...own,
  } as unknown as PageProps;
  const things_categories = [{ id: category, name: "Kind", ...kind }];
  await act(async () =>
    render(
      <ThingHeader
        page={page}
        view="detailed-view"
        thing={things[0]!}
        row={{ thing_id: 7, time: 1, data: {}, OnOffStatus: "2" }}
        totalData={{ status: "success", things, things_categories }}
        showDrawer={noop}
      />,
    ),
  );
  const ends = [...document.querySelectorAll("#page_switch_internal :is(.ant-segmented-item, button)")];
  expect(ends.map((way) => way.ariaLabel ?? way.textContent)).toEqual(ways);
  // An air monitor says it by its colour alone.
  expect(screen.queryAllByText("Offline")).toHaveLength(category === 89 ? 0 : 1);
  // Some kinds are indoors, where an address says nothing.
  expect(screen.queryAllByText(/^Location/)).toHaveLength(kind.no_location ? 0 : 1);
});
