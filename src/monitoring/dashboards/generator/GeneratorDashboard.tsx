import type { PageProps } from "@/data/access";
import { MachinesDashboard } from "../machines/MachinesDashboard";
import { generatorOptions } from "../../pieces/machines/generator-options";

/** Generators and their fuel tanks: the first page of most operators. */
export const GeneratorDashboard = (page: PageProps) => (
  <MachinesDashboard page={page} options={generatorOptions} />
);
