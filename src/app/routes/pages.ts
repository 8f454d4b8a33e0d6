/*
 * Maps each page key to a function that imports the page's module on demand and resolves to the
 * component itself, not to the module. `pageComponent` takes such a loader and wraps the result in
 * the `default` object that `lazy` expects. It also uses the loader as the key of its cache and
 * reads its `name`, which the language takes from the property the arrow function is written
 * under. So a loader has to be one lasting function written directly as a property: one made anew
 * for each render would give a new component each time, and one returned by a helper would lose
 * its name.
 */
import type { JSXElementConstructor } from "react";
import type { PageProps } from "@/data/access";
import type { PageKey } from "./page-keys";

/**
 * How each page's code is fetched, which happens when the page is first shown. Only `LoadedPage`
 * imports this: with the names of all those files it is too heavy for the sign-in screen.
 */
export const pages: Record<PageKey, () => Promise<JSXElementConstructor<PageProps>>> = {
  // The path in `import()` is a literal so that a bundler can find the module and split it from
  // the main code; a path built from the key would hide it. `then` picks the named export, and a
  // failed import skips that step and rejects the loader's promise.
  DgInIotPages: () => import("../hub/DgInIotPages").then((module) => module.DgInIotPages),
  DashboardClubbed: () => import("../clubbed/DashboardClubbed").then((module) => module.DashboardClubbed),
  MorePage: () => import("../more/MorePage").then((module) => module.MorePage),
  DgMorePage: () => import("../more/DgMorePage").then((module) => module.DgMorePage),
  // Serves more than generators: `pageOfView` also returns this key as the dashboard of fuel
  // tanks, so thing type 71 with template 17 ends here.
  GeneratorDashboard: () =>
    import("@/monitoring/dashboards/generator/GeneratorDashboard").then(
      (module) => module.GeneratorDashboard,
    ),
  // Chosen by the kind of thing and not by the template: compressors get it with template 17 and
  // with 24 alike.
  CompressorDashboard: () =>
    import("@/monitoring/dashboards/compressor/CompressorDashboard").then(
      (module) => module.CompressorDashboard,
    ),
  // In the hub this is the dashboard of generators whose customer has template 21. Things of the
  // fuel tank kind get `GeneratorDashboard` instead.
  FuelTankDashboard: () =>
    import("@/monitoring/dashboards/fuel-tank/FuelTankDashboard").then((module) => module.FuelTankDashboard),
  // Belongs to the set for generators under template 24, with the panel, detailed and real-time
  // entries of the same number. `pageOfView` returns no map for that template.
  DashboardTemplate24: () =>
    import("@/monitoring/dashboards/template-24/DashboardTemplate24").then(
      (module) => module.DashboardTemplate24,
    ),
  // Reached through the `asset-dashboard` view, which `liveViews` drops for customers with one
  // kind of things. In the hub, vehicles have it, and so do generators with template 17.
  GenericAssetDashboard: () =>
    import("@/monitoring/dashboards/asset-dashboard/GenericAssetDashboard").then(
      (module) => module.GenericAssetDashboard,
    ),
  GenericDetailedView: () =>
    import("@/monitoring/detailed-view/GenericDetailedView").then((module) => module.GenericDetailedView),
  GenericRealTime: () =>
    import("@/monitoring/real-time/GenericRealTime").then((module) => module.GenericRealTime),
  // Not a fallback for other templates: generators with template 19 or 21 get no real-time page
  // from `pageOfView`.
  RealTimeViewTemplate17: () =>
    import("@/monitoring/real-time/RealTimeViewTemplate17").then((module) => module.RealTimeViewTemplate17),
  RealTimeViewTemplate24: () =>
    import("@/monitoring/real-time/RealTimeViewTemplate24").then((module) => module.RealTimeViewTemplate24),
  // Found by the kind of thing, electrical machines, so it is returned even when the customer's
  // template is undefined.
  MainsRealTimeView: () =>
    import("@/monitoring/real-time/MainsRealTimeView").then((module) => module.MainsRealTimeView),
  DetailedViewTemplate17: () =>
    import("@/monitoring/detailed-by-kind/DetailedViewTemplate17").then(
      (module) => module.DetailedViewTemplate17,
    ),
  DetailedViewTemplate24: () =>
    import("@/monitoring/detailed-by-kind/DetailedViewTemplate24").then(
      (module) => module.DetailedViewTemplate24,
    ),
  CompressorDetailedView: () =>
    import("@/monitoring/detailed-by-kind/CompressorDetailedView").then(
      (module) => module.CompressorDetailedView,
    ),
  // Goes with `FuelTankDashboard` as the detailed view of generators under template 21.
  FuelTankDetailedView: () =>
    import("@/monitoring/detailed-by-kind/FuelTankDetailedView").then(
      (module) => module.FuelTankDetailedView,
    ),
  // The detailed view of generators under template 19. Their dashboard, map and panel are the same
  // pages as under template 17.
  CellTowerDetailedView: () =>
    import("@/monitoring/detailed-by-kind/cell-tower/CellTowerDetailedView").then(
      (module) => module.CellTowerDetailedView,
    ),
  // Customers with one kind of things have this panel at `/panel-view` whatever their template,
  // unless they are multi-site, when `SitePanelView` takes that address. In the hub the template
  // does count: 21 and 24 lead to panels of their own.
  GeneratorPanelView: () =>
    import("@/monitoring/dashboards/panel-views/generator/GeneratorPanelView").then(
      (module) => module.GeneratorPanelView,
    ),
  PanelViewTemplate24: () =>
    import("@/monitoring/dashboards/panel-views/generator/PanelViewTemplate24").then(
      (module) => module.PanelViewTemplate24,
    ),
  PanelViewTemplate21: () =>
    import("@/monitoring/dashboards/panel-views/generator/PanelViewTemplate21").then(
      (module) => module.PanelViewTemplate21,
    ),
  GenericPanelView: () =>
    import("@/monitoring/dashboards/panel-views/generic/GenericPanelView").then(
      (module) => module.GenericPanelView,
    ),
  // Shared by generators, compressors and fuel tanks. `pageOfView` returns it before it consults a
  // view table, so even a template without views gets this map; the variant template is the
  // exception and gets none.
  GeneratorMapView: () =>
    import("@/monitoring/maps/generator/GeneratorMapView").then((module) => module.GeneratorMapView),
  GenericMapView: () =>
    import("@/monitoring/maps/generic/GenericMapView").then((module) => module.GenericMapView),
  VehicleTrackingMapView: () =>
    import("@/fleet/maps/VehicleTrackingMapView").then((module) => module.VehicleTrackingMapView),
  FleetMapView: () => import("@/fleet/maps/FleetMapView").then((module) => module.FleetMapView),
  // Electrical machines aren't in `onGeneratorMap`, so their map comes from the table of their own
  // kind, which names this page.
  EnergyMeterMapView: () =>
    import("@/energy/maps/EnergyMeterMapView").then((module) => module.EnergyMeterMapView),
  MultiChannelEnergyMapView: () =>
    import("@/energy/maps/MultiChannelEnergyMapView").then((module) => module.MultiChannelEnergyMapView),
  // Where this is the customer's dashboard, the route table adds `/dashboard/:id/details` to its
  // addresses. The same component therefore has to cope with an address that carries an id and
  // with one that doesn't.
  DeliveryTrackingDashboard: () =>
    import("@/fleet/deliveries/DeliveryTrackingDashboard").then((module) => module.DeliveryTrackingDashboard),
  QueryStringInUrlGeneric: () =>
    import("@/monitoring/QueryStringInUrlGeneric").then((module) => module.QueryStringInUrlGeneric),
  DailyReports: () => import("@/reports/generator/DailyReports").then((module) => module.DailyReports),
  YesterdayDailyFaultReport: () =>
    import("@/reports/generator/YesterdayDailyFaultReport").then(
      (module) => module.YesterdayDailyFaultReport,
    ),
  FaultReports: () => import("@/reports/generator/FaultReports").then((module) => module.FaultReports),
  LifetimeReports: () =>
    import("@/reports/generator/LifetimeReports").then((module) => module.LifetimeReports),
  SummaryReports: () => import("@/reports/generator/SummaryReports").then((module) => module.SummaryReports),
  CriticalReports: () =>
    import("@/reports/generator/CriticalReports").then((module) => module.CriticalReports),
  FuelFillDrainReport: () =>
    import("@/reports/generator/FuelFillDrainReport").then((module) => module.FuelFillDrainReport),
  FuelTankFillReport: () =>
    import("@/reports/assets/tanks/FuelTankFillReport").then((module) => module.FuelTankFillReport),
  // Key and export differ here. The component is `ComplianceViolationReport`, but routes use the
  // key, and the page is noted in the document as `SMSSummaryReport`, because that name comes from
  // the loader. A search for the component's name alone misses those uses.
  SMSSummaryReport: () =>
    import("@/reports/assets/violations/ComplianceViolationReport").then(
      (module) => module.ComplianceViolationReport,
    ),
  ParameterReports: () =>
    import("@/reports/generator/ParameterReports").then((module) => module.ParameterReports),
  DgRunReports: () => import("@/reports/generator/DgRunReports").then((module) => module.DgRunReports),
  CompDailyReports: () =>
    import("@/reports/generator/CompDailyReports").then((module) => module.CompDailyReports),
  CompDgRunReports: () =>
    import("@/reports/generator/CompDgRunReports").then((module) => module.CompDgRunReports),
  // Shares its module with the next key. Once either is loaded, the other's import is answered
  // from the loaded module, yet each key keeps a component of its own, since the cache goes by
  // loader.
  FleetTripDetails: () =>
    import("@/reports/assets/one-trip/TripDetails").then((module) => module.FleetTripDetails),
  TankerTruckTripDetails: () =>
    import("@/reports/assets/one-trip/TripDetails").then((module) => module.TankerTruckTripDetails),
  ElectricalMachinesTripReports: () =>
    import("@/reports/assets/trips/ElectricalMachinesTripReports").then(
      (module) => module.ElectricalMachinesTripReports,
    ),
  FleetTripReports: () =>
    import("@/reports/assets/trips/FleetTripReports").then((module) => module.FleetTripReports),
  TankerTruckTripReports: () =>
    import("@/reports/assets/trips/TankerTruckTripReports").then((module) => module.TankerTruckTripReports),
  FleetDailyReports: () =>
    import("@/reports/assets/vehicles/FleetDailyReports").then((module) => module.FleetDailyReports),
  TankerTruckVehicleDailyReports: () =>
    import("@/reports/assets/vehicles/TankerTruckVehicleDailyReports").then(
      (module) => module.TankerTruckVehicleDailyReports,
    ),
  FuelTankDailyReports: () =>
    import("@/reports/assets/tanks/FuelTankDailyReports").then((module) => module.FuelTankDailyReports),
  FuelTankSnapShotReports: () =>
    import("@/reports/assets/tanks/FuelTankSnapShotReports").then((module) => module.FuelTankSnapShotReports),
  TankerTruckFuelTankerDailyReports: () =>
    import("@/reports/assets/tanks/TankerTruckFuelTankerDailyReports").then(
      (module) => module.TankerTruckFuelTankerDailyReports,
    ),
  TankerTruckFuelFilledDispenseReports: () =>
    import("@/reports/assets/tanks/TankerTruckFuelFilledDispenseReports").then(
      (module) => module.TankerTruckFuelFilledDispenseReports,
    ),
  EnergyMeterDailyReport: () =>
    import("@/reports/assets/meters/EnergyMeterDailyReport").then((module) => module.EnergyMeterDailyReport),
  EnergyMeterAvailabilityReport: () =>
    import("@/reports/assets/meters/EnergyMeterAvailabilityReport").then(
      (module) => module.EnergyMeterAvailabilityReport,
    ),
  ElectricalMachinesDailyReport: () =>
    import("@/reports/assets/meters/ElectricalMachinesDailyReport").then(
      (module) => module.ElectricalMachinesDailyReport,
    ),
  FlowMeterDailyReport: () =>
    import("@/reports/assets/meters/FlowMeterDailyReport").then((module) => module.FlowMeterDailyReport),
  DgStatusReport: () => import("@/reports/partner/DgStatusReport").then((module) => module.DgStatusReport),
  MachineInforeport: () =>
    import("@/reports/partner/MachineInforeport").then((module) => module.MachineInforeport),
  FuelDeliveryReport: () =>
    import("@/reports/partner/FuelDeliveryReport").then((module) => module.FuelDeliveryReport),
  DataAvailabilityReport: () =>
    import("@/reports/partner/availability/DataAvailabilityReport").then(
      (module) => module.DataAvailabilityReport,
    ),
  AlertSubscriptionThingsReport: () =>
    import("@/reports/assets/alert-usage/AlertSubscriptionThingsReport").then(
      (module) => module.AlertSubscriptionThingsReport,
    ),
  // The hub lists two addresses for this page, `/oem-reports/alert-delivery-report` and
  // `/trip-view/alert-delivery-report`. Both lead to this one loader and so to one cached
  // component.
  AlertsSubscriptionCustomers: () =>
    import("@/reports/assets/alert-usage/AlertsSubscriptionCustomers").then(
      (module) => module.AlertsSubscriptionCustomers,
    ),
  CustomReport: () => import("@/reports/custom/CustomReport").then((module) => module.CustomReport),
  ReportTemplates: () => import("@/reports/landing/ReportTemplates").then((module) => module.ReportTemplates),
  // In the hub this page stands at `/oem-reports` alone: the entry there comes after the spread of
  // `reportPaths` and replaces whatever that holds for the key.
  PartnerReportTemplates: () =>
    import("@/reports/landing/PartnerReportTemplates").then((module) => module.PartnerReportTemplates),
  NewReportTemplates: () =>
    import("../reports-section/NewReportTemplates").then((module) => module.NewReportTemplates),
  // The first live view of multi-site customers, so it also opens at the bare place, such as
  // `/dg-monitoring`. If their plan leaves out the dashboard but offers the panel view,
  // `SitePanelView` becomes the landing page.
  SiteDashboard: () => import("@/energy/multi-site/SiteDashboard").then((module) => module.SiteDashboard),
  SitePanelView: () =>
    import("@/energy/sites/panel-view/SitePanelView").then((module) => module.SitePanelView),
  // The tables for one kind of things give this page an address for multi-site customers; others
  // get an empty list.
  SiteWarehouseView: () =>
    import("@/energy/sites/warehouse/SiteWarehouseView").then((module) => module.SiteWarehouseView),
  // The hub adds `/oem-reports/trips` to the page's usual addresses. As a live view it is offered
  // only with the feature `AccessThingData:TripView`.
  TripView: () => import("@/fleet/trips/TripView").then((module) => module.TripView),
  // Of the six live views that the tests ask for, the dashboard is the one that air-quality
  // stations have in the hub.
  EnvironmentDashboard: () =>
    import("@/environment/air-quality/EnvironmentDashboard").then((module) => module.EnvironmentDashboard),
  DDS: () => import("@/environment/display-board/DDS").then((module) => module.DDS),
  // Adding and configuring a thing are exports of one module, so opening either page fetches the
  // code of both.
  ThingAdd: () => import("@/things/editor/thing-pages").then((module) => module.ThingAdd),
  ThingConfigure: () => import("@/things/editor/thing-pages").then((module) => module.ThingConfigure),
  // The landing page of last resort: when the customer is offered no live view, the bare place is
  // put in front of this page's own addresses.
  ThingList: () => import("@/things/list/ThingList").then((module) => module.ThingList),
  ThingDetails: () => import("@/things/details/ThingDetails").then((module) => module.ThingDetails),
  ThingQuickAdd: () => import("@/things/quick-add/ThingQuickAdd").then((module) => module.ThingQuickAdd),
  // Both device lists come from one module, so after one has been opened the other needs no
  // further fetch.
  AssignedDevice: () => import("@/devices/lists/device-pages").then((module) => module.AssignedDevice),
  UnassignedDevice: () => import("@/devices/lists/device-pages").then((module) => module.UnassignedDevice),
  DeviceConfiguration: () =>
    import("@/devices/settings/configuration/DeviceConfiguration").then(
      (module) => module.DeviceConfiguration,
    ),
  DeviceCommunication: () =>
    import("@/devices/settings/communication/DeviceCommunication").then(
      (module) => module.DeviceCommunication,
    ),
  DeviceCalibration: () =>
    import("@/devices/settings/calibration/DeviceCalibration").then((module) => module.DeviceCalibration),
  DeviceCustomCommand: () =>
    import("@/devices/settings/commands/DeviceCustomCommand").then((module) => module.DeviceCustomCommand),
  DeviceHealth: () => import("@/devices/settings/DeviceHealth").then((module) => module.DeviceHealth),
  FirmwareManagement: () =>
    import("@/devices/firmware/FirmwareManagement").then((module) => module.FirmwareManagement),
  // `switchOfPage` ties this page to `alert_management`. A plan without that switch leaves it no
  // address, while a customer with no plan at all keeps it.
  RuleManagement: () => import("@/alerts/settings/RuleManagement").then((module) => module.RuleManagement),
  IotRuleManagement: () =>
    import("@/alerts/settings/IotRuleManagement").then((module) => module.IotRuleManagement),
  UserFullNotification: () =>
    import("@/alerts/notifications/UserFullNotification").then((module) => module.UserFullNotification),
  SubscriptionList: () =>
    import("@/customers/subscriptions/SubscriptionList").then((module) => module.SubscriptionList),
  BillingManagement: () =>
    import("@/customers/invoices/BillingManagement").then((module) => module.BillingManagement),
  ChangeLogView: () => import("@/customers/change-log/ChangeLogView").then((module) => module.ChangeLogView),
  // For customers with one kind of things, `oneKindTable` asks `workOrdersEnabled` whether this
  // page gets its addresses.
  ServiceModule: () => import("@/workflows/work-orders/ServiceModule").then((module) => module.ServiceModule),
  WorkFlow: () => import("@/workflows/WorkFlow").then((module) => module.WorkFlow),
  RemoteCalibration: () =>
    import("@/workflows/calibration/RemoteCalibration").then((module) => module.RemoteCalibration),
  AssetAdd: () => import("@/things/assets/AssetAdd").then((module) => module.AssetAdd),
  AssetConfiguration: () =>
    import("@/things/assets/AssetConfiguration").then((module) => module.AssetConfiguration),
  AssetList: () => import("@/rental/assets/AssetList").then((module) => module.AssetList),
  RentalDashboard: () =>
    import("@/rental/dashboard/RentalDashboard").then((module) => module.RentalDashboard),
  RentalInventory: () =>
    import("@/rental/inventory/RentalInventory").then((module) => module.RentalInventory),
  RentalSummary: () => import("@/rental/summary/RentalSummary").then((module) => module.RentalSummary),
  // Its address carries an `order_id` and a `thing_id` below that of the summary. In
  // `oneKindTable` both pages hang on the feature `ThingsRental:ThingsRental`, so a customer has
  // the two together or neither.
  RentalOrderRunDetails: () =>
    import("@/rental/summary/RentalOrderRunDetails").then((module) => module.RentalOrderRunDetails),
  Home: () => import("@/rental/store/home/Home").then((module) => module.Home),
  Bookings: () => import("@/rental/store/bookings/Bookings").then((module) => module.Bookings),
  AccountDetails: () =>
    import("@/rental/store/account/AccountDetails").then((module) => module.AccountDetails),
  HelpDesk: () => import("@/rental/store/help/HelpDesk").then((module) => module.HelpDesk),
  CustomerManagement: () =>
    import("@/customers/list/CustomerManagement").then((module) => module.CustomerManagement),
  Dashboard: () => import("@/customers/dashboard/Dashboard").then((module) => module.Dashboard),
  ProductInventory: () =>
    import("@/production/inventory/ProductInventory").then((module) => module.ProductInventory),
  // Shares the switch `user_management` with `TerritoryPage`, so a plan offers both or neither.
  UsersManagement: () => import("@/users/list/UsersManagement").then((module) => module.UsersManagement),
  TerritoryPage: () => import("@/users/territories/TerritoryPage").then((module) => module.TerritoryPage),
  // A new page needs a key in `PageKey` and an entry here: the `Record` type rejects a key without
  // a loader as well as a loader without a key. The component must get by with `PageProps`, since
  // `pageComponent` hands on nothing else.
  OrdersList: () => import("@/rental/orders/OrdersList").then((module) => module.OrdersList),
};
