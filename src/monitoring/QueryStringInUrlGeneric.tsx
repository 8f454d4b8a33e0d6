import { lazy, Suspense } from "react";
import type { PageProps } from "@/data/access";
import { Loading } from "@/kit/feedback/Loading";

const GenericPanelView = lazy(async () => ({
  default: (await import("./dashboards/panel-views/generic/GenericPanelView")).GenericPanelView,
}));
const GenericMapView = lazy(async () => ({
  default: (await import("./maps/generic/GenericMapView")).GenericMapView,
}));

/** The views of all things of a customer, which share their filters: the path says which one is shown. */
export const QueryStringInUrlGeneric = (page: PageProps) => (
  <Suspense fallback={<Loading show_logo={page.loading_logo} />}>
    {page.location.pathname.includes("map-view") ? (
      <GenericMapView {...page} />
    ) : (
      <GenericPanelView {...page} />
    )}
  </Suspense>
);
