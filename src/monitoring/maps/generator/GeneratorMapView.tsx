import { useCallback, useMemo } from "react";
import type { PageProps } from "@/data/access";
import { findByThing } from "@/data/live";
import { RunStatus } from "@/data/records";
import { GeneratorListView } from "../../pieces/list-view/GeneratorListView";
import { generatorOptions } from "../../pieces/machines/generator-options";
import { listIdsOf } from "../../pieces/machines/list-ids";
import { MachinePanel } from "../../pieces/machines/MachinePanel";
import { MapArea } from "../../pieces/machines/MapArea";
import { openRealTime } from "../../pieces/machines/open-real-time";
import { stateOf } from "../../pieces/machines/states";
import { hasThingView } from "../../pieces/thing-views";
import { pageOfCustomer } from "../address";
import type { MapThing } from "../map-things";
import type { ListSlot, MapSlot } from "../options";
import type { MapPanelProps } from "../panel-props";
import { StatusMapPage, type StatusMapOptions } from "../StatusMapPage";
import "./generator-map.css";

const idsOf = (shown: readonly MapThing[]) => shown.map(({ thing }) => thing.id);

const MachineMap = ({ page, live, shown, type, picked, way, view, onPick }: MapSlot & { type: string }) => (
  <MapArea
    page={page}
    options={generatorOptions}
    fleet={{ ...live, shown: idsOf(shown) }}
    type={type}
    listId={picked}
    way={{ points: way?.points ?? [], view }}
    onOpen={onPick}
  />
);

function MachineList({ page, live, shown, onPick }: ListSlot) {
  const { things, socket } = live;
  const ids = useMemo(() => idsOf(shown), [shown]);
  const [first] = shown;
  const goToRealTime = useCallback(
    (thing_id: number) => openRealTime(pageOfCustomer(page, findByThing(things, thing_id)!), thing_id),
    [page, things],
  );
  return (
    <GeneratorListView
      page={page}
      fleet={{ ...live, shown: ids }}
      socket={socket}
      canMove
      namesOwner={page.dg_in_iot_mode}
      listOnClick={onPick}
      goToRealTime={first && hasThingView(page, "real-time", first.thing) ? goToRealTime : undefined}
    />
  );
}

const MachineCard = ({ page, thing, row, status, digest, socket, onWay, ...panel }: MapPanelProps) => (
  <MachinePanel
    page={page}
    options={generatorOptions}
    thing={thing}
    row={row}
    status={status}
    digest={digest}
    socket={socket}
    onClose={panel.onClose}
    goTo={panel.goTo}
    canGoTo={panel.canGoTo}
    onPath={(points) => onWay({ points, key: points[0]?.time ?? 0 })}
  />
);

const options: StatusMapOptions = {
  id: "dg_map_view",
  things: {
    statusOf: (row, thing, offlineArray) => stateOf(row, thing, generatorOptions.tanks, offlineArray),
    merge: { mode: "replace" },
    events: true,
    flushEvery: 60_000,
  },
  Map: MachineMap,
  List: MachineList,
  Panel: MachineCard,
  staysClosed: true,
  isMoving: ({ row, on_off_moving_status }) =>
    Boolean(Number(row.data["is_moving"])) && on_off_moving_status !== RunStatus.notConnected,
};

/** Generators, compressors and fuel tanks on one map: those of a customer, or of all of a partner's. */
export const GeneratorMapView = (page: PageProps) => (
  <StatusMapPage page={page} options={options} ids={listIdsOf(page, generatorOptions)} />
);
