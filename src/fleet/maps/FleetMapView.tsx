import type { PageProps } from "@/data/access";
import { ThingCategoryId as Category } from "@/data/records";
import { FleetPanel, inFleet, StatusMapPage } from "@/monitoring";
import { vehicleMap } from "./vehicle-map";

const options = vehicleMap("fleet/map-view", [Category.vehicle, Category.electricVehicle], (panel) => (
  <FleetPanel {...panel} options={inFleet} />
));

/** Vehicles as they move, with their fuel or battery and their trips. */
export const FleetMapView = (page: PageProps) => <StatusMapPage page={page} options={options} />;
