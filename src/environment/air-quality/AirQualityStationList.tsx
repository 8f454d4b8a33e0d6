import { useMemo, useState } from "react";
import { formatTime } from "@/data/time";
import { SearchInput } from "@/kit/controls/SearchInput";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { LongList } from "@/kit/lists/LongList";
import { stationsFound, type Station } from "./stations";
import { StatusLine } from "./StatusLine";

const ROW_HEIGHT = 68;

function Row({ station: { name, isOnline, time, air }, onClick }: { station: Station; onClick(): void }) {
  return (
    <button type="button" className="air-row" onClick={onClick}>
      <span className="air-row-name">
        <strong>{name}</strong>
        <StatusLine isOnline={isOnline} time={time > 0 ? formatTime(time, "DD MMM, HH:mm") : "Never"} />
      </span>
      {air && (
        <span className="air-row-index">
          <strong>
            <i className="list-status" style={{ background: air.color }} /> {air.aqi} AQI
          </strong>
          <small>{air.status}</small>
        </span>
      )}
    </button>
  );
}

interface Props {
  /** Things of other categories have no list. */
  stations?: readonly Station[];
  /** The panel stands in its place; the search waits for the way back. */
  isHidden: boolean;
  moreDetailsClick(id: number): void;
}

export function AirQualityStationList({ stations, isHidden, moreDetailsClick }: Props) {
  const [search, setSearch] = useState("");
  const found = useMemo(() => stations && stationsFound(stations, search), [stations, search]);
  if (isHidden) return null;
  return (
    <div className="air-list klvr-card">
      <SearchInput value={search} onSearch={setSearch} placeholder="List of Air Quality Sensors" />
      {found?.length === 0 && <NoDataComponent text="No Thing Found" />}
      {found && (
        <LongList label="Stations" rows={found} rowHeight={ROW_HEIGHT} keyOf={({ id }) => id}>
          {(station) => <Row station={station} onClick={() => moreDetailsClick(station.id)} />}
        </LongList>
      )}
    </div>
  );
}
