import { act, render, screen } from "@testing-library/react";
import { MemoryRouter } from "react-router";
import { expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { getStoreBookings } from "@/data/endpoints/rental";
import { getUserProfile } from "@/data/endpoints/session";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { Bookings } from "./Bookings";

vi.mock("@/data/endpoints/rental");
vi.mock("@/data/endpoints/session");

test.each([
  ["it can't be known", (refuse: () => void) => refuse()],
  ["it doesn't come", () => void vi.advanceTimersByTime(2000)],
])("rides wait for the warning about documents, which would push them down, until %s", async (_, end) => {
  vi.useFakeTimers();
  vi.mocked(getStoreBookings).mockResolvedValue({ status: "success", orders: [{ id: 1, start_time: 1e9 }] });
  let refuse = () => {};
  vi.mocked(getUserProfile).mockReturnValue(
    new Promise((_, reject) => (refuse = () => reject(new RequestFailure("failed", "No network")))),
  );
  const page = { client_id: 1, location: { pathname: "/store/bookings" } } as PageProps;
  render(<Bookings {...page} />, { wrapper: MemoryRouter });
  await act(async () => {});
  expect(screen.queryByRole("article")).toBeNull();
  await act(async () => end(refuse));
  screen.getByRole("article");
  vi.useRealTimers();
});
