import { useMemo } from "react";
import type { PinState } from "@/data/categories/pins";
import type { Connectivity } from "@/data/live";
import { RunStatus, type Thing } from "@/data/records";
import { colourPin, legendEntry } from "@/kit/maps/pictures";
import { isRunning, type MapThing } from "./map-things";
import { SearchedThingList } from "./MapThingList";
import type { MapSlot } from "./options";
import { PanelHeader } from "./panels/PanelHeader";
import { PinMap } from "./PinMap";
import type { StatusMapOptions } from "./StatusMapPage";

interface Kind extends Omit<StatusMapOptions, "Map" | "List" | "Header"> {
  /** What list and header call a thing that runs. */
  runningName: "Moving" | "Running";
  /** The states that the legend explains; the first is that of the pin of a thing that runs. */
  legend: readonly [PinState, ...PinState[]];
  /** Whose pin tells where it is while the pointer rests on it; those that run, unless said. */
  hasCard?(thing: Thing, offlineArray: readonly Connectivity[]): boolean;
}

/** The maps of generators have other colours. */
const states: Record<PinState, { name: string; card: string; colour: string }> = {
  running: { name: "Running", card: "running", colour: "1CB89E" },
  moving: { name: "Moving", card: "running", colour: "8EAFE7" },
  stopped: { name: "Stopped", card: "switch_off", colour: "F65F54" },
  notConnected: { name: "Not Connected", card: "offline", colour: "858787" },
};

const standstillOf = (status: string) => (status === RunStatus.notConnected ? "notConnected" : "stopped");

/** The options of a map whose things need no more than a pin, a plain list and a plain header. */
export function kindMap({ runningName, legend, hasCard, ...options }: Kind): StatusMapOptions {
  const legendsOf = (type: string) =>
    legend
      .filter((state) => type === "all_things" || type === states[state].card)
      .map((state) => legendEntry(states[state].name, state, `#${states[state].colour}`));

  function Map({ type, ...slot }: MapSlot & { type: string }) {
    // Another function draws all pins anew: only who asks for the connections pays for their changes.
    const offlineArray = hasCard && slot.live.offlineArray;
    const pinOf = useMemo(
      () => (shown: MapThing) => {
        const state = isRunning(shown) ? legend[0] : standstillOf(shown.on_off_moving_status);
        return {
          icon: colourPin(states[state].colour, shown.thing.category, state),
          isRunning: offlineArray ? hasCard(shown.thing, offlineArray) : isRunning(shown),
        };
      },
      [offlineArray],
    );
    return <PinMap {...slot} pinOf={pinOf} legends={legendsOf(type)} />;
  }

  return {
    closesToMap: true,
    ...options,
    Map,
    List: (slot) => <SearchedThingList {...slot} runningName={runningName} />,
    Header: (panel) => (
      <PanelHeader
        {...panel}
        canStop={!options.neverStop}
        runningName={runningName}
        state={
          <strong>
            {panel.status === RunStatus.running ? runningName : states[standstillOf(panel.status)].name}
          </strong>
        }
      />
    ),
  };
}
