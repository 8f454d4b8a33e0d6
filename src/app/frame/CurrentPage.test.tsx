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
      FaultReports: async () => (page: PageProps) =>
        `${page.client_name} ${page.type} ${page.match.params["id"]}`,
    },
  };
});

const menu_items = [
  { key: "orders", page_name: "Orders", url: "/own" },
  {
    ...{ key: "billing", page_name: "Billing", url: "" },
    submenu_items: [{ key: "invoices", name: "Invoices", url: "/invoices" }],
  },
];
const layout = {
  access: { head_side_object_data: { header_component: { sider: { menu_items } } } },
  pageProps: { client_name: "Mills", user_preferences: { timezone: "Asia/Kolkata" } },
  routes: [
    { path: "/own", exact: true, key: "RentalDashboard" },
    { path: "/customer", exact: true, key: "DgInIotPages" },
    { path: "/invoices", exact: true, key: "Dashboard" },
    { path: "/faults/:id", exact: true, key: "FaultReports", props: { type: "custom" } },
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

test("the window is named after its page, also behind an address without one, which offers the way home", async () => {
  document.title = "KELVRA";
  const { rerender } = render(pageAt("/own"));
  const seen = [];
  for (const path of ["/own", "/nowhere", "/invoices", "/nowhere", "/own"]) {
    await act(async () => rerender(pageAt(path)));
    seen.push([document.title, screen.queryByText("Go To Home Page")?.getAttribute("href")]);
  }
  const [own, nowhere] = [
    ["Orders - KELVRA", undefined],
    // The user may not see "/".
    ["Error404 - KELVRA", "/own"],
  ];
  expect(seen).toEqual([own, nowhere, ["Invoices - KELVRA", undefined], nowhere, own]);
});

test("under a partner's own brand nobody reads the maker's name where there is no page", async () => {
  const brand = { is_white_label: true, customizations: { portal_name: "Mills Watch" } };
  const access = { ...layout.access, ...brand };
  render(
    <MemoryRouter>
      <CurrentPage
        {...({ ...layout, access, location: { pathname: "/nowhere" } } as unknown as LayoutProps)}
      />
    </MemoryRouter>,
  );
  expect(document.title).toBe("Error404 - Mills Watch");
});

test("a page knows the customer, what its route adds and what its address says", async () => {
  const { container } = await act(async () => render(pageAt("/faults/7")));
  expect(container.textContent).toBe("Mills custom 7");
});

test.each(["/slow", "/nowhere"])("behind a customer's page times are the user's at %s, too", (path) => {
  const { rerender } = render(pageAt("/own"));
  setUserZone("Europe/London");
  rerender(pageAt(path));
  expect(userZone()).toBe("Asia/Kolkata");
});
