import { useMemo, useState } from "react";
import { GraphHighcharts } from "@/kit/charts/GraphHighcharts";
import { AntSegmented } from "@/kit/controls/AntSegmented";
import { AntSelect } from "@/kit/controls/AntSelect";
import { AntTable } from "@/kit/controls/AntTable";
import { asOption } from "@/kit/controls/options";
import { billGraph } from "./charts";
import { createColumns, cycleRows, cyclesOf } from "./cycles";
import type { ShownOrder } from "./figures";
import type { OrderThing } from "./things";

interface Props extends Pick<ShownOrder, "order" | "currency"> {
  things: readonly OrderThing[];
  filtered_id?: number;
  onFilter(thing_id: number | undefined): void;
}

const COLUMN_WIDTH = 124;

/** The bill of each cycle so far, of the whole order or of one thing. */
export function BillingCycles({ order, currency, things, filtered_id, onFilter }: Props) {
  const [view, setView] = useState("Table");
  const { graph, columns, rows } = useMemo(() => {
    const cycles = cyclesOf(order, filtered_id);
    const made = createColumns(order, currency);
    return {
      graph: billGraph(cycles, currency),
      columns: made.map(({ title }, index) => ({
        title,
        dataIndex: ["cells", index],
        align: "center" as const,
        // Which cycle and what it costs stay in sight on a phone.
        fixed: (index === 0 && ("left" as const)) || (index === made.length - 1 && ("right" as const)),
        width: index === made.length - 1 ? 104 : COLUMN_WIDTH,
      })),
      rows: cycleRows(made, cycles).map((cells, key) => ({ key, cells })),
    };
  }, [order, currency, filtered_id]);
  return (
    <section className="klvr-card order-section">
      <header>
        <h2>Billing cycle trend</h2>
        <AntSegmented aria-label="View" options={["Table", "Graph"]} value={view} onChange={setView} />
        {things.length > 1 && (
          <AntSelect
            aria-label="Thing of the bill"
            placeholder="All things"
            allowClear
            options={things.map(asOption)}
            value={filtered_id}
            onChange={onFilter}
          />
        )}
      </header>
      {rows.length === 0 && (
        <p className="order-empty">
          {order.rent_status === "cancelled" ? "The order was cancelled." : "No billing cycle has begun yet."}
        </p>
      )}
      {rows.length > 0 && view === "Graph" && <GraphHighcharts key={rows.length} graphData={graph} />}
      {rows.length > 0 && view === "Table" && (
        <AntTable
          size="small"
          pagination={false}
          scroll={{ x: columns.length * COLUMN_WIDTH - 80 }}
          // Lets the keyboard scroll it sideways.
          onHeaderRow={() => ({ tabIndex: 0 })}
          columns={columns}
          dataSource={rows}
        />
      )}
    </section>
  );
}
