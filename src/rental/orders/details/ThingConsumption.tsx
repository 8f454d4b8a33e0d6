import { useMemo } from "react";
import type { RentalOrder } from "@/data/records";
import type { ClientApplication } from "@/data/requests/endpoint";
import { now, RENEWAL } from "@/data/time";
import { GraphHighcharts } from "@/kit/charts/GraphHighcharts";
import { Asked } from "@/kit/feedback/Asked";
import { getRentedDays, overlapOf, rentedSpanOf, shownDays } from "../../rented-days";
import { consumptionGraph, createRunhourGraphData } from "./charts";
import { categoryOf } from "./figures";
import type { OrderThing } from "./things";

interface Props {
  ids: ClientApplication;
  order: RentalOrder;
  thing: OrderThing;
}

/** Day by day, and only while the thing was out on this order: around it, it runs for others. */
async function getThingDailyAggrData({ ids, order, thing }: Props) {
  const rented = rentedSpanOf(order, thing.id);
  const range = rented && overlapOf(rented, 0, now());
  if (!range) return createRunhourGraphData(order, thing.id);
  const rows = await getRentedDays(ids, { things: [thing.id], range, rented }, [categoryOf(order).key]);
  return createRunhourGraphData(order, thing.id, rows, shownDays(range, rented));
}

/** What a thing consumed: by the cycle, or by the day where the order is billed once. */
export function ThingConsumption(props: Props) {
  const { order, thing } = props;
  const byCycle = useMemo(() => consumptionGraph(order, thing.id), [order, thing.id]);
  if (order.rent_status === "cancelled") return null;
  if (Number(order.start_date) > now()) return <p className="order-empty">The order has not begun yet.</p>;
  if (thing.is_non_iot || order.billing_cycle !== "one_time") {
    return <GraphHighcharts key={thing.id} graphData={byCycle} />;
  }
  return (
    <Asked
      question={[thing.id, order.start_date, order.end_date, order.rent_status]}
      every={RENEWAL}
      ask={() => getThingDailyAggrData(props)}
    >
      {(graph) => <GraphHighcharts graphData={graph} />}
    </Asked>
  );
}
