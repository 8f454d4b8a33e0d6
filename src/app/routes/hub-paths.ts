import { managementPaths, reportPaths, tableBelow } from "./paths";
import { matchRoute, routesOf, type PathTable } from "./route";

/** The pages of the views hub that don't depend on the kind of things: reports and trips. */
const paths = {
  ...reportPaths,
  TripView: [...managementPaths.TripView, "/oem-reports/trips"],
  PartnerReportTemplates: ["/oem-reports"],
  AlertsSubscriptionCustomers: ["/oem-reports/alert-delivery-report", "/trip-view/alert-delivery-report"],
} satisfies PathTable;

/** The report or trip page at an address below the hub's own place, such as "/iot-platform/dg-monitoring". */
export const matchHubPath = (place: string, pathname: string) =>
  matchRoute(routesOf(tableBelow([place], paths), { windowWidth: window.innerWidth }), pathname);
