import type { PageProps } from "@/data/access";
import { plainPage } from "../../../pieces/machines/plain-page";
import { FuelPanelCard } from "../../../pieces/panel-card/FuelPanelCard";
import { MachinePanels } from "./MachinePanels";
import { NEVER, type PanelViewOptions } from "./options";

const options: PanelViewOptions = {
  states: ["Running", "Switch off", "Offline"],
  panel: {
    level: "smoothed",
    estimate: "always",
    countsEveryRun: true,
    lastRun: ["rnhr", "fuel_consumption"],
    lastRunPeriod: { pattern: "DD MMM, HH:mm", onlyEndTime: true },
    neverRan: NEVER,
    neverReceived: NEVER,
    hidesZeroFuel: true,
  },
  Card: FuelPanelCard,
};

/** Generators that are watched through the sensor in their tank. */
export const PanelViewTemplate21 = (page: PageProps) => (
  <MachinePanels page={plainPage(page)} options={options} />
);
