import { memo, useState } from "react";
import ExpandAltOutlined from "@ant-design/icons/ExpandAltOutlined";
import { GraphHighcharts } from "@/kit/charts/GraphHighcharts";
import { AntModal } from "@/kit/controls/AntModal";
import { deliveryChartOf } from "./figures";
import type { DeliveryData } from "./load";

function Trend({ data, height }: { data: DeliveryData; height: number }) {
  const { series, ...config } = deliveryChartOf(data, height);
  return <GraphHighcharts graphData={{ config, series_data: series }} />;
}

export const GraphWithZoomModal = memo(({ data }: { data: DeliveryData }) => {
  const [isZoomed, setZoomed] = useState(false);
  return (
    <section id="custom_graph_with_modal" className="klvr-card delivery-trend">
      <header>
        <h3>Trends</h3>
        <button
          type="button"
          className="klvr-icon-button"
          aria-label="Enlarge the trends"
          onClick={() => setZoomed(true)}
        >
          <ExpandAltOutlined />
        </button>
      </header>
      <Trend data={data} height={200} />
      {isZoomed && (
        <AntModal
          visible
          title="Trends"
          width={1100}
          centered
          footer={null}
          onCancel={() => setZoomed(false)}
        >
          <Trend data={data} height={400} />
        </AntModal>
      )}
    </section>
  );
});
