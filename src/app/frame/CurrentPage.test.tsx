import { act, render, screen } from "@testing-library/react";
import { MemoryRouter, useLocation, useNavigate } from "react-router";
import { expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { isPhone } from "@/data/screen";
import { setUserZone, userZone } from "@/data/time";
import { press, type } from "@/kit/fake-user";
import type { LayoutProps } from "../layout-props";
import { CurrentPage } from "./CurrentPage";

vi.mock("../routes/pages", async () => {
  const { Component } = await import("react");
  class ZonePage extends Component {
    private readonly zone = userZone();
    override render() {
      return (
        <>
          <output>{this.zone}</output>
          <input aria-label="Search" />
        </>
      );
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
        [
          page.client_name,
          page.type,
          page.match.params["id"],
          JSON.stringify(page.plan_description),
          isPhone() ? "on a phone" : "on a desk",
        ].join(" "),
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
  pageProps: {
    client_name: "Mills",
    plan_description: { dashboard: true },
    user_preferences: { timezone: "Asia/Kolkata" },
  },
  routes: [
    { path: "/own", exact: true, key: "RentalDashboard" },
    { path: "/own/:order_id", exact: true, key: "RentalDashboard" },
    { path: "/customer", exact: true, key: "DgInIotPages" },
    { path: "/invoices", exact: true, key: "Dashboard" },
    {
      path: "/faults/:id",
      exact: true,
      key: "FaultReports",
      props: { type: "custom", plan_description: {} },
    },
    { path: "/slow", exact: true, key: "MorePage" },
  ],
};
const pageAt = (pathname: string) => (
  <MemoryRouter basename="/enterprise/mills" initialEntries={["/enterprise/mills"]}>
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

test("what is typed on a page stays while one of its records is opened, and is gone on another page", async () => {
  const { rerender } = render(pageAt("/own"));
  await act(async () => {});
  const typed = [];
  type("Search", "Mills");
  for (const path of ["/own/7", "/own", "/invoices"]) {
    await act(async () => rerender(pageAt(path)));
    typed.push(screen.getByLabelText<HTMLInputElement>("Search").value);
  }
  expect(typed).toEqual(["Mills", "Mills", ""]);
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
    ["Error404 - KELVRA", "/enterprise/mills/own"],
  ];
  expect(seen).toEqual([own, nowhere, ["Invoices - KELVRA", undefined], nowhere, own]);
});

test("where a user's menu begins with a group of pages, the way home leads to the first of them", () => {
  const sider = { menu_items: menu_items.toReversed() };
  const access = { head_side_object_data: { header_component: { sider } } };
  const props = { ...layout, access, location: { pathname: "/nowhere" } } as unknown as LayoutProps;
  render(<CurrentPage {...props} />, { wrapper: MemoryRouter });
  expect(screen.getByText("Go To Home Page").getAttribute("href")).toBe("/invoices");
});

test.each([
  ["own brand", "Mills Watch", "Error404 - Mills Watch"],
  ["brand without a name", undefined, "Error404"],
])(
  "under a partner's %s nobody reads the maker's name where there is no page, and who may see the first page is led there",
  async (_, portal_name, title) => {
    const brand = { is_white_label: true, customizations: { portal_name } };
    const access = { ...layout.access, ...brand };
    const routes = [{ path: "/", exact: true, key: "RentalDashboard" }, ...layout.routes];
    render(
      <MemoryRouter>
        <CurrentPage
          {...({ ...layout, access, routes, location: { pathname: "/nowhere" } } as unknown as LayoutProps)}
        />
      </MemoryRouter>,
    );
    expect(document.title).toBe(title);
    expect(screen.getByText("Go To Home Page").getAttribute("href")).toBe("/");
  },
);

test("a page knows the customer, what its route sets and what its address says, and follows a turned phone", async () => {
  const { container } = await act(async () => render(pageAt("/faults/7")));
  expect(container.textContent).toBe("Mills custom 7 {} on a desk");
  vi.stubGlobal("innerWidth", 390);
  await act(async () => window.dispatchEvent(new Event("resize")));
  expect(container.textContent).toBe("Mills custom 7 {} on a phone");
  vi.unstubAllGlobals();
});

test("the next page begins at its top, and who goes back is where he was", async () => {
  let top = 0;
  window.scrollTo = (...to: unknown[]) => void (top = Number(to[1]));
  function Pages() {
    const [location, navigate] = [useLocation(), useNavigate()];
    return (
      <>
        <button onClick={() => void navigate("/invoices")}>Invoices</button>
        <button onClick={() => void navigate(-1)}>Back</button>
        <CurrentPage {...({ ...layout, location } as unknown as LayoutProps)} />
      </>
    );
  }
  render(<Pages />, {
    wrapper: ({ children }) => <MemoryRouter initialEntries={["/own"]}>{children}</MemoryRouter>,
  });
  const tops = [];
  for (const step of ["Invoices", "Back"]) {
    top = 900;
    await press(step);
    tops.push(top);
  }
  expect(tops).toEqual([0, 900]);
});

test.each(["/slow", "/nowhere"])("behind a customer's page times are the user's at %s, too", (path) => {
  const { rerender } = render(pageAt("/own"));
  setUserZone("Europe/London");
  rerender(pageAt(path));
  expect(userZone()).toBe("Asia/Kolkata");
});
