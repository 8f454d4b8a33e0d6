import RollbackOutlined from "@ant-design/icons/RollbackOutlined";
import type { OrderSummary } from "@/data/records";
import { Tooltip } from "@/kit/controls/plain";
import { Figures } from "@/kit/text/Figures";
import type { Vendor } from "../rules";
import { billKpisOf, type OrderKpi, orderKpisOf } from "./kpis";
import "./list.css";

const Box = ({ title, kpis }: { title: string; kpis: readonly OrderKpi[] }) => (
  <section className="klvr-card order-kpis" data-box={title}>
    <h2>{title}</h2>
    <Figures
      className={kpis.some(({ note }) => note) ? "with-notes" : undefined}
      figures={kpis.map(({ label, note, value, before }) => ({
        name: (
          <>
            {label} {note && <small>{note}</small>}
          </>
        ),
        value: (
          <>
            {value}
            {before && (
              <Tooltip title={before.label}>
                <span>
                  <RollbackOutlined aria-label={before.label} /> {before.value}
                </span>
              </Tooltip>
            )}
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
