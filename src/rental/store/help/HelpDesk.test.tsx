import { render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { press } from "@/kit/fake-user";
import { phone } from "@/phone";
import { HelpDesk } from "./HelpDesk";

vi.mock("@/data/settings", async (original) => {
  const { settings } = await original<typeof import("@/data/settings")>();
  const contacts = {
    STORE_SUPPORT_PHONES: ["+91-90000", "+91-90001"],
    STORE_SUPPORT_EMAIL: "help@store.example",
    MESSAGING_SEND_URL: "https://messages.example/send",
    STORE_TERMS_URL: "https://store.example/terms",
    STORE_PRIVACY_POLICY_URL: "https://store.example/privacy",
  };
  return { settings: { ...settings, ...contacts } };
});

test("a rider who needs help reaches the hub by each of its contacts", () => {
  render(<HelpDesk />);
  const links = screen
    .getAllByRole("link")
    .map((link) => `${link.textContent?.trim()}: ${link.getAttribute("href")}`);
  expect(links).toEqual([
    "+91-90000 (Primary): tel:+9190000",
    "+91-90001: tel:+9190001",
    "+91-90000: https://messages.example/send?phone=9190000",
    "help@store.example: mailto:help@store.example",
    "Terms & Conditions: https://store.example/terms",
    "Privacy Policy: https://store.example/privacy",
  ]);
});

test("on a phone a number goes to its dialler, and the terms open over the store", async () => {
  const openOutside = vi.spyOn(phone, "openOutside").mockReturnValue();
  const tellShell = vi.spyOn(window, "postMessage").mockReturnValue();
  const { platform } = phone;
  Object.assign(phone, { platform: "android" });
  render(<HelpDesk />);
  await press("+91-90001");
  await press("Terms & Conditions");
  Object.assign(phone, { platform });
  expect(openOutside.mock.calls).toEqual([["tel:+9190001"]]);
  const terms = { type: "newwindow", url: "https://store.example/terms", target: "_blank" };
  expect(tellShell.mock.calls.map(([message]) => message)).toEqual([terms]);
});
