import { isEmptyObject, mapValues } from "es-toolkit";
import type { PlanDetails } from "@/data/access";
import { isReportPlanned } from "@/reports/landing/tiles";
import type { PageKey } from "./page-keys";

/** The same paths below each of the given places. */
export const below = (places: string[], paths: string[]) =>
  places.flatMap((place) => paths.map((path) => place + path || "/"));

export const tableBelow = <Key extends PageKey>(places: string[], table: Record<Key, string[]>) =>
  mapValues(table, (paths) => below(places, paths));

/** Pages of users, devices and things stand below the same paths in every application. */
export const managementPaths = {
  UnassignedDevice: [
    "/devices/unassigned",
    "/devices/unassigned/:device_id/edit",
    "/devices/unassigned/:device_id/debug",
  ],
  AssignedDevice: ["/devices", "/devices/assigned", "/devices/assigned/:device_id/debug"],
  DeviceConfiguration: [
    "/devices/assigned/:station_id/configuration",
    "/devices/unassigned/:station_id/configuration",
  ],
  DeviceCommunication: [
    "/devices/assigned/:device_id/communication",
    "/devices/unassigned/:device_id/communication",
  ],
  DeviceCustomCommand: [
    "/devices/assigned/:device_id/custom-command",
    "/devices/unassigned/:device_id/custom-command",
  ],
  DeviceCalibration: [
    "/devices/assigned/:device_id/calibration",
    "/devices/assigned/:device_id/calibration/:form",
    "/devices/unassigned/:device_id/calibration",
    "/devices/unassigned/:device_id/calibration/:form",
  ],
  DeviceHealth: ["/devices/assigned/:device_id/health", "/devices/unassigned/:device_id/health"],
  ThingAdd: ["/things/add", "/customer/:customer_id/things/add"],
  ThingConfigure: [
    "/customers/:customer_id/applications/:application_id/things/:thing_id/configuration/:section",
  ],
  ThingDetails: ["/customers/:customer_id/applications/:application_id/things/:thing_id/thing-details"],
  ThingList: ["/things", "/things/list", "/things/:thing_id/devices/:device_id/debug"],
  TerritoryPage: ["/user-management/territory/view"],
  UsersManagement: [
    "/user-management",
    "/user-management/users/view",
    "/user-management/users/add",
    "/user-management/users/:user_id/view",
    "/user-management/users/:user_id/edit",
    "/user-management/roles/view",
    "/user-management/roles/add",
    "/user-management/roles/:role_id/edit",
  ],
  UserFullNotification: ["/user-notifications", "/notifications"],
  ServiceModule: ["/work-orders", "/work-orders/:id/details"],
  TripView: ["/trip-view", "/trip-view/trips", "/trip-view/daily"],
} satisfies Partial<Record<PageKey, string[]>>;

/** Reports stand below the application's "/reports". */
export const reportPaths = {
  ReportTemplates: ["/reports"],
  CustomReport: ["/reports/custom-reports"],
  SummaryReports: ["/reports/summary-reports"],
  DailyReports: ["/reports/template-reports"],
  CriticalReports: ["/reports/critical-trends-reports"],
  DgRunReports: ["/reports/dg-run-reports"],
  FaultReports: ["/reports/fault-reports"],
  FuelFillDrainReport: ["/reports/fuel-fill-drain", "/reports/dg-test-reports"],
  LifetimeReports: ["/reports/lifetime-reports"],
  YesterdayDailyFaultReport: ["/reports/yesterday-data-reports"],
  ParameterReports: ["/reports/parameter-reports"],
  FuelTankDailyReports: ["/reports/fuel-tank/daily-reports"],
  FuelTankSnapShotReports: ["/reports/fuel-tank/snapshot-reports"],
  FuelTankFillReport: ["/reports/fuel-tank-fill"],
  CompDailyReports: ["/reports/compressor/daily-reports"],
  CompDgRunReports: ["/reports/compressor/run-reports"],
  ElectricalMachinesDailyReport: ["/reports/electrical-machines/daily-reports"],
  ElectricalMachinesTripReports: ["/reports/electrical-machines/run-reports"],
  FleetDailyReports: ["/reports/fleet/daily-reports"],
  FleetTripReports: ["/reports/fleet/trip-reports"],
  FleetTripDetails: ["/reports/fleet/trip-reports/details"],
  TankerTruckFuelTankerDailyReports: ["/reports/tanker-truck/daily-reports"],
  TankerTruckVehicleDailyReports: ["/reports/vehicle/daily-reports"],
  TankerTruckFuelFilledDispenseReports: ["/reports/fuel-fill-dispense"],
  TankerTruckTripReports: ["/reports/tanker-truck/trip-reports"],
  TankerTruckTripDetails: ["/reports/tanker-truck/trip-reports/details"],
  FlowMeterDailyReport: ["/reports/flow-meter/daily-reports"],
  SMSSummaryReport: ["/reports/violation-summary-report"],
  AlertSubscriptionThingsReport: ["/reports/alert-delivery-summary-reports"],
  EnergyMeterDailyReport: ["/reports/energy-meter/daily-reports"],
  EnergyMeterAvailabilityReport: ["/reports/energy-meter/availability-reports"],
} satisfies Partial<Record<PageKey, string[]>>;

/** The reports that a plan offers; one that says nothing of reports has them all. */
export function plannedReports(plan?: PlanDetails): typeof reportPaths {
  const planned = plan?.reports;
  if (planned === undefined) return reportPaths;
  const hasReports = planned && !isEmptyObject(planned);
  return mapValues(reportPaths, (paths) =>
    paths.filter((path) => hasReports && isReportPlanned(planned, path.replace("/reports/", ""))),
  );
}
