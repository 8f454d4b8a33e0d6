import type { PageProps } from "@/data/access";
import { FleetDashboard } from "../fleet/FleetDashboard";
import { generatorOptions } from "./options";

/** Generators and their fuel tanks: the first page of most operators. */
export const GeneratorDashboard = (page: PageProps) => (
  <FleetDashboard page={page} options={generatorOptions} />
);
