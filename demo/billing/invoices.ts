import type { ServerResponse } from "node:http";
import type { Invoice } from "@/data/records";
import { addTime, formatTime } from "@/data/time";
import { customerFor } from "../access";
import type { Account } from "../accounts";
import type { DemoCustomer } from "../customers";
import { pdfOf } from "../pdf";
import { DAY } from "../world/calendar";
import { startedAt } from "../world/clock";
import { between } from "../world/noise";

export const INVOICES = "/invoices/";

const unpaid = [
  { status: "Sent", status_color: "blue" },
  { status: "Overdue", status_color: "red" },
];

/** The platform owner bills its partners and its direct customers every month. */
export function invoicesOf({ id, vendor_id, timezone, has_no_contacts }: DemoCustomer): Invoice[] {
  if (id === 1 || vendor_id !== 1 || has_no_contacts) return [];
  return Array.from({ length: 14 }, (_, age) => {
    const at = addTime(startedAt - 2 * DAY, -age, "month", timezone);
    const number = `INV-${id}-${formatTime(at, "YYMM", timezone)}`;
    const amount = `₹ ${(Math.round(between(180, 420, id, age)) * 100).toLocaleString("en-IN")}.00`;
    return {
      number,
      date: formatTime(at, "DD MMM YYYY", timezone),
      due_date: formatTime(at + 15 * DAY, "DD MMM YYYY", timezone),
      ...(unpaid[age] ?? { status: "Paid", status_color: "green" }),
      amount,
      due: unpaid[age] ? amount : "₹ 0.00",
      pdf_link: age < 12 ? `${INVOICES}${number}.pdf` : "",
    };
  });
}

export function serveInvoice(response: ServerResponse, pathname: string, user: Account | undefined) {
  const customer = user && customerFor(user, pathname.split("-")[1] ?? "");
  const invoice = customer && invoicesOf(customer).find(({ pdf_link }) => pdf_link === pathname);
  if (!invoice) return void response.writeHead(404).end("There is no such invoice.");
  response.writeHead(200, {
    "Content-Type": "application/pdf",
    "Content-Disposition": `attachment; filename="${invoice.number}.pdf"`,
  });
  response.end(pdfOf(`Invoice ${invoice.number}`, customer.name, `${invoice.date}`, `INR${invoice.amount}`));
}
