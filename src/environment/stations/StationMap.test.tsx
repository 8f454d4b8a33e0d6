import { act, render } from "@testing-library/react";
import { createRef } from "react";
import { expect, test, vi } from "vitest";
import { thingPin } from "@/kit/maps/pictures";
import type { View } from "@/kit/maps/view";
import { press } from "@/kit/fake-user";
import { StationMap } from "./StationMap";
import type { CityStation } from "./station-status";

let shown: View & { pins: { id: number; hoverText: string; icon: unknown }[] };
vi.mock("@/kit/maps/MapView", () => ({
  MapView: (props: typeof shown) => {
    shown = props;
    return null;
  },
}));

const stations: CityStation[] = [
  { id: 1, name: "Hill", lat: 18, long: 73, sub_category: 4, status_code: 1 },
  { id: 2, name: "Canal", lat: 20, long: 75, sub_category: 5, status_code: 2 },
];

test("the map opens at its stations, tells which are online, and highlights the chosen one", async () => {
  const map = createRef<StationMap>();
  const showIndex = vi.fn<() => void>();
  const kinds = { 4: "Pump station" };
  render(<StationMap ref={map} filtered_list={stations} sub_category_object={kinds} showIndex={showIndex} />);
  const online = thingPin("dot", "running", "drop");
  const offline = thingPin("dot", "notConnected", "drop");
  const highlighted = thingPin("dot", "notConnected", "badge");
  const icons = () => shown.pins.map(({ icon }) => icon);
  expect(shown.pins).toMatchObject([
    { id: 1, lat: 18, lng: 73, hoverText: "Hill\nType: Pump station", icon: online },
    { id: 2, lat: 20, lng: 75, hoverText: "Canal\nType: -", icon: offline },
  ]);
  expect(shown.center.lat).toBeCloseTo(19, 0);
  expect(shown.center.lng).toBeCloseTo(74, 1);

  const { turn } = shown;
  act(() => map.current!.handleClick(stations[1]!, false));
  expect(icons()).toEqual([online, offline]);
  act(() => map.current!.handleClick(stations[1]!, true));
  expect(icons()).toEqual([online, highlighted]);
  // The user may have moved the map, which stays there until it is asked to show its stations again.
  act(() => map.current!.categorizeStations(true));
  expect(shown.turn).toBe(turn);
  act(() => map.current!.setDash());
  expect(icons()).toEqual([online, offline]);
  act(() => map.current!.dash(2));
  expect(icons()).toEqual([online, highlighted]);
  expect(shown.turn).not.toBe(turn);

  await press("Show Indices");
  expect(showIndex).toHaveBeenCalledOnce();
});
