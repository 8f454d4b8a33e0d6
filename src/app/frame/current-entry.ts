import type { MenuEntry } from "@/data/access";
import { matchRoute, type PageRoute } from "../routes";

/** The menu entry that the shown page belongs to, and the line below it when the entry has lines. */
export interface CurrentEntry {
  key: string;
  lineKey?: string;
}

const pathOf = (url: string) => url.replace(/[?#].*$/, "").replace(/\/$/, "");

/** Whole segments only: "/things" is a part of "/things/12", and none of "/things-report". */
const isWithin = (url: string, pathname: string) => `${pathname}/`.includes(`${pathOf(url)}/`);

/**
 * The first entry whose address is a part of the page's. A page also belongs to an entry that
 * leads to the same page by another address, as on the landing page.
 */
export function findCurrentEntry(
  entries: MenuEntry[],
  pathname: string,
  routes: PageRoute[],
): CurrentEntry | undefined {
  const targets = entries.flatMap(({ key, url, submenu_items }) =>
    submenu_items
      ? submenu_items.map((line) => ({ url: line.url, entry: { key, lineKey: line.key } }))
      : [{ url, entry: { key } }],
  );
  const pageAt = (address: string) => matchRoute(routes, pathOf(address) || "/")?.route.key;
  const page = pageAt(pathname);
  // A partner's own reports, territories, unassigned devices, a customer's things and the dashboards that
  // a phone has on one page have paths of their own, but no entry.
  const place = pathname
    .replace("/rent-dashboard", "/order-dashboard")
    .replace("/iot-dashboard", "/dashboard")
    .replace("/application-dashboard", "/dg-monitoring/dashboard")
    .replace("/partner-reports/", "/reports/")
    .replace("/user-management/territory/", "/user-management/users/")
    .replace("/devices/unassigned", "/devices/assigned")
    .replace(/\/customers?\/\d+(\/applications\/\d+)?(?=\/(things|rental-assets)\/)/, "");
  const found =
    targets.find(({ url }) => isWithin(url, place)) ??
    (page && targets.find(({ url }) => pageAt(url) === page));
  return found?.entry;
}

/**
 * The entry of the phone's bar that the page belongs to. One entry there stands for a whole group of the
 * side menu, and what else only the side menu has is behind "More". The view of one thing belongs to the first.
 */
export function findPhoneEntry(
  bar: MenuEntry[],
  side: MenuEntry[],
  pathname: string,
  routes: PageRoute[],
): CurrentEntry | undefined {
  const onBar = (wanted?: string) => bar.find(({ key }) => key === wanted);
  const beside = findCurrentEntry(side, pathname, routes);
  const own = onBar(beside?.key) ?? findCurrentEntry(bar, pathname, routes);
  if (own) return own;
  if (!beside) return bar[0];
  return onBar(beside.key === "panel-view" ? "map-view" : beside.key) ?? onBar("more");
}
