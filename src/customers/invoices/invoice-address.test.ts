import { expect, test, vi } from "vitest";
import { invoiceAddress } from "./invoice-address";

vi.mock("@/data/settings", () => ({
  settings: { PLATFORM_WEB_APP_URL: "https://platform.test/enterprise" },
}));

test.each([
  "",
  "//other.example/a.pdf",
  "/\\other.example",
  ".other.example/a.pdf",
  "@other.example",
  "https://a.b/c",
])("%j is no link to an invoice", (link) => expect(invoiceAddress(link)).toBeUndefined());

test("a path stands on the platform's host, wherever the application is opened, also with blanks", () => {
  expect(invoiceAddress("/invoices/No 7.pdf")).toBe("https://platform.test/invoices/No%207.pdf");
});
