import { render } from "@testing-library/react";
import { MemoryRouter } from "react-router";
import { expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { getStoreBookings } from "@/data/endpoints/rental";
import { getUserProfile } from "@/data/endpoints/session";
import { Bookings } from "./Bookings";

vi.mock("@/data/endpoints/rental");
vi.mock("@/data/endpoints/session");

test("the rider's documents are asked for beside the rides, which a late warning would push down", () => {
  vi.mocked(getStoreBookings).mockReturnValue(new Promise(() => {}));
  vi.mocked(getUserProfile).mockReturnValue(new Promise(() => {}));
  const page = { client_id: 1, location: { pathname: "/store/bookings" } } as PageProps;
  render(<Bookings {...page} />, { wrapper: MemoryRouter });
  expect(getUserProfile).toHaveBeenCalledOnce();
});
