import { calculateRentalBill } from "@/data/endpoints/rental";
import { numberOf, wholeOf } from "@/data/lenient";
import type { RentalBillQuote, RentalOrder, RentalPeriod } from "@/data/records";
import { uncheckedReplyOf } from "@/data/requests/outcome";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { UNABLE_TO_LOAD } from "@/data/requests/services";

/** Rejects unless the reply names a total. This service need not say "success". */
export async function loadQuote(period: RentalPeriod): Promise<RentalBillQuote> {
  const reply = await uncheckedReplyOf(calculateRentalBill(period));
  if (reply.status !== "failure" && Number.isFinite(numberOf(reply.grand_total_bill)))
    return reply as RentalBillQuote;
  const kind = String(reply.status) === "403" ? "refused" : "failed";
  throw new RequestFailure(kind, reply.message || UNABLE_TO_LOAD);
}

/** What a store order is quoted by; nothing when it lacks its product or one of its ends. */
export function quotedPeriodOf({ assets, start_date, end_date }: RentalOrder): RentalPeriod | undefined {
  const id = assets?.[0]?.group_id;
  return id && start_date && end_date ? { id, start_time: start_date, end_time: end_date } : undefined;
}

/** "5 hrs", "24 hrs", "1 day 1 hr". */
export function formatRideDuration(total_hour: number | string | undefined): string {
  const hours = wholeOf(total_hour);
  if (Number.isNaN(hours)) return "-";
  const inHours = (count: number) => `${count} ${count === 1 ? "hr" : "hrs"}`;
  if (hours <= 24) return inHours(hours);
  const days = Math.floor(hours / 24);
  return `${days} ${days === 1 ? "day" : "days"} ${inHours(hours % 24)}`;
}
