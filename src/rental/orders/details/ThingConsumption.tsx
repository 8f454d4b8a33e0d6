import { useMemo } from "react";
import { getThingRows } from "@/data/live";
import { AggregationPeriod, type RentalOrder } from "@/data/records";
import type { ClientApplication } from "@/data/requests/endpoint";
import { now } from "@/data/time";
import { GraphHighcharts } from "@/kit/charts/GraphHighcharts";
import { Asked } from "@/kit/feedback/Asked";
import { consumptionGraph, createRunhourGraphData, daysOf } from "./charts";
import { categoryOf } from "./figures";
import type { OrderThing } from "./things";

interface Props {
  ids: ClientApplication;
  order: RentalOrder;
  thing: OrderThing;
}

async function getThingDailyAggrData({ ids, order, thing }: Props) {
  const days = daysOf(order);
  const rows = await getThingRows(
    ids,
    [thing.id],
    days,
    AggregationPeriod.day,
    [categoryOf(order).key],
    ["sum"],
  );
  return createRunhourGraphData(order, thing.id, rows, days);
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
    <Asked question={[thing.id, order.start_date, order.end_date]} ask={() => getThingDailyAggrData(props)}>
      {(graph) => <GraphHighcharts graphData={graph} />}
    </Asked>
  );
}
