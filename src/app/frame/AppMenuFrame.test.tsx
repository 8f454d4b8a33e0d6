import { act, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { AppMenuFrame } from "./AppMenuFrame";

vi.mock("../header/AppHeader", () => ({ AppHeader: () => null }));
vi.mock("../header/CookieBanner", () => ({ CookieBanner: () => null }));
vi.mock("./ConnectionNotice", () => ({ ConnectionNotice: () => null }));
vi.mock("./WhosePlatform", () => ({ WhosePlatform: () => null }));
vi.mock("./MobileMenuBar", () => ({ MobileMenuBar: () => "the menu bar" }));
vi.mock("./SideMenu", () => ({ SideMenu: () => null }));

test("a tablet that is turned, also while its first page is drawn, gets the menu bar or the menu", () => {
  const wide = { matches: true, addEventListener: vi.fn(), removeEventListener: vi.fn() };
  vi.spyOn(window, "matchMedia").mockReturnValue(wide as unknown as MediaQueryList);
  function Turning() {
    wide.matches = false;
    return null;
  }
  const header_component = { header: {}, sider: { menu_items: [] }, mobile_menu: [] };
  const props = {
    access: { head_side_object_data: { header_component } },
    routes: [],
    location: { pathname: "/" },
    pageProps: {},
  } as unknown as AppMenuFrame["props"];
  render(
    <AppMenuFrame {...props}>
      <Turning />
    </AppMenuFrame>,
  );
  expect(screen.getByText("the menu bar")).toBeTruthy();
  wide.matches = true;
  act(() => wide.addEventListener.mock.calls.forEach(([, listener]) => listener()));
  expect(screen.queryByText("the menu bar")).toBeNull();
});
