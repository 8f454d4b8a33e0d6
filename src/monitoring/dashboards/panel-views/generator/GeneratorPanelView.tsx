import type { PageProps } from "@/data/access";
import { ThingCategoryId } from "@/data/records";
import { GeneratorPanelCard } from "../../../pieces/panel-card/GeneratorPanelCard";
import { MachinePanels } from "./MachinePanels";
import { A_MINUTE, NEVER, type PanelViewOptions } from "./options";

export const generatorPanels: PanelViewOptions = {
  states: ["Running", "Stopped", "Not Connected"],
  hasCard: (thing) => thing.category !== ThingCategoryId.fuelTank,
  flushEvery: A_MINUTE,
  fuel: "always",
  panel: {
    level: "sensor",
    estimate: "always",
    lastRun: ["rnhr", "fuel_consumption", "enrg", "load_percentage"],
    neverRan: NEVER,
    neverReceived: NEVER,
    hidesZeroFuel: true,
  },
  Card: GeneratorPanelCard,
  hasUpkeep: true,
};

/** Every generator of a customer as a card. */
export const GeneratorPanelView = (page: PageProps) => (
  <MachinePanels page={page} options={generatorPanels} />
);
