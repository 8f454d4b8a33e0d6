import { ThingCategoryId as Category, type ThingCategory } from "../records";

/** The categories of things, where the platform doesn't send a list of its own. Copy before changing. */
export const baseThingCategories: readonly ThingCategory[] = [
  {
    id: Category.generator,
    name: "DG Set",
    parent_id: 0,
    status_options: ["Online", "Offline", "Running", "Stopped"],
    pages: {
      map: {},
      real_time: [],
      panel: { real_time_parameters: [] },
      detailed_view: {},
      assetDashboard: {},
    },
    threshold: true,
    is_data_availability: true,
    is_thing_details: true,
  },
];
