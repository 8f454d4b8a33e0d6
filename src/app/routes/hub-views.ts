import { genericThingCategories, TemplateId, type View } from "@/data/access";
import { ThingCategoryId as Category } from "@/data/records";
import type { PageKey } from "./page-keys";
import { viewsOfAnyThing, viewsOfConfiguration, viewsOfTemplate, type PagesOfViews } from "./views";

/** Kinds of things that have the same pages whatever the customer's template is. */
const viewsOfKind: Record<number, PagesOfViews | undefined> = {
  [Category.compressor]: viewsOfConfiguration.compressor,
  [Category.fuelTank]: { dashboard: "GeneratorDashboard" },
  [Category.electricalMachine]: viewsOfConfiguration.electrical_machines,
  [Category.environmentStation]: viewsOfConfiguration.environment_monitoring,
};

const onGeneratorMap: number[] = [Category.generator, Category.compressor, Category.fuelTank];

/** The page on which a partner sees a view of one kind of things of a customer with this template. */
export function pageOfView(view: string, thing_type: number, template_id?: number): PageKey | undefined {
  if (view === "map-view" && onGeneratorMap.includes(thing_type)) {
    return Number(template_id) === TemplateId.variant ? undefined : "GeneratorMapView";
  }
  const views = genericThingCategories.includes(thing_type)
    ? viewsOfAnyThing
    : thing_type === Category.generator
      ? viewsOfTemplate[Number(template_id)]
      : viewsOfKind[thing_type];
  return views?.[view as View];
}

/** What stands below a path of its own, for things of every kind. */
const sections = ["reports", "oem-reports", "trip-view"];

/** Does the hub have a page of this name, be it for one kind of things only? */
export function isHubView(view = "map-view"): boolean {
  const tables = [viewsOfAnyThing, ...Object.values(viewsOfTemplate), ...Object.values(viewsOfKind)];
  return sections.includes(view) || tables.some((views) => views?.[view as View]);
}
