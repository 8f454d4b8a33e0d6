import { memo } from "react";
import { AntCard } from "@/kit/controls/AntCard";
import { classes } from "@/kit/controls/classes";
import { FormattedText } from "@/kit/text/FormattedText";
import type { GraphData } from "@/kit/charts/graph-data";
import { GraphHighcharts } from "@/kit/charts/GraphHighcharts";
import "./GraphWithCard.css";

interface Props {
  paramData?: { name?: string; icon?: string; value?: string | number };
  graphData?: GraphData;
  className?: string;
}

/** One parameter: its name, its trend and its value now. */
export const GraphWithCard = memo(({ paramData = {}, graphData, className }: Props) => (
  <AntCard className={classes("graph-value-container", className)}>
    <div className="graph-inner-container">
      <div className="graph-heading">
        <FormattedText text={paramData.name} />
      </div>
      <div className="graph-div">
        <GraphHighcharts graphData={graphData} />
      </div>
      <div className="value-container">
        {paramData.icon && <img src={paramData.icon} alt="" />}
        <span className="graph-data">{paramData.value}</span>
      </div>
    </div>
  </AntCard>
));
