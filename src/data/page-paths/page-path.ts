import { type PageProps, viewerOf } from "../access";
import type { HostProps } from "./hub-props";

/** Ends the views hub's own part of a query; what follows is the page's. */
export const HUB_MARKER = "&end_iot_views=1";

type PathProps = HostProps &
  Pick<PageProps, "application_id" | "client_id" | "logged_in_user_client_id"> & {
    location?: Pick<PageProps["location"], "pathname" | "search">;
  };

function hubPath({ location, new_partner_reports }: PathProps, page: string): string {
  const prefix = location?.pathname.includes("/kelvra-x") ? "/kelvra-x" : "/iot-platform";
  // Pages put their own query before the hub's; only the hub's goes along.
  const upToMarker = location?.search.split(HUB_MARKER)[0] ?? "";
  const query = upToMarker && upToMarker.slice(upToMarker.lastIndexOf("?")) + HUB_MARKER;
  return `${prefix}${new_partner_reports ? "/" : "/dg-monitoring/"}${page}${query}`;
}

/**
 * The path of a page under the prefix of the application that shows it. Inside the views hub the
 * hub's query follows the page's own with a second "?": `readQuery` reads both.
 */
export function getPagePath(props: PathProps, page = "", generic = false): string {
  const { side, isAtHome } = viewerOf(props);
  if (props.dg_in_iot_mode) return hubPath(props, page);
  if (side === "owner") return `/kelvra-x/${page}`;
  if (side === "partner") return `/iot-platform/${page}`;
  if (isAtHome) return `/${page}`;
  return `/dg-monitoring/${generic ? "generic/" : ""}${page}`;
}
