import { act, fireEvent, render, screen } from "@testing-library/react";
import { createMemoryRouter, MemoryRouter, RouterProvider } from "react-router";
import { beforeEach, expect, test, vi } from "vitest";
import { press, textsOf } from "@/kit/fake-user";
import { noAccess, type AccessState } from "../access/state";
import { buildMenus } from "../menus";
import { buildRoutes } from "../routes";
import { type RouterProps, withRouter } from "../with-router";
import { AppMenuFrame } from "./AppMenuFrame";
import { EntryLink } from "./EntryLink";

vi.mock("@/data/endpoints/customers", () => ({ getCustomerInfo: async () => ({ status: "success" }) }));
vi.mock("../header/CookieBanner", () => ({ CookieBanner: () => "About cookies" }));

const partner: AccessState = {
  ...{ ...noAccess, application_id: 17, client_id: 1100, customer_access: "*", customer_type: [4] },
  enabled_features: ["ThingsRental:ThingsRental"],
};

const close = vi.fn();
beforeEach(() => close.mockClear());

function open(
  isWide: boolean,
  pathname = "/iot-platform/user-management/roles/view",
  user = partner,
  isRentalStore = false,
) {
  const width = { matches: isWide, addEventListener: vi.fn(), removeEventListener: vi.fn() };
  vi.spyOn(window, "matchMedia").mockReturnValue(width as unknown as MediaQueryList);
  const props = {
    access: { ...user, ...buildMenus(user, isRentalStore) },
    routes: buildRoutes(user, { isRentalStore }),
    isRentalStore,
    location: { pathname },
    pageProps: { t: String },
    handleUserNotificationDrawerClose: close,
  } as unknown as AppMenuFrame["props"];
  const { rerender } = render(<AppMenuFrame {...props} />, { wrapper: MemoryRouter });
  return (path: string) =>
    rerender(<AppMenuFrame {...props} location={{ ...props.location, pathname: path }} />);
}

test.each([
  ["the menu marks the open page and leads to the others", true, "Users", "Orders"],
  ["the phone's bar marks where the open page belongs", false, "More", "Orders"],
])("%s, and whoever goes on has done with the notifications", async (_name, isWide, current, next) => {
  const goTo = open(isWide);
  const marked = () => textsOf("[aria-current=page]");
  expect(marked()).toEqual([current]);
  // Whoever is signed in to the platform is told of its cookies.
  expect(screen.queryByText("About cookies")).not.toBeNull();
  // In the same window.
  expect(document.querySelector("a[target]")).toBeNull();
  const address = screen.getByText(next).closest("a")!.getAttribute("href")!;
  expect(address).toBe("/iot-platform/rental-orders");
  await press(next);
  expect(close).toHaveBeenCalledOnce();
  goTo(address);
  expect(marked()).toEqual([next]);
});

test("on a page outside of the menu the mark stays where the user has come from", () => {
  const goTo = open(true);
  goTo("/iot-platform/nowhere");
  expect(textsOf("[aria-current=page]")).toEqual(["Users"]);
});

test.each([
  ["on a desk all names beside the page", true, [".side-panel", ["Home", "Rides", "Account", "Help"]]],
  ["on a phone the bar below it", false, [".mobile-menu", ["Home", "Rides", "Account", "Help"]]],
] as const)("riders have %s, and no header and no word about cookies", (_name, isWide, [menu, names]) => {
  open(isWide, "/store/home", { ...noAccess, application_id: 16, client_id: 5 }, true);
  expect([textsOf(`${menu} a`), textsOf(`${menu}.collapsed`), screen.queryByRole("banner")]).toEqual([
    names,
    [],
    null,
  ]);
  expect(screen.queryByText("About cookies")).toBeNull();
});

test("the phone's menu opens with the group of the shown page, which is marked in it", async () => {
  open(false, "/iot-platform/subscriptions");
  await press("Menu");
  const lines = ["Subscriptions", "Invoices"].map((name) => {
    const line = screen.getByText(name);
    return [line.getAttribute("href"), line.getAttribute("aria-current")];
  });
  expect(lines).toEqual([
    ["/iot-platform/subscriptions", "page"],
    ["/iot-platform/billing-management", null],
  ]);
  expect(textsOf(".ant-menu-item-selected")).toEqual(["Subscriptions"]);
  expect(screen.getByText("Billing").closest("[aria-expanded]")!.getAttribute("aria-expanded")).toBe("true");
});

test("on a desk the header's button unfolds the menu and folds it, and the page fits its new width", async () => {
  vi.useFakeTimers();
  open(true);
  const resized = vi.fn();
  window.addEventListener("resize", resized);
  for (const [isOpen, logo] of [
    ["true", "kelvra-logo-white"],
    ["false", "kelvra-mark"],
  ]) {
    await press("Menu");
    expect(screen.getByLabelText("Menu").getAttribute("aria-expanded")).toBe(isOpen);
    expect(document.querySelector(".side-menu-logo img")!.getAttribute("src")).toContain(logo);
    vi.advanceTimersByTime(500);
  }
  vi.useRealTimers();
  expect(resized).toHaveBeenCalledTimes(2);
});

test("on a phone the header's button shows all pages, until one is pressed", async () => {
  open(false);
  const isOpen = () => screen.getByLabelText("Menu").getAttribute("aria-expanded");
  expect(screen.queryByText("Audit")).toBeNull();
  await press("Menu");
  expect(isOpen()).toBe("true");
  expect(screen.getByText("Audit").getAttribute("href")).toBe("/iot-platform/change-logs");
  await press("Audit");
  expect([isOpen(), close.mock.calls.length]).toEqual(["false", 1]);
  // Whoever presses beside it has chosen nothing.
  await press("Menu");
  fireEvent.click(document.querySelector(".ant-drawer-mask")!);
  expect([isOpen(), close.mock.calls.length]).toEqual(["false", 1]);
});

test("Back leads to the page before the chosen one, also after another press on its entry", async () => {
  const entries = ["Things", "Map"].map((name) => (
    <EntryLink key={name} to={`/${name.toLowerCase()}`} isCurrent={false}>
      {name}
    </EntryLink>
  ));
  let history!: RouterProps["history"];
  const Page = withRouter((props: RouterProps) => void (history = props.history));
  const element = (
    <>
      {entries}
      <Page />
    </>
  );
  const router = createMemoryRouter([{ path: "*", element }], { initialEntries: ["/home", "/map"] });
  render(<RouterProvider router={router} />);
  const backFromThings = async () => {
    expect(router.state.location.pathname).toBe("/things");
    await act(() => router.navigate(-1));
    return router.state.location.pathname;
  };
  await press("Things");
  expect(await backFromThings()).toBe("/map");
  await press("Things");
  // The page says itself what it has begun with, one thing after the other.
  const nameAddress = async () => {
    for (const address of ["/things?page=1", "/things?page=1&size=10"]) {
      await act(async () => history.name(address));
      expect(router.state.location.pathname + router.state.location.search).toBe(address);
    }
  };
  await nameAddress();
  await press("Things");
  expect(await backFromThings()).toBe("/map");
  // Another entry is a step of its own.
  await press("Things");
  await nameAddress();
  await press("Map");
  await act(() => router.navigate(-1));
  expect(router.state.location.pathname).toBe("/things");
});
