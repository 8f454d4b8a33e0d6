import { act, render, screen } from "@testing-library/react";
import { MemoryRouter } from "react-router";
import { expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { setUserZone, userZone } from "@/data/time";
import type { LayoutProps } from "../layout-props";
import { CurrentPage } from "./CurrentPage";

vi.mock("../routes/pages", async () => {
  const { Component } = await import("react");
  class ZonePage extends Component {
    private readonly zone = userZone();
    override render() {
      return <output>{this.zone}</output>;
    }
  }
  const loadCustomersPage = async () => {
    const { LoadedPage } = await import("../LoadedPage");
    return (page: PageProps) => (
      <LoadedPage name="Dashboard" page={{ ...page, user_preferences: { timezone: "Europe/London" } }} />
    );
  };
  return {
    pages: {
      DgInIotPages: loadCustomersPage,
      Dashboard: async () => ZonePage,
      RentalDashboard: async () => ZonePage,
      MorePage: () => new Promise(() => {}),
    },
  };
});

const layout = {
  access: {},
  pageProps: { user_preferences: { timezone: "Asia/Kolkata" } },
  routes: [
    { path: "/own", exact: true, key: "RentalDashboard" },
    { path: "/customer", exact: true, key: "DgInIotPages" },
    { path: "/slow", exact: true, key: "MorePage" },
  ],
};
const pageAt = (pathname: string) => (
  <MemoryRouter>
    <CurrentPage {...({ ...layout, location: { pathname } } as unknown as LayoutProps)} />
  </MemoryRouter>
);
window.scrollTo = () => {};

test("behind the page of a customer in another time zone a page begins with the user's own days", async () => {
  const { rerender } = render(pageAt("/own"));
  // Once its code has come, a page is built before the last one leaves.
  for (const [path, zone] of [
    ["/own", "Asia/Kolkata"],
    ["/customer", "Europe/London"],
    ["/own", "Asia/Kolkata"],
  ]) {
    await act(async () => rerender(pageAt(path!)));
    expect(screen.getByRole("status").textContent).toBe(zone);
  }
});

test.each(["/slow", "/nowhere"])("behind a customer's page times are the user's at %s, too", (path) => {
  const { rerender } = render(pageAt("/own"));
  setUserZone("Europe/London");
  rerender(pageAt(path));
  expect(userZone()).toBe("Asia/Kolkata");
});
