import type { PageProps } from "@/data/access";
import { ThingCategoryId as Category } from "@/data/records";
import { inFleet, StatusMapPage, TankerPanel } from "@/monitoring";
import { vehicleMap } from "./vehicle-map";

const options = vehicleMap("tanker-truck/map-view", [Category.tankerTruck], (panel) => (
  <TankerPanel {...panel} options={inFleet} />
));

/** Tanker trucks as they move, with their chambers and trips. */
export const VehicleTrackingMapView = (page: PageProps) => <StatusMapPage page={page} options={options} />;
