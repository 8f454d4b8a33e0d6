import { render, screen } from "@testing-library/react";
import { afterEach, expect, test, vi } from "vitest";
import { TripMap } from "./TripMap";

afterEach(() => vi.restoreAllMocks());

test("each finished trip is drawn from its start to its end, and all of it is in sight", () => {
  // Without a layout, a map has no size and draws no pins.
  vi.spyOn(Element.prototype, "clientWidth", "get").mockReturnValue(800);
  vi.spyOn(Element.prototype, "clientHeight", "get").mockReturnValue(600);
  // It ends near its start.
  const path = [
    { lat: 18.5, lng: 73.9 },
    { lat: 18.6, lng: 81.9 },
    { lat: 18.7, lng: 73.8 },
  ];
  const { container, rerender } = render(<TripMap path={path} className="" />);
  const placeOf = (name: string) => {
    const { left, top } = screen.getByTitle(name).style;
    return `${Number.parseInt(left, 10)} ${Number.parseInt(top, 10)}`;
  };
  const isSeen = (point: string) => {
    const [x, y] = point.split(" ").map(Number);
    return x! > 0 && x! < 800 && y! > 0 && y! < 600;
  };
  const expectInSight = () => {
    // The way of a trip that was seen before is gone.
    const lines = [...container.querySelectorAll("path")].map((line) => line.getAttribute("d"));
    const way = lines.join(" ").match(/-?\d+ -?\d+/g) ?? [];
    expect(way).toEqual([placeOf("Start of the trip"), expect.any(String), placeOf("End of the trip")]);
    expect(way.map(isSeen)).toEqual([true, true, true]);
  };
  expectInSight();
  rerender(<TripMap path={path.map(({ lat, lng }) => ({ lat: lat + 10, lng }))} className="" />);
  expectInSight();
});
