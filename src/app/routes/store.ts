import type { AccessState } from "../access/state";
import { routesOf, type PageRoute, type PathTable } from "./route";

const storePaths: PathTable = {
  Home: ["/", "/store/home"],
  Bookings: ["/store/bookings", "/store/bookings/details"],
  AccountDetails: ["/store/account", "/store/account/edit/:section"],
  HelpDesk: ["/store/help"],
};

/** The pages of riders in the rental store. */
export const buildStoreRoutes = (_access: AccessState, windowWidth: number): PageRoute[] =>
  routesOf(storePaths, { windowWidth });
