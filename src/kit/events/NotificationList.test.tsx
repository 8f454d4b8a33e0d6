import { render, screen } from "@testing-library/react";
import { MemoryRouter } from "react-router";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { NotificationItem } from "@/data/notifications";
import { setUserZone } from "@/data/time";
import { press, textsOf } from "@/kit/fake-user";
import { NotificationList } from "./NotificationList";

vi.mock("@/phone", async (load) => {
  const { phone, ...rest } = await load<typeof import("@/phone")>();
  return { ...rest, phone: { ...phone, platform: "android" } };
});

beforeEach(() => setUserZone("Asia/Kolkata"));
afterEach(() => setUserZone());

const at = (time: string) => Date.parse(`2026-03-${time}+05:30`) / 1000;

test("on a phone notifications stand under their days, and make room for the machine or work order that they lead to", async () => {
  const items: NotificationItem[] = [
    { message: "DG 7 stopped", thing_id: 7, timestamp: at("01T23:50"), category: "Activity" },
    {
      message: "DG 7 is due",
      thing_id: 7,
      timestamp: at("02T14:05"),
      category: "Maintenance",
      service_id: 31,
    },
    { message: "Tank 8 leaks", thing_id: 8, timestamp: at("02T00:10"), category: "Fault" },
  ];
  const leave = vi.fn();
  render(
    <NotificationList
      items={items}
      time_format="12_hr"
      thingPath={(id) => (id === 7 ? "/things/7" : undefined)}
      workOrderPath={(id) => `/work-orders?id=${id}`}
      onLeave={leave}
    />,
    { wrapper: MemoryRouter },
  );
  expect(textsOf("h3, li")).toEqual([
    "Monday, March 02, 2026",
    "DG 7 is dueView02:05 PM",
    "Tank 8 leaks12:10 AM",
    "Sunday, March 01, 2026",
    "DG 7 stopped11:50 PM",
  ]);
  expect([...document.querySelectorAll("li > [title]")].map((sign) => sign.getAttribute("title"))).toEqual([
    "Maintenance",
    "Fault",
    "Activity",
  ]);
  const links = screen.getAllByRole("link").map((link) => [link.textContent, link.getAttribute("href")]);
  expect(links).toEqual([
    ["DG 7 is due", "/things/7"],
    ["View", "/work-orders?id=31"],
    ["DG 7 stopped", "/things/7"],
  ]);
  // A phone has no second window.
  expect(screen.getByText("View").getAttribute("target")).toBeNull();
  await press("DG 7 stopped");
  await press("View");
  expect(leave).toHaveBeenCalledTimes(2);
});
