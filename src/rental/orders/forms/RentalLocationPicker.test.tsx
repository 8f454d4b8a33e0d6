import { act, fireEvent, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import type { ChosenLocation } from "@/kit/maps/LocationPicker";
import type { MapViewProps } from "@/kit/maps/MapView";
import { RentalLocationPicker } from "./RentalLocationPicker";

vi.mock("@/kit/maps/places", () => ({ addressOf: async () => "Station Road, Pune" }));
vi.mock("@/kit/maps/MapView", () => ({
  MapView: ({ zoom, onClick }: MapViewProps) => (
    <button type="button" onClick={() => onClick?.({ lat: 18.52, lng: 73.85 })}>
      Map at {zoom}
    </button>
  ),
}));

test('an order\'s place is taken from the map by "Select" alone, and a typed address changes no more than itself', async () => {
  const setLocation = vi.fn<(change: ChosenLocation) => void>();
  render(<RentalLocationPicker allFields={{ address: "Gate 2" }} setLocation={setLocation} />);
  const press = (name: RegExp) =>
    act(async () => fireEvent.click(screen.getByRole("button", { name, hidden: true })));
  fireEvent.change(screen.getByPlaceholderText("Address"), { target: { value: "Gate 4 " } });
  // Another word may follow.
  expect(setLocation.mock.lastCall).toEqual([{ address: "Gate 4 " }]);

  await press(/Select from Map/);
  await press(/Map at 11/);
  await press(/Map at 17/);
  await press(/Cancel/);
  expect(setLocation).toHaveBeenCalledOnce();
  // The pin is still there.
  await press(/Select from Map/);
  await press(/^Select$/);
  expect(setLocation.mock.calls.slice(1)).toEqual([
    [{ latitude: 18.52, longitude: 73.85, address: "Station Road, Pune" }],
  ]);
});

test("the map of a stored place opens at its street", async () => {
  const stored = { address: "Gate 2", latitude: 18.5, longitude: 73.8 };
  render(<RentalLocationPicker allFields={stored} setLocation={vi.fn()} />);
  await act(async () => fireEvent.click(screen.getByRole("button", { name: /Select from Map/ })));
  expect(screen.queryByText("Map at 16")).not.toBeNull();
});
