import { useState, type ReactNode } from "react";
import { matches } from "@/data/searching";
import { SearchInput } from "@/kit/controls/SearchInput";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { LongList } from "@/kit/lists/LongList";
import { kvaText } from "../pieces/panel-card/panel-record";
import { runningFirst, type MapThing } from "./map-things";
import { MapThingRow } from "./MapThingRow";
import type { ListSlot } from "./options";
import "./map-thing-list.css";

const ROW_HEIGHT = 68;

interface Props<Shown extends MapThing> {
  /** In the order to show. */
  things: readonly Shown[];
  /** Whatever narrows them. */
  top: ReactNode;
  children(shown: Shown): ReactNode;
}

export const MapThingList = <Shown extends MapThing>({ things, top, children }: Props<Shown>) => (
  <div id="map_list_with_search" className="map-thing-list">
    {top}
    {things.length === 0 ? (
      <NoDataComponent text="No results!" />
    ) : (
      <LongList label="Things" rows={things} rowHeight={ROW_HEIGHT} keyOf={({ thing }) => thing.id}>
        {children}
      </LongList>
    )}
  </div>
);

/** What was typed last goes along from one map to the next. */
const lastSearch = { value: "", placeholder: "Search here" };

/** The plain list: searched by name, the running things first. */
export function SearchedThingList({ shown, onPick, runningName }: ListSlot & { runningName?: string }) {
  const [search, setSearch] = useState(lastSearch.value);
  const onSearch = (value: string) => {
    Object.assign(lastSearch, { value, placeholder: "Search Thing" });
    setSearch(value);
  };
  return (
    <MapThingList
      things={runningFirst(shown.filter(({ thing }) => matches(thing.name, search)))}
      top={<SearchInput value={search} placeholder={lastSearch.placeholder} onSearch={onSearch} />}
    >
      {(one) => (
        <MapThingRow shown={one} suffix={kvaText(one.thing)} runningName={runningName} onPick={onPick} />
      )}
    </MapThingList>
  );
}
