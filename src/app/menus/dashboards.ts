import { viewDataAccess, viewerOf } from "@/data/access";
import type { AccessState } from "../access/state";
import { holds } from "./menu";

/**
 * The dashboard with which a partner's phone opens, or an empty text. Things have one only where
 * `applicationDashboard` says that some of them do.
 */
export function getDashboardPath(access: AccessState, applicationDashboard = false): string {
  if (viewerOf(access).side === "owner") return "iot-dashboard";
  const features = access.enabled_features;
  if (holds(features, "ThingsRental:ThingsRental")) return "rent-dashboard";
  if (holds(features, "Dashboard:Dashboard")) return "iot-dashboard";
  return applicationDashboard && viewDataAccess(access) ? "application-dashboard" : "";
}
