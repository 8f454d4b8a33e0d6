import type { TextLookup } from "@/data/access";
import { listOf, numberOf } from "@/data/lenient";
import type { Subscription, SubscriptionTerms } from "@/data/records";
import { dayText, ordinal, pickedDay } from "@/data/time";
import type { Tone } from "@/kit/text/StateTag";

export const statuses: Record<string, { label: string; tone: Tone; ending: string } | undefined> = {
  active: { label: "Active", tone: "good", ending: "Next Renewal" },
  due: { label: "Due", tone: "warning", ending: "Next Renewal" },
  cancelled: { label: "Cancelled", tone: "neutral", ending: "Expiring" },
  expired: { label: "Expired", tone: "neutral", ending: "Expired" },
  overdue: { label: "Overdue", tone: "bad", ending: "Expired" },
};

export const basisLabels = { thing: "Things", device: "Devices" };
export const planLabels = { free: "Free Trial", paid: "Paid" };

/** The terms are counted from a picked start, so that all their days begin when that does. */
export const termDayText = (at: number | undefined) => dayText(pickedDay(at ?? 0));

export function getSubscriptionEndLabel(row: Subscription): string {
  const extensions = listOf(row.free_trial_extensions).length;
  const trial = extensions > 0 ? `${ordinal(extensions)} Extension Ending` : "Ending";
  const prefix = row.plan_type === "free" ? trial : (statuses[row.status ?? ""]?.ending ?? "");
  return `${prefix} On ${termDayText(row.end_date)}`;
}

/** A currency that the application has no symbol for shows its code. */
export function currencySymbol(t: TextLookup, code?: string | null): string {
  if (!code) return "";
  const symbol = t(code.toLowerCase());
  return symbol === code.toLowerCase() ? code : symbol;
}

const amounts = new Intl.NumberFormat("en-IN", { minimumFractionDigits: 2, maximumFractionDigits: 2 });

export function moneyText(t: TextLookup, amount: unknown, currency: string | undefined): string {
  const value = numberOf(amount);
  return Number.isFinite(value) ? `${currencySymbol(t, currency)} ${amounts.format(value)}`.trim() : "-";
}

/** Revenue is reckoned in rupees, whatever is billed. */
export const mrrText = (t: TextLookup, amount: unknown) => moneyText(t, amount, "INR");

export const cyclesText = ({ no_of_billing_cycle }: SubscriptionTerms) =>
  no_of_billing_cycle === 0 ? "Forever" : String(no_of_billing_cycle ?? "-");
