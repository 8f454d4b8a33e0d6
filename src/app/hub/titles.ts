import { type PageProps, viewerOf } from "@/data/access";
import { isPhone } from "@/data/screen";

/** A page that the title of another one offers. */
export interface PageTitle {
  key: string;
  title: string;
  /** Name of one of the kit's icons. */
  icon_type?: string;
}

const views: PageTitle[] = [
  { key: "map-view", title: "Map View", icon_type: "environment" },
  { key: "detailed-view", title: "Detailed View", icon_type: "fund" },
  { key: "real-time", title: "Real Time", icon_type: "desktop" },
  { key: "panel-view", title: "Panel View", icon_type: "minus-square" },
  { key: "asset-dashboard", title: "Asset Dashboard" },
  { key: "trip-view", title: "Trip View", icon_type: "profile" },
];
const partnerReports: PageTitle = { key: "oem-reports", title: "Partner Reports", icon_type: "file-text" };
const dashboard: PageTitle = { key: "dashboard", title: "Dashboard", icon_type: "layout" };
const reports: PageTitle = { key: "reports", title: "Reports", icon_type: "file-text" };

/** Pages that bring their own filters, or none. */
export const hasNoFilters = (page_name: string) => page_name === "oem-reports" || page_name === "trip-view";

type Props = Pick<PageProps, "application_id" | "clubbed" | "supportedViewsPage" | "viewDataAccess">;

/** The pages among which the user can change from this one; a page that is not there is none of the hub's. */
export function getPages(page_name: string, props: Props, windowWidth = window.innerWidth): PageTitle[] {
  const isPartner = viewerOf(props).side !== "owner";
  if (isPartner && isPhone(windowWidth) && ["reports", "oem-reports"].includes(page_name)) {
    return props.viewDataAccess?.()
      ? [partnerReports, { ...reports, title: "Things Reports" }]
      : [partnerReports];
  }
  if (props.clubbed || page_name === "dashboard") return [dashboard];
  if (page_name === "reports") return [reports];
  if (page_name === "oem-reports") return [partnerReports];
  if (isPartner && props.supportedViewsPage) {
    return views.filter(({ key }) => props.supportedViewsPage!(key) !== false);
  }
  return views.filter(({ key }) => key !== "trip-view");
}
