import { TemplateId } from "@/data/access/codes";
import { hasParameter } from "@/data/days/totals";
import type { Thing } from "@/data/records";

/** Which figures a generator set has to show; "full" are those of the customer's plan. */
export type GeneratorKind = "template21" | "template24" | "mechanicalWithFuel" | "mechanical" | "full";

export function generatorKindOf(thing: Thing, template_id: number | undefined): GeneratorKind {
  if (Number(template_id) === TemplateId.fuelTank) return "template21";
  if (Number(template_id) === TemplateId.variant) return "template24";
  if (thing.thing_details?.dg_parameter_type !== "mechanical") return "full";
  return hasParameter(thing, "fuel") ? "mechanicalWithFuel" : "mechanical";
}
