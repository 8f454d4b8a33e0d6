import EnvironmentOutlined from "@ant-design/icons/EnvironmentOutlined";
import { settings } from "@/data/settings";
import { isWiderThanPhone } from "@/data/screen";
import { phone } from "@/phone";
import { onFirstPress } from "../controls/first-press";
import "./MapsOpener.css";

interface Props {
  lat?: number | string | null;
  lng?: number | string | null;
  onlyIcon?: boolean;
}

/** The map service's page: for a place on a wide screen, for the way there on a phone. */
function mapAddress(lat: Props["lat"], lng: Props["lng"]) {
  const point = `${Number(lat) || 0},${Number(lng) || 0}`;
  const page = isWiderThanPhone() ? `/maps/search/?api=1&query=${point}` : `/maps?saddr=&daddr=${point}`;
  return settings.MAP_PAGES_URL + page;
}

/** Opens a position outside of the application. */
export const MapsOpener = ({ lat, lng, onlyIcon }: Props) =>
  Number(lat) || Number(lng) ? (
    <button
      type="button"
      id="kelvra_maps_opener"
      title="Open in maps"
      aria-label="Open in maps"
      onClick={(event) => {
        // The card or row around it stays as it is.
        event.stopPropagation();
        // It may stand on the card that takes the pressed row's place.
        onFirstPress(() => phone.openOutside(mapAddress(lat, lng)))();
      }}
    >
      <EnvironmentOutlined className="maps-opener-icon" />
      {!onlyIcon && <span className="maps-opener-text">Open in maps</span>}
    </button>
  ) : null;
