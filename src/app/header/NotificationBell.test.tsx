import { act, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { getEventsList } from "@/data/endpoints/data";
import { tellDayCount } from "@/data/notifications";
import { NotificationBell } from "./NotificationBell";

vi.mock("@/data/endpoints/data");

test("the bell says what the page below it has counted since", () => {
  vi.mocked(getEventsList).mockReturnValue(new Promise(() => {}));
  render(<NotificationBell client_id={1} application_id={16} counts onClick={() => {}} />);
  act(() => tellDayCount(3));
  expect(screen.getByRole("button", { name: "Notifications, 3 in the last day" })).toBeTruthy();
});
