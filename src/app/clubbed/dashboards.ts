import { type PageProps, viewerOf } from "@/data/access";
import type { PageTitle } from "../hub/titles";
import type { PageKey } from "../routes";

interface ClubbedDashboard extends PageTitle {
  name: PageKey;
}

type Props = Pick<PageProps, "application_id" | "enabled_features" | "viewDataAccess" | "supportedViewsPage">;

/** The dashboards that the user has, in the order in which they are offered. */
export function getPagesMap(props: Props): ClubbedDashboard[] {
  const { enabled_features } = props;
  const isOwner = viewerOf(props).side === "owner";
  const hasThings =
    props.viewDataAccess?.() && props.supportedViewsPage && props.supportedViewsPage("dashboard") !== false;
  const all = [
    {
      key: "rent-dashboard",
      title: "Order Dashboard",
      name: "RentalDashboard",
      isOffered: !isOwner && enabled_features.includes("ThingsRental:ThingsRental"),
    },
    {
      key: "iot-dashboard",
      title: "OEM Dashboard",
      name: "Dashboard",
      isOffered: isOwner || enabled_features.includes("Dashboard:Dashboard"),
    },
    {
      key: "application-dashboard",
      title: "Things Dashboard",
      name: "DgInIotPages",
      isOffered: isOwner || hasThings,
    },
  ] as const;
  return all.flatMap(({ isOffered, ...dashboard }) => (isOffered ? [dashboard] : []));
}
