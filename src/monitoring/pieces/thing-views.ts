import ClockCircleOutlined from "@ant-design/icons/ClockCircleOutlined";
import LayoutOutlined from "@ant-design/icons/LayoutOutlined";
import type { PageProps } from "@/data/access";
import { getPagePath } from "@/data/page-paths";
import type { Thing } from "@/data/records";

/** The views of one thing that cards and panels lead to. */
export const thingViews = [
  { view: "detailed-view", name: "Detailed View", Icon: LayoutOutlined },
  { view: "real-time", name: "Analog View", Icon: ClockCircleOutlined },
] as const;

/** Whether the user has that view, or report, of the thing: partners have some views for some kinds of things only. */
export function hasThingView(page: PageProps, view: string, thing: Thing, isGeneric = false): boolean {
  const isView = !view.startsWith("reports/");
  if (page.dg_in_iot_mode && isView && page.supportedViewsPage?.(view, [thing.category]) === false) {
    return false;
  }
  return page.isServed?.(getPagePath(page, view, isGeneric)) !== false;
}
