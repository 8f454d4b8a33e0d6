import { checkOfflineOnlineStatus, vehicleState } from "@/data/live";
import type { Thing } from "@/data/records";
import { isRunning, kindMap, type StatusMapOptions } from "@/monitoring";
import "./vehicle-map.css";

const tabs = [
  { key: "parameter", name: "Parameter" },
  { key: "trip", name: "Trip", showsMap: true },
];

/** A parked vehicle may be silent for days: whether it is connected, only the platform says. */
export const vehicleMap = (path: string, categories: number[], Panel: StatusMapOptions["Panel"]) =>
  kindMap({
    id: "vehicle_tracking_map_view",
    path,
    things: {
      keep: ({ category }: Thing) => categories.includes(category),
      state: vehicleState,
      statusOf: ({ OnOffStatus = "", thing_id }, _thing, offlineArray) =>
        checkOfflineOnlineStatus(offlineArray, OnOffStatus, thing_id),
      events: true,
      flushEvery: 5000,
    },
    names: { all_things: "All Vehicles", running: "Moving" },
    phoneNames: { all_things: "Vehicles" },
    runningName: "Moving",
    legend: ["moving", "stopped", "notConnected"],
    Panel,
    tabsOf: () => tabs,
    isMoving: isRunning,
  });
