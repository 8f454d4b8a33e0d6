import { omit } from "es-toolkit";
import type { Thing } from "@/data/records";

/** All sets have the same card and the same switches here, whatever their controller is. */
export const prepareMachine = (thing: Thing): Thing => ({
  ...thing,
  thing_details: omit(thing.thing_details ?? {}, ["dg_parameter_type"]),
});
