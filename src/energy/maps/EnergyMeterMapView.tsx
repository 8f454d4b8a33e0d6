import type { PageProps } from "@/data/access";
import { checkOfflineOnlineStatus } from "@/data/live";
import { RunStatus, ThingCategoryId as Category } from "@/data/records";
import { ElectricalMachinePanel, kindMap, StatusMapPage } from "@/monitoring";

const options = kindMap({
  id: "energy_meter_map_view",
  things: {
    keep: ({ category }) => category === Category.electricalMachine,
    events: true,
    flushEvery: 60_000,
  },
  runningName: "Running",
  legend: ["running", "stopped", "notConnected"],
  hasCard: ({ id }, offlineArray) =>
    checkOfflineOnlineStatus(offlineArray, RunStatus.running, id) === RunStatus.running,
  Panel: ElectricalMachinePanel,
});

/** Electrical machines, each with its meter and its last week. */
export const EnergyMeterMapView = (page: PageProps) => <StatusMapPage page={page} options={options} />;
