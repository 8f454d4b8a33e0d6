import type { RentalBillQuote } from "@/data/records";
import { classes } from "@/kit/controls/classes";
import { formatAmount } from "../orders/rules/billing";
import "./ride.css";

interface Props {
  billDetails?: Partial<RentalBillQuote>;
  noBackground?: boolean;
  /** "Total Cost" stands before the rate. */
  costFirst?: boolean;
}

/** A quote as the platform has made it. */
export function PriceStructure({ billDetails: bill = {}, noBackground, costFirst }: Props) {
  const rate = ["Hourly Rate", bill.hourly_rate] as const;
  const cost = ["Total Cost", bill.total_bill] as const;
  const rows = [
    ...(costFirst ? [cost, rate] : [rate, cost]),
    [`GST (${formatAmount(bill.gst_percentage, "", "%")})`, bill.gst],
    ["Grand Total", bill.grand_total_bill],
  ] as const;
  return (
    <section className={classes("price-structure", !noBackground && "with-background")}>
      <h3>Price Structure</h3>
      <dl>
        {rows.map(([label, amount]) => (
          <div key={label}>
            <dt>{label}</dt>
            <dd>{formatAmount(amount, "Rs")}</dd>
          </div>
        ))}
      </dl>
    </section>
  );
}
