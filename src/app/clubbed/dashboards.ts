import type { PageProps } from "@/data/access";
import type { PageTitle } from "../hub/titles";
import { isPlatformOwner } from "../hub/viewer";
import { isViewBuilt, pages, type PageLoader } from "../routes";

interface ClubbedDashboard extends PageTitle {
  load: PageLoader;
}

type Props = Pick<PageProps, "application_id" | "enabled_features" | "viewDataAccess" | "supportedViewsPage">;

/** The dashboards that the user has, in the order in which they are offered. */
export function getPagesMap(props: Props): ClubbedDashboard[] {
  const { enabled_features } = props;
  const isOwner = isPlatformOwner(props);
  const hasThings =
    props.viewDataAccess?.() && props.supportedViewsPage && props.supportedViewsPage("dashboard") !== false;
  const all = [
    {
      key: "rent-dashboard",
      title: "Order Dashboard",
      load: pages.RentalDashboard,
      isOffered: !isOwner && enabled_features.includes("ThingsRental:ThingsRental"),
    },
    {
      key: "iot-dashboard",
      title: "OEM Dashboard",
      load: pages.Dashboard,
      isOffered: isOwner || enabled_features.includes("Dashboard:Dashboard"),
    },
    {
      key: "application-dashboard",
      title: "Things Dashboard",
      load: isViewBuilt("dashboard") ? pages.DgInIotPages : undefined,
      isOffered: isOwner || hasThings,
    },
  ];
  return all.flatMap(({ isOffered, load, ...dashboard }) =>
    isOffered && load ? [{ ...dashboard, load }] : [],
  );
}
