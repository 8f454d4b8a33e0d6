import { matchPath } from "react-router";
import type { PageProps, RouteProps } from "@/data/access";
import { isWiderThanPhone } from "@/data/screen";
import { isHubView } from "./hub-views";
import type { PageKey } from "./page-keys";

/** One path pattern and the page that it shows; ":name" stands for any one segment. */
export interface PageRoute {
  path: string;
  /** False for a page that also serves every path below its own. */
  exact: boolean;
  /** The page; routes with the same key share one instance. */
  key: PageKey;
  /** What the page receives besides the props that every page has. */
  props?: Partial<PageProps>;
}

/** Pages and the paths that show them. The first match wins, so the order matters. */
export type PathTable = Partial<Record<PageKey, string[]>>;

interface TableOptions {
  windowWidth: number;
  /** Pages that also serve every path below their own. */
  prefixKeys?: PageKey[];
  /** The only page that the user may see. */
  only?: PageKey;
}

/** The routes of a table, in its order. */
export function routesOf(
  table: PathTable,
  { windowWidth, prefixKeys = [], only }: TableOptions,
): PageRoute[] {
  return (Object.entries(table) as [PageKey, string[]][]).flatMap(([name, paths]) => {
    // A wide window shows the details of a thing beside the list.
    const key = name === "ThingDetails" && isWiderThanPhone(windowWidth) ? "ThingList" : name;
    if (only && key !== only) return [];
    return paths.map((path) => ({ path, exact: !prefixKeys.includes(name), key }));
  });
}

/** Tells most routes apart without their patterns, which take a phone a while. */
const mayMatch = ({ path }: PageRoute, pathname: string) =>
  pathname.toLowerCase().startsWith(path.replace(/\/?(:.*)?$/, "").toLowerCase());

export function matchRoute(
  routes: PageRoute[],
  pathname: string,
): { route: PageRoute; match: RouteProps["match"] } | undefined {
  for (const route of routes) {
    if (!mayMatch(route, pathname)) continue;
    const found = matchPath({ path: route.path, end: route.exact }, pathname);
    if (found) return { route, match: { path: route.path, url: found.pathnameBase, params: found.params } };
  }
  return undefined;
}

/** Does a page of the set serve this address? The views hub does only when it has a page for the view. */
export function isServed(routes: PageRoute[], url: string): boolean {
  const found = matchRoute(routes, url.replace(/[?#].*$/, ""));
  if (found?.route.key === "DgInIotPages") return isHubView(found.match.params["page_name"]);
  return found !== undefined;
}
