import type { OrderSummary } from "@/data/records";
import { Figures } from "@/kit/text/Figures";
import type { Vendor } from "../rules";
import { billKpisOf, type OrderKpi, orderKpisOf } from "./kpis";
import "./list.css";

const Box = ({ title, kpis }: { title: string; kpis: readonly OrderKpi[] }) => (
  <section className="klvr-card order-kpis" data-box={title}>
    <h2>{title}</h2>
    <Figures
      className={kpis.some(({ note }) => note) ? "with-notes" : undefined}
      figures={kpis.map(({ label, note, value, lastMonth }) => ({
        name: (
          <>
            {label} {note && <small>{note}</small>}
          </>
        ),
        value: (
          <>
            {value} {lastMonth && <span>Last month {lastMonth}</span>}
          </>
        ),
      }))}
    />
  </section>
);

interface Props {
  summary: OrderSummary;
  vendor: Vendor;
  currency: string;
}

export const OrderKpiBoxes = ({ summary, vendor, currency }: Props) => (
  <div className="order-kpi-boxes">
    <Box title="Orders" kpis={orderKpisOf(summary, vendor)} />
    {vendor.rentalConfig.kpi.bill && <Box title="Bill" kpis={billKpisOf(summary, currency)} />}
  </div>
);
