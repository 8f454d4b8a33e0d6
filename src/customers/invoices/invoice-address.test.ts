import { expect, test } from "vitest";
import { invoiceAddress } from "./invoice-address";

test.each([
  "",
  "//other.example/a.pdf",
  "/\\other.example",
  ".other.example/a.pdf",
  "@other.example",
  "https://a.b/c",
])("%j is no link to an invoice", (link) => expect(invoiceAddress(link)).toBeUndefined());

test("a path stands on the web host, also with blanks", () => {
  expect(new URL(invoiceAddress("/invoices/No 7.pdf")!).pathname).toBe("/invoices/No%207.pdf");
  expect(invoiceAddress("/invoices/No 7.pdf")).not.toContain(" ");
});
