import { act, fireEvent, render, screen } from "@testing-library/react";
import { MemoryRouter } from "react-router";
import { expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { getAvailableRentalAssets, getStoreItemGroups } from "@/data/endpoints/rental";
import { addTime, startOf } from "@/data/time";
import { type RideWindow, windowOf } from "../../ride/window";
import { Home } from "./Home";

vi.mock("@/data/endpoints/rental");
vi.mock("../../ride/RideWindowFields", () => ({
  RideWindowFields: ({ onChange }: { onChange(ride: RideWindow): void }) => (
    <button type="button" onClick={() => onChange(ride)}>
      Choose the hours
    </button>
  ),
}));

const hourOf = (hour: number) => addTime(startOf("day"), 7, "day") + hour * 3600;
const ride = windowOf(hourOf(11), hourOf(13));

test("a rider finds all bikes, then those that are free in the chosen hours, which can be booked", async () => {
  const status = "success";
  const groups = [
    { id: 21, name: "Zip City" },
    { id: 22, name: "Zip Long" },
  ];
  vi.mocked(getStoreItemGroups).mockResolvedValue({ status, groups });
  vi.mocked(getAvailableRentalAssets).mockResolvedValue({ status, things: [], groups: groups.slice(1) });
  const page = { client_id: 3, vendor_id: 2067, application_id: 17, location: { pathname: "/store/home" } };
  await act(async () => render(<Home {...(page as unknown as PageProps)} />, { wrapper: MemoryRouter }));
  const offered = () =>
    screen
      .getAllByRole("article")
      .map((bike) => [bike.getAttribute("aria-label"), bike.querySelector("button")!.disabled]);
  expect(offered()).toEqual([
    ["Zip City", true],
    ["Zip Long", true],
  ]);
  expect(vi.mocked(getStoreItemGroups).mock.lastCall).toEqual([2067]);
  fireEvent.change(screen.getByLabelText("Search your ride"), { target: { value: "city" } });
  expect(offered()).toEqual([["Zip City", true]]);
  fireEvent.change(screen.getByLabelText("Search your ride"), { target: { value: "" } });
  await act(async () => fireEvent.click(screen.getByText("Choose the hours")));
  expect(offered()).toEqual([["Zip Long", false]]);
  expect(vi.mocked(getAvailableRentalAssets).mock.lastCall).toEqual([
    { vendor_id: 2067, application_id: 17 },
    { from_time: ride.start_time, upto_time: ride.end_time, type: "group" },
  ]);
});
