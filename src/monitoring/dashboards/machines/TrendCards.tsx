import { AntCollapse } from "@/kit/controls/AntCollapse";
import { AntPanel } from "@/kit/controls/AntPanel";
import { GraphHighcharts } from "@/kit/charts/GraphHighcharts";
import { FigureIcon } from "../../pieces/FigureIcon";
import type { TrendTile } from "../../pieces/trends/tiles";

interface Props {
  tiles: readonly TrendTile[];
}

const Headline = ({ tile }: { tile: TrendTile }) => (
  <>
    <FigureIcon name={tile.key} />
    <span>{tile.name}</span>
    <strong>{tile.value}</strong>
  </>
);

/** Charts of a wide window, side by side. */
export const TrendCards = ({ tiles }: Props) => (
  <div className="trend-cards">
    {tiles.map((tile) => (
      <section key={tile.key} className="klvr-card trend-card" aria-label={tile.name}>
        <header>
          <Headline tile={tile} />
        </header>
        <GraphHighcharts graphData={tile.graph} />
      </section>
    ))}
  </div>
);

/** On a phone the figures come first, and a touch opens the chart behind one. */
export const TrendSections = ({ tiles }: Props) => (
  <AntCollapse className="trend-sections" defaultActiveKey={tiles[0]?.key} expandIconPosition="end">
    {tiles.map((tile) => (
      <AntPanel
        key={tile.key}
        header={
          <span className="trend-section-head">
            <Headline tile={tile} />
          </span>
        }
      >
        <GraphHighcharts graphData={tile.graph} />
      </AntPanel>
    ))}
  </AntCollapse>
);
