import { thingViews } from "../../../pieces/thing-views";
import type { AssetCardProps } from "./card-props";

/** Ways to the thing's own views. */
export function AssetLinks({ data, context }: AssetCardProps) {
  const offered = thingViews.filter(({ view }) => context.canGoTo(view, data));
  if (offered.length === 0) return null;
  return (
    <nav className="asset-links" aria-label={`Views of ${data.header.name}`}>
      {offered.map(({ view, name, Icon }) => (
        <button
          key={view}
          type="button"
          className="klvr-button-link"
          onClick={() => context.goToPage(view, data.asset.thing.id)}
        >
          <Icon /> {name}
        </button>
      ))}
    </nav>
  );
}
