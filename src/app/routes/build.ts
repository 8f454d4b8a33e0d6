import { pageSetOf, type PageSet } from "../access/customer-facts";
import type { AccessState } from "../access/state";
import { buildGenericDgRoutes } from "./generic";
import { buildLegacyDgRoutes } from "./legacy";
import { buildPlatformRoutes } from "./platform";
import { isServed, type PageRoute } from "./route";
import { buildStoreRoutes } from "./store";

const builders: Record<PageSet, (access: AccessState, windowWidth: number) => PageRoute[]> = {
  platform: buildPlatformRoutes,
  store: buildStoreRoutes,
  generic: buildGenericDgRoutes,
  legacy: buildLegacyDgRoutes,
};

interface Surroundings {
  /** The phone application is the rental store's. */
  isRentalStore?: boolean;
  windowWidth?: number;
}

/** The routes of the signed-in user, in the order in which they are tried. */
export function buildRoutes(
  access: AccessState,
  { isRentalStore, windowWidth = window.innerWidth }: Surroundings = {},
): PageRoute[] {
  const routes = builders[pageSetOf(access, isRentalStore)](access, windowWidth);
  for (const route of routes) {
    // What lies behind "More" is a menu, too.
    if (route.key === "MorePage" || route.key === "DgMorePage") {
      route.props = { ...route.props, isServed: (url) => isServed(routes, url) };
    }
  }
  return routes;
}
