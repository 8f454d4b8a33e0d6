import FullscreenOutlined from "@ant-design/icons/FullscreenOutlined";
import "./ExpandButton.css";

/** In the corner of a thing's card: opens its trends. */
export const ExpandButton = ({ name, onClick }: { name: string; onClick(): void }) => (
  <button
    type="button"
    className="klvr-icon-button klvr-icon-button-quiet expand-button"
    aria-label={`Trends of ${name}`}
    onClick={onClick}
  >
    <FullscreenOutlined aria-hidden />
  </button>
);
