import type { PageProps } from "@/data/access";
import { checkOfflineOnlineStatus } from "@/data/live";
import { RunStatus, ThingCategoryId as Category } from "@/data/records";
import { kindMap, StatusMapPage } from "@/monitoring";
import { ChannelDataPanel } from "./ChannelDataPanel";

const tabs = [
  { key: "overview", name: "Overview" },
  { key: "analytics", name: "Analytics" },
];

const options = kindMap({
  id: "energy_meter_map_view",
  path: "energy-meter/map-view",
  things: {
    keep: ({ category }) => category === Category.dcEnergyMeter,
    // The age of its data plays no part: a meter is there until the platform says that it isn't.
    state: () => RunStatus.running,
    statusOf: ({ thing_id }, _thing, offlineArray) =>
      checkOfflineOnlineStatus(offlineArray, RunStatus.running, thing_id),
    events: true,
    flushEvery: 5000,
  },
  names: { running: "Online" },
  phoneNames: { all_things: "Things" },
  neverStop: true,
  runningName: "Running",
  legend: ["running", "notConnected"],
  Panel: ChannelDataPanel,
  tabsOf: () => tabs,
});

/** Meters that measure several channels each. */
export const MultiChannelEnergyMapView = (page: PageProps) => <StatusMapPage page={page} options={options} />;
