import { fireEvent, render, screen } from "@testing-library/react";
import { afterEach, expect, test } from "vitest";
import { press } from "@/kit/fake-user";
import { CookieBanner } from "../header/CookieBanner";
import { WhosePlatform } from "./WhosePlatform";

afterEach(() => globalThis.history.replaceState(null, "", "/"));

test("who has accepted the cookies is never asked again, where either storage has outlived the visit", async () => {
  const { unmount } = render(<CookieBanner />);
  await press("Accept");
  expect(screen.queryByLabelText("Cookies")).toBeNull();
  unmount();
  const inPage = { ...localStorage };
  const isAsked = () => {
    const shown = render(<CookieBanner />);
    const isThere = screen.queryByLabelText("Cookies") !== null;
    shown.unmount();
    return isThere;
  };
  localStorage.clear();
  expect(isAsked()).toBe(false);
  document.cookie = "KelvraEssentialCookies=; max-age=0; path=/";
  expect(isAsked()).toBe(true);
  Object.assign(localStorage, inPage);
  expect(isAsked()).toBe(false);
});

const notice = "This is the platform of Mills, not that of the customer in the address.";
test.each([
  ["another customer's entry is told whose platform it is", "/enterprise/3002/", notice],
  ["the own entry needs no word", "/enterprise/3001/", ""],
  ["no customer's entry needs none, either", "/", ""],
])("who comes in by %s", (_name, address, told) => {
  globalThis.history.replaceState(null, "", address);
  const { container } = render(<WhosePlatform client_id={3001} client_name="Mills" />);
  expect(container.textContent).toBe(told);
  for (const button of screen.queryAllByLabelText("Close")) fireEvent.click(button);
  expect(container.textContent).toBe("");
});
