import { act, render, screen } from "@testing-library/react";
import { MemoryRouter } from "react-router";
import { afterEach, expect, onTestFinished, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { getInvoicesList } from "@/data/endpoints/customers";
import { showToastsWith } from "@/data/toast";
import { press, textsOf } from "@/kit/fake-user";
import { phone } from "@/phone";
import { BillingManagement } from "./BillingManagement";

vi.mock("@/data/endpoints/customers");
afterEach(() => vi.unstubAllGlobals());

const invoice = {
  number: "INV-7",
  date: "05 Jan 2026",
  due_date: "20 Jan 2026",
  status: "Overdue",
  status_color: "red",
  amount: "₹ 900",
  due: "₹ 400",
  pdf_link: "/invoices/7.pdf",
};

test("a customer's invoices stand with their days, state and amounts, and each leads to its file", async () => {
  const failure = { status: "failure", message: "The database is down." };
  vi.mocked(getInvoicesList).mockResolvedValue(failure as never);
  await act(async () =>
    render(<BillingManagement application_id={12} customer_id={3001} />, { wrapper: MemoryRouter }),
  );
  screen.getByText(/The database is down/);
  expect(screen.queryByText("No invoices yet.")).toBeNull();
  vi.mocked(getInvoicesList).mockResolvedValue({
    status: "success",
    invoices: [invoice, { number: "INV-6", pdf_link: "" }],
  });
  await press("Try again");
  expect(vi.mocked(getInvoicesList).mock.lastCall).toEqual([3001]);
  const titles = screen.getAllByRole("columnheader").map(({ textContent }) => textContent);
  const rows = screen.getAllByRole("row").map((row) => [...row.querySelectorAll("td")]);
  const told = rows
    .map((cells) => cells.map(({ textContent }, place) => `${titles[place]}: ${textContent}`))
    .filter(([first]) => first?.includes("INV"));
  expect(told).toEqual([
    [
      "Invoice Id: INV-7",
      "Invoice Generation Date: 05 Jan 2026",
      "Invoice Due Date: 20 Jan 2026",
      "Status: Overdue",
      "Invoice Amount: ₹ 900",
      "Amount Due: ₹ 400",
      "Download: ",
    ],
    [
      "Invoice Id: INV-6",
      ...[
        "Invoice Generation Date: -",
        "Invoice Due Date: -",
        "Status: -",
        "Invoice Amount: -",
        "Amount Due: -",
      ],
      "Download: -",
    ],
  ]);
  const links = screen.getAllByRole("link").map((link) => link.getAttribute("href"));
  expect(links).toEqual([expect.stringMatching(/\/invoices\/7\.pdf$/)]);
});

test("a customer who was never billed has no empty table", async () => {
  vi.mocked(getInvoicesList).mockResolvedValue({ status: "success", invoices: [] });
  await act(async () =>
    render(<BillingManagement application_id={12} customer_id={3001} />, { wrapper: MemoryRouter }),
  );
  screen.getByText("No invoices yet.");
  // In its drawer the tab is the title.
  expect([textsOf("th"), screen.queryByText("Invoices")]).toEqual([[], null]);
});

test("who may not see the billing reads no invoices either", async () => {
  vi.mocked(getInvoicesList).mockResolvedValue({ status: "success", invoices: [invoice] });
  const page = { client_id: 57, application_id: 17, getViewAccess: () => false } as unknown as PageProps;
  await act(async () => render(<BillingManagement {...page} />, { wrapper: MemoryRouter }));
  screen.getByText("Access Denied");
  expect(screen.queryByText("INV-7")).toBeNull();
});

test("on a phone each of the own invoices has a card, and its file can be saved again and again; a failure is said", async () => {
  vi.stubGlobal("innerWidth", 390);
  vi.mocked(getInvoicesList).mockResolvedValue({ status: "success", invoices: [invoice] });
  const partner = { client_id: 57, application_id: 17, getViewAccess: () => true } as unknown as PageProps;
  const { rerender } = await act(async () =>
    render(<BillingManagement {...partner} />, { wrapper: MemoryRouter }),
  );
  expect(vi.mocked(getInvoicesList).mock.lastCall).toEqual([undefined]);
  screen.getByText("Invoices");
  expect(textsOf(".row-card")).toEqual([
    "INV-7Overdue" +
      "Invoice Generation Date05 Jan 2026Invoice Due Date20 Jan 2026Invoice Amount₹ 900Amount Due₹ 400",
  ]);
  const file = new Blob(["%PDF"], { type: "application/pdf" });
  const sendRequest = vi.fn((_address: string, _options: object, done: (reply: object) => void) =>
    done({ data: file }),
  );
  Object.assign(phone, { http: { sendRequest } });
  onTestFinished(() => void Object.assign(phone, { http: undefined }));
  const save = vi.spyOn(phone, "saveFile").mockResolvedValue("saved");
  await act(async () => rerender(<BillingManagement {...partner} />));
  const toasts: string[] = [];
  showToastsWith((...toast) => toasts.push(toast.join(": ")));
  await press("Download invoice INV-7");
  await press("Download invoice INV-7");
  expect(save.mock.calls).toEqual([
    ["INV-7.pdf", file],
    ["INV-7.pdf", file],
  ]);
  expect(sendRequest.mock.lastCall![0]).toMatch(/\/invoices\/7\.pdf$/);
  save.mockRejectedValue(new Error("No room"));
  await press("Download invoice INV-7");
  const saved = "success: The invoice is downloaded";
  expect(toasts).toEqual([saved, saved, "error: The invoice could not be downloaded."]);
});
