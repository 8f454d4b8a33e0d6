import type { PageProps } from "@/data/access";
import { plainPage } from "../../../pieces/machines/plain-page";
import { prepareMachine } from "../../../pieces/machines/template-24";
import { generatorPanels } from "./GeneratorPanelView";
import { MachinePanels } from "./MachinePanels";
import type { PanelViewOptions } from "./options";

const options: PanelViewOptions = {
  ...generatorPanels,
  hasCard: undefined,
  prepare: prepareMachine,
  fuel: "never",
  panel: { ...generatorPanels.panel, level: "smoothed", estimate: "never" },
  is_fuel_remove: true,
};

/** Generators with what they run and produce. */
export const PanelViewTemplate24 = (page: PageProps) => (
  <MachinePanels page={plainPage(page)} options={options} />
);
