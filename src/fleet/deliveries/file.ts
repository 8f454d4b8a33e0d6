import { formatTime } from "@/data/time";
import { describe, graph, lines, table, titleBand } from "@/kit/report/blocks";
import { buildDeliveryKpis, deliveryChartOf } from "./figures";
import type { DeliveryData } from "./load";
import { columns, shownTransactions, transactionsOf } from "./rows";

/** The figures of the whole period, and the rows that search and filter leave. */
export function describeTransactions(
  data: DeliveryData,
  search: string,
  chosen: readonly (string | number)[],
) {
  const rows = shownTransactions(transactionsOf(data), search, chosen);
  const [from, upto] = data.range.map((at) => formatTime(at, "DD MMM YYYY, HH:mm"));
  return describe(
    [
      titleBand({ title: `Transactions from ${from} to ${upto}`, colour: [245, 135, 65] }),
      ...buildDeliveryKpis(data).map(({ text, value }) => lines([`${text} : ${value}`])),
      graph(deliveryChartOf(data, 300)),
      table(columns[data.category_name], rows, {
        rowsPerPage: 15,
        columnsPerPage: 7,
        newPage: true,
      }),
    ],
    "Transactions",
  );
}
