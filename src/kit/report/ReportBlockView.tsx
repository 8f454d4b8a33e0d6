import { memo, useState } from "react";
import { graphOptions } from "@/kit/charts/graph-data";
import { GraphView } from "@/kit/charts/GraphView";
import { Text } from "@/kit/controls/Text";
import { Kpis } from "@/kit/figures/Kpis";
import { TableList } from "@/kit/tables/TableList";
import type { ChartData, GraphBlock, ReportRecord } from "./description";
import type { ShapedBlock } from "./shape-report";

interface GraphProps {
  block: GraphBlock;
  data: ChartData;
  zone: string;
}

/** As wide as its place, whatever the description says: that is meant for paper. */
function Graph({ block, data, zone }: GraphProps) {
  const [options] = useState(() => {
    const config = { timezone: zone, ...data, ...block.props };
    return graphOptions({ ...config, chart: { ...config.chart, width: null } });
  });
  return <GraphView options={options} series={data.series} />;
}

interface Props {
  shaped: ShapedBlock;
  /** Of charts that say none. */
  zone: string;
  showTable: boolean;
  showGraph: boolean;
}

/** One block of a report on screen. */
export const ReportBlockView = memo(({ shaped, zone, showTable, showGraph }: Props) => {
  switch (shaped.type) {
    case "text":
      return (
        <Text {...shaped.block.props} header_text={shaped.data.textData.map((line) => line || "\u00a0")} />
      );
    case "table":
      return (
        <div hidden={!showTable}>
          <TableList<ReportRecord> {...shaped.block.props} dataSource={shaped.data} />
        </div>
      );
    case "graph":
      return showGraph && <Graph {...shaped} zone={zone} />;
    case "kpi":
      return <Kpis {...shaped.block.props} data={shaped.data} />;
  }
  return (
    <h4>
      <b>{shaped.block.compo}</b>: Visualization Component Not Found
    </h4>
  );
});
