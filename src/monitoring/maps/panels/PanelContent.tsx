import { createElement, type ComponentType } from "react";
import { isPellmoraThing } from "@/data/categories";
import { ThingCategoryId as Category } from "@/data/records";
import { GensetStatus } from "../../pieces/generator-view/genset-status/GensetStatus";
import type { MapPanelProps } from "../panel-props";
import { FleetPanel } from "../vehicles/FleetPanel";
import { TankerPanel } from "../vehicles/TankerPanel";
import { AirQualityPanel } from "./AirQualityPanel";
import { ChannelPanel } from "./ChannelPanel";
import { FuelTankPanel } from "./FuelTankPanel";
import { MapDgPanel } from "./MapDgPanel";
import { isPollution } from "./pollution";
import { PollutionPanel } from "./PollutionPanel";

const panels: Record<number, ComponentType<MapPanelProps> | undefined> = {
  [Category.generator]: MapDgPanel,
  [Category.fuelTank]: FuelTankPanel,
  [Category.tankerTruck]: TankerPanel,
  [Category.vehicle]: FleetPanel,
  [Category.electricVehicle]: FleetPanel,
};

function panelOf({ thing, page: { vendor_id } }: MapPanelProps): ComponentType<MapPanelProps> {
  if (isPellmoraThing(thing.category, vendor_id)) return AirQualityPanel;
  return isPollution(thing, vendor_id) ? PollutionPanel : (panels[thing.category] ?? ChannelPanel);
}

/** The panel of a thing of any kind. */
export function PanelContent(props: MapPanelProps) {
  const { thing, row, isNarrow } = props;
  return (
    <>
      {isNarrow && <GensetStatus thing={thing} row={row} />}
      {createElement(panelOf(props), props)}
    </>
  );
}
