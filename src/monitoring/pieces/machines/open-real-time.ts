import type { PageProps } from "@/data/access";
import { getPagePath } from "@/data/page-paths";
import { isWiderThanPhone } from "@/data/screen";
import { phone } from "@/phone";

/** Where there is room for both, a machine's dials open beside the list; the phone's app has one window only. */
export function openRealTime(page: PageProps, thing_id: number, origin = ""): void {
  const path = getPagePath(page, `real-time?${origin}thing_id=${thing_id}`);
  if (isWiderThanPhone() && phone.platform === "browser") window.open(`#${path}`, "_blank");
  else page.history.push(path);
}
