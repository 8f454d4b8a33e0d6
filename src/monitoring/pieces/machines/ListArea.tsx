import type { PageProps } from "@/data/access";
import { findByThing } from "@/data/live";
import type { PlatformSocket } from "@/data/socket";
import type { TimedPoint } from "@/kit/maps/trip-path";
import { GeneratorListView } from "../list-view/GeneratorListView";
import { MachinePanel } from "./MachinePanel";
import type { DashboardOptions, ShownFleet } from "./options";

interface Props {
  page: PageProps;
  options: DashboardOptions;
  fleet: ShownFleet;
  socket?: PlatformSocket;
  /** The open machine. */
  listId?: number;
  onOpen(thing_id: number): void;
  onClose(): void;
  onPath(path: TimedPoint[]): void;
  /** Without it nothing leads to the machines' live views. */
  goToRealTime?(thing_id: number): void;
  goTo(thing_id: number, page: string): void;
  canGoTo(page: string): boolean;
}

/** The machines of the chosen tile, or the card of the open one; the list stays as it was searched and scrolled. */
export function ListArea({ page, options, fleet, socket, listId, ...props }: Props) {
  const { things, rows, digest, statusOf } = fleet;
  const thing = findByThing(things, listId);
  const row = findByThing(rows, listId);
  const isCardOpen = Boolean(thing && row);
  return (
    <>
      <GeneratorListView
        isHidden={isCardOpen}
        page={page}
        fleet={fleet}
        socket={socket}
        canMove={Boolean(options.hasGpsPath)}
        takesTanksForMachines={options.panel.takesTanksForMachines}
        listOnClick={props.onOpen}
        goToRealTime={props.goToRealTime}
      />
      {thing && row && (
        <MachinePanel
          key={thing.id}
          page={page}
          options={options}
          thing={thing}
          row={row}
          status={statusOf(row)}
          digest={digest}
          socket={socket}
          onClose={props.onClose}
          goTo={(target) => props.goTo(thing.id, target)}
          canGoTo={props.canGoTo}
          onPath={props.onPath}
        />
      )}
    </>
  );
}
