import ClockCircleOutlined from "@ant-design/icons/ClockCircleOutlined";
import LayoutOutlined from "@ant-design/icons/LayoutOutlined";
import type { AssetCardProps, ThingView } from "./card-props";

const views: { view: ThingView; name: string; Icon: typeof LayoutOutlined }[] = [
  { view: "detailed-view", name: "Detailed View", Icon: LayoutOutlined },
  { view: "real-time", name: "Analog View", Icon: ClockCircleOutlined },
];

/** Ways to the thing's own views. */
export function AssetLinks({ data, context }: AssetCardProps) {
  const offered = views.filter(({ view }) => context.canGoTo(view, data));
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
