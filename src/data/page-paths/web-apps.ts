import type { Id } from "../requests/endpoint";
import { settings } from "../settings";

/**
 * A customer's web application, by the application's name or slug. Some applications stand on web hosts of their
 * own; where the deployment names none, the address is one of this host.
 */
export function addressOf(application: string, client_id: Id): string {
  const slug = application.toLowerCase().replace(/\s+/g, "-");
  if (slug === "flood-monitoring") return settings.FLOOD_WEB_APP_URL;
  const host =
    slug === "pollution-monitoring" ? settings.POLLUTION_WEB_APP_URL : settings.PLATFORM_WEB_APP_URL;
  // The generators' application is also called by the product's name.
  const segment = slug === "kelvra" ? "dg-monitoring" : encodeURIComponent(slug);
  // Without the "/" at its end the page looks for its files one folder too high.
  return `${host}/enterprise/${client_id}/${segment}/`;
}

/** Where a customer's things lead to. Those of air-quality stations share one entrance. */
export const portalOf = (slug: string, client_id: Id) =>
  slug === "pollution-monitoring" ? settings.POLLUTION_WEB_APP_URL : addressOf(slug, client_id);
