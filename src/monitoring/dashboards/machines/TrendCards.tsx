import { AntCollapse } from "@/kit/controls/AntCollapse";
import { AntPanel } from "@/kit/controls/AntPanel";
import { GraphHighcharts } from "@/kit/charts/GraphHighcharts";
import { FigureIcon } from "@/kit/icons/FigureIcon";
import type { TrendTile } from "../../pieces/trends/tiles";

const Headline = ({ tile }: { tile: TrendTile }) => (
  <>
    <FigureIcon name={tile.key} />
    <span>{tile.name}</span>
    <strong>{tile.value}</strong>
  </>
);

/** Charts of a wide window. */
export const TrendCards = ({ groups }: { groups: readonly (readonly TrendTile[])[] }) => (
  <div className="trend-cards">
    {groups.map((tiles) => (
      <div key={tiles.map(({ key }) => key).join()}>
        {tiles.map((tile) => (
          <section key={tile.key} className="klvr-card trend-card" aria-label={tile.name}>
            <header>
              <Headline tile={tile} />
            </header>
            <GraphHighcharts graphData={tile.graph} />
          </section>
        ))}
      </div>
    ))}
  </div>
);

/** On a phone the figures come first, and a touch opens the chart behind one. */
export const TrendSections = ({ tiles }: { tiles: readonly TrendTile[] }) => (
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
