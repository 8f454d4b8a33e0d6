import { render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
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
