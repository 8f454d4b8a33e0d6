import type { Id } from "../requests/endpoint";
import { settings } from "../settings";

/** Some applications stand on web hosts of their own. */
export function addressOf(name: string, client_id: Id): string {
  const segment = name.toLowerCase().replace(/\s+/g, "-");
  if (segment === "flood-monitoring") return settings.FLOOD_WEB_APP_URL;
  const host =
    segment === "pollution-monitoring" ? settings.POLLUTION_WEB_APP_URL : settings.PLATFORM_WEB_APP_URL;
  return `${host}/enterprise/${client_id}/${segment}/`;
}
