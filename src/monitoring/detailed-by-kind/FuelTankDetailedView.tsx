import type { PageProps } from "@/data/access";
import { fuelTankHeader } from "../one-thing/kinds";
import { OneThingPage } from "../one-thing/OneThingPage";
import type { OneThingOptions } from "../one-thing/options";
import { GeneratorDetailedView } from "../pieces/generator-view/GeneratorDetailedView";
import { fuelTankView } from "./views";
import "./fuel-tank.css";

const options: OneThingOptions = { id: "dg_fuel_sensor", view: "detailed-view", header: fuelTankHeader };

/** One generator that is watched through the sensor in its tank. */
export const FuelTankDetailedView = (page: PageProps) => (
  <OneThingPage page={page} options={options}>
    {(subject) => <GeneratorDetailedView {...subject} optionsOf={fuelTankView} />}
  </OneThingPage>
);
