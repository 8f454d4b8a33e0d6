import { pageSetOf, type PageSet } from "../access/customer-facts";
import type { AccessState } from "../access/state";
import { buildGenericDgRoutes } from "./generic";
import { buildLegacyDgRoutes } from "./one-kind";
import { buildPlatformRoutes } from "./platform";
import type { PageRoute } from "./route";
import { buildStoreRoutes } from "./store";

const builders: Record<PageSet, (access: AccessState, windowWidth: number) => PageRoute[]> = {
  platform: buildPlatformRoutes,
  store: buildStoreRoutes,
  generic: buildGenericDgRoutes,
  oneKind: buildLegacyDgRoutes,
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
  return builders[pageSetOf(access, isRentalStore)](access, windowWidth);
}
