import type { PageKey } from "@/app/routes/page-keys";

export interface Stop {
  /** Who signs in: one of the demo platform's accounts. */
  account: string;
  address: string;
  /** Stands on the page once it has its data, at both widths. */
  shows?: string | RegExp;
  /** The page asks the platform for nothing, so nothing can fail. */
  asksNothing?: true;
  /** Requests that still pass while the others are refused, so that a failure deeper in the page is met. */
  allows?: RegExp;
  /** The page that the address leads to, where this one is only ever a part of another. */
  within?: PageKey;
}

/** Where each page is met. A page with several faces has several stops. */
export const stops: Record<PageKey, Stop | Stop[]> = {
  DgInIotPages: { account: "partner", address: "/iot-platform/dg-monitoring/panel-view" },
  DashboardClubbed: { account: "partner", address: "/" },
  TripView: [
    { account: "generators", address: "/trip-view/trips", shows: "Total Trips", allows: /things\/list/ },
    { account: "generic", address: "/trip-view/daily", shows: "Total Distance" },
    { account: "showroom", address: "/iot-platform/dg-monitoring/trip-view/trips", shows: "Top Speed" },
  ],
  UsersManagement: [
    { account: "generic", address: "/user-management/users/view", shows: "Resend Verification" },
    {
      account: "partner",
      address: "/iot-platform/user-management/users/1100003/edit",
      shows: "Select Territory",
    },
    { account: "owner", address: "/kelvra-x/user-management/roles/104/edit", shows: "Edit Role" },
  ],
  TerritoryPage: {
    account: "partner",
    address: "/iot-platform/user-management/territory/view",
    shows: "Bengaluru",
  },
  SubscriptionList: { account: "owner", address: "/kelvra-x/subscriptions", shows: "Next Renewal" },
  BillingManagement: { account: "partner", address: "/iot-platform/billing-management", shows: "Amount Due" },
  ChangeLogView: { account: "owner", address: "/kelvra-x/change-logs", shows: "Currently Showing" },
  ServiceModule: [
    { account: "generators", address: "/work-orders", shows: "Scheduled maintenance" },
    { account: "workorders", address: "/", shows: "Approval Pending" },
  ],
  WorkFlow: [
    { account: "generic", address: "/workflow/compliance", shows: "In Progress" },
    { account: "generic", address: "/workflow/compliance/add", shows: "Event Name" },
    { account: "generic", address: "/workflow/compliance/details?workflow_id=1", shows: "Update Status" },
  ],
  RemoteCalibration: [
    { account: "generic", address: "/workflow/calibration", shows: "Successful", within: "WorkFlow" },
    {
      account: "generic",
      address: "/workflow/calibration/details?page=1&id=2",
      shows: "Sensor Drift:",
      within: "WorkFlow",
    },
  ],
  MorePage: { account: "partner", address: "/iot-platform/more", asksNothing: true },
  CustomReport: { account: "generators", address: "/reports/custom-reports", shows: "Parameter Selected" },
  DgMorePage: { account: "generic", address: "/more", asksNothing: true },
  GeneratorDashboard: { account: "generators", address: "/dashboard", shows: "Not Connected" },
  CompressorDashboard: { account: "compressors", address: "/dashboard", shows: "Not Connected" },
  FuelTankDashboard: { account: "tanks", address: "/dashboard", shows: "All Things" },
  DashboardTemplate24: { account: "mills", address: "/dashboard", shows: "Not Connected" },
  GenericAssetDashboard: [
    { account: "dunmere", address: "/asset-dashboard" },
    { account: "flow", address: "/asset-dashboard", shows: "Top 10 Assets", allows: /things\/list/ },
  ],
  EnvironmentDashboard: [
    { account: "air", address: "/environment-monitoring", shows: "AQI Scale" },
    {
      account: "air",
      address: "/environment-monitoring/dashboard?thing_id=30310001",
      shows: "Hourly Average Report",
      allows: /things\/list/,
    },
  ],
  DDS: { account: "generic", address: "/dds", shows: "Modify DDS Message:", asksNothing: true },
  GenericDetailedView: [
    { account: "generic", address: "/detailed-view", allows: /things\/list/ },
    { account: "water", address: "/detailed-view", shows: "Max Current for the day" },
    { account: "pellmora", address: "/detailed-view" },
  ],
  GenericRealTime: [
    { account: "generic", address: "/real-time", shows: "Analog View" },
    { account: "dunmere", address: "/real-time", shows: "Last Fuel Filled" },
  ],
  RealTimeViewTemplate17: { account: "generators", address: "/real-time", shows: "Last Fuel Filled" },
  RealTimeViewTemplate24: { account: "mills", address: "/real-time", shows: "Lifetime Runhour" },
  MainsRealTimeView: { account: "machines", address: "/real-time", shows: "Active Power" },
  DetailedViewTemplate17: { account: "generators", address: "/detailed-view", shows: "Estimated Runhour" },
  DetailedViewTemplate24: { account: "mills", address: "/detailed-view", shows: "Lube Oil Pressure" },
  CompressorDetailedView: { account: "compressors", address: "/detailed-view", shows: "Engine Oil Pressure" },
  FuelTankDetailedView: { account: "tanks", address: "/detailed-view", shows: "Estimated Runhour" },
  CellTowerDetailedView: { account: "towers", address: "/detailed-view", shows: "Mains Details" },
  GeneratorPanelView: { account: "generators", address: "/panel-view", shows: "Lifetime Runhour" },
  PanelViewTemplate24: {
    account: "owner",
    address: "/kelvra-x/dg-monitoring/panel-view?thing_type=18&client_id=3004",
  },
  PanelViewTemplate21: {
    account: "owner",
    address: "/kelvra-x/dg-monitoring/panel-view?thing_type=18&client_id=3003",
  },
  GenericPanelView: {
    account: "generic",
    address: "/panel-view",
    shows: "Detailed View",
    allows: /things\/list/,
    within: "QueryStringInUrlGeneric",
  },
  GeneratorMapView: [
    { account: "generators", address: "/map-view", shows: "All Things" },
    {
      account: "partner",
      address: "/iot-platform/dg-monitoring/map-view?thing_type=18",
      shows: "All Things",
    },
  ],
  GenericMapView: [
    { account: "generic", address: "/map-view", shows: "Uran Flow Meter 2" },
    { account: "pellmora", address: "/map-view", shows: /\d+ AQI/ },
  ],
  VehicleTrackingMapView: {
    account: "generic",
    address: "/tanker-truck/map-view?thing_id=30080025",
    shows: "External Fuel Tank",
  },
  FleetMapView: {
    account: "generic",
    address: "/fleet/map-view?thing_id=30080029",
    shows: "Battery Voltage",
  },
  EnergyMeterMapView: { account: "machines", address: "/map-view?thing_id=30150001", shows: "Meter Reading" },
  MultiChannelEnergyMapView: {
    account: "generic",
    address: "/energy-meter/map-view?thing_id=30080033",
    shows: "Voltage",
  },
  DeliveryTrackingDashboard: [
    { account: "dispensers", address: "/dashboard", shows: "Total Dispensed Volume (L)" },
    { account: "beacons", address: "/dashboard", shows: "This Month Transaction" },
  ],
  QueryStringInUrlGeneric: { account: "pellmora", address: "/panel-view" },
  DailyReports: { account: "meterreadings", address: "/reports/template-reports", shows: "Total Runhour" },
  YesterdayDailyFaultReport: {
    account: "meterreadings",
    address: "/reports/yesterday-data-reports",
    shows: "Your report is saved as",
  },
  FaultReports: { account: "lean", address: "/reports/fault-reports", shows: "Total fault count" },
  LifetimeReports: { account: "generators", address: "/reports/lifetime-reports", shows: "Total Runhour" },
  SummaryReports: { account: "mills", address: "/reports/summary-reports", shows: "Your report is saved as" },
  CriticalReports: { account: "single", address: "/reports/critical-trends-reports", shows: "Daily Trends" },
  FuelFillDrainReport: {
    account: "single",
    address: "/reports/fuel-fill-drain",
    shows: "Total Fuel Drained",
  },
  FuelTankFillReport: {
    account: "generators",
    address: "/reports/fuel-tank-fill",
    shows: "Total Fuel Filled",
  },
  SMSSummaryReport: { account: "lean", address: "/reports/violation-summary-report", shows: "Exceedance" },
  ParameterReports: {
    account: "generators",
    address: "/reports/parameter-reports",
    shows: "Total Fuel Consumption",
  },
  DgRunReports: { account: "meterreadings", address: "/reports/dg-run-reports", shows: "DG Run-" },
  CompDailyReports: {
    account: "compressors",
    address: "/reports/compressor/daily-reports",
    shows: "Total Runhour",
  },
  CompDgRunReports: { account: "compressors", address: "/reports/compressor/run-reports", shows: "Run-1" },
  ElectricalMachinesTripReports: {
    account: "machines",
    address: "/reports/electrical-machines/run-reports",
    shows: "Total Energy Consumed",
  },
  FleetTripReports: { account: "generic", address: "/reports/fleet/trip-reports", shows: "Select things" },
  TankerTruckTripReports: {
    account: "generic",
    address: "/reports/tanker-truck/trip-reports",
    shows: "Total Trips",
    allows: /things\/list/,
  },
  FleetTripDetails: {
    account: "generic",
    address:
      "/reports/fleet/trip-reports/details?trip=1&thing_id=30080029&start_time=1794789000&end_time=1794810600",
    shows: "Battery Consumed",
  },
  TankerTruckTripDetails: {
    account: "generic",
    address:
      "/reports/tanker-truck/trip-reports/details?trip=1&thing_id=30080025&start_time=1794789000&end_time=1794810600",
    shows: "Maharashtra",
    allows: /things\/list/,
  },
  FleetDailyReports: { account: "generic", address: "/reports/fleet/daily-reports", shows: "Select things" },
  TankerTruckVehicleDailyReports: {
    account: "generic",
    address: "/reports/vehicle/daily-reports",
    shows: "Total Distance",
  },
  FuelTankDailyReports: {
    account: "generators",
    address: "/reports/fuel-tank/daily-reports",
    shows: "Fuel tank capacity",
  },
  FuelTankSnapShotReports: {
    account: "generators",
    address: "/reports/fuel-tank/snapshot-reports",
    shows: "Fuel Level (L)",
  },
  TankerTruckFuelTankerDailyReports: {
    account: "generic",
    address: "/reports/tanker-truck/daily-reports",
    shows: "Total Fuel Dispensed (L)",
  },
  TankerTruckFuelFilledDispenseReports: {
    account: "generic",
    address: "/reports/fuel-fill-dispense",
    shows: "Total Fuel Dispense",
  },
  EnergyMeterDailyReport: {
    account: "generic",
    address: "/reports/energy-meter/daily-reports",
    shows: "Select things",
  },
  EnergyMeterAvailabilityReport: {
    account: "generic",
    address: "/reports/energy-meter/availability-reports",
    shows: "Overall",
  },
  ElectricalMachinesDailyReport: {
    account: "machines",
    address: "/reports/electrical-machines/daily-reports",
    shows: "Number of Runs",
  },
  FlowMeterDailyReport: {
    account: "generic",
    address: "/reports/flow-meter/daily-reports",
    shows: "Total volume",
  },
  ReportTemplates: [
    { account: "generators", address: "/reports", shows: "Critical Trends Report" },
    { account: "partner", address: "/iot-platform/dg-monitoring/reports", shows: "Custom Report" },
  ],
  PartnerReportTemplates: {
    account: "partner",
    address: "/iot-platform/dg-monitoring/oem-reports",
    shows: "DG Status Report",
  },
  DgStatusReport: {
    account: "rental",
    address: "/iot-platform/partner-reports/dg-status-report",
    shows: "Online Things",
  },
  MachineInforeport: {
    account: "rental",
    address: "/iot-platform/partner-reports/machine-info-report",
    shows: "Summary Table",
  },
  FuelDeliveryReport: {
    account: "owner",
    address: "/kelvra-x/partner-reports/fuel-delivery-report",
    shows: "Total Fuel Deliveries",
  },
  DataAvailabilityReport: {
    account: "owner",
    address: "/kelvra-x/partner-reports/data-availability-report",
    shows: "Millbrook Hospitals",
    allows: /things\/list|customers/,
  },
  AlertSubscriptionThingsReport: {
    account: "tanks",
    address: "/reports/alert-delivery-summary-reports",
    shows: "Whatsapp Usage",
    allows: /things\/list/,
  },
  AlertsSubscriptionCustomers: {
    account: "rental",
    address: "/iot-platform/partner-reports/alert-delivery-report",
    shows: "Desert Line Contracting",
  },
  NewReportTemplates: { account: "partner", address: "/iot-platform/reports", shows: "Custom Report" },
  ThingAdd: { account: "plain", address: "/iot-platform/things/add", shows: "Thing Type" },
  ThingConfigure: [
    {
      account: "partner",
      address: "/iot-platform/customers/3001/applications/16/things/30010001/configuration/general",
      shows: "General Parameters",
    },
    {
      account: "owner",
      address: "/kelvra-x/customers/3008/applications/16/things/30080001/configuration/general",
      shows: "Analyzer 2",
    },
  ],
  ThingQuickAdd: [
    { account: "plain", address: "/iot-platform/things/quick-add", shows: "Machine info template" },
    { account: "rental", address: "/iot-platform/things/quick-add", shows: "Select Make" },
  ],
  ThingDetails: {
    account: "generators",
    address: "/customers/3001/applications/16/things/30010001/thing-details",
    shows: "KQ30010001",
  },
  ThingList: [
    { account: "owner", address: "/kelvra-x/things", shows: /1-20 of \d+ items/ },
    { account: "partner", address: "/iot-platform/things", shows: /1-20 of \d+ items/ },
    {
      account: "partner",
      address: "/iot-platform/things/30010007/devices/30010007/debug",
      shows: "Hourly Data Availability %",
    },
    {
      account: "partner",
      address: "/iot-platform/things/30010008/devices/30010008/debug?tab=device_error",
      shows: "Filter Errors",
      allows: /things\/list|devices\/\d+\/debug/,
    },
  ],
  AssignedDevice: [
    { account: "owner", address: "/kelvra-x/devices", shows: /1-20 of \d+ items/ },
    { account: "installer", address: "/iot-platform/devices/assigned", shows: "KQ30610001" },
    {
      account: "owner",
      address: "/kelvra-x/devices/assigned/30010008/debug?tab=raw_log",
      shows: '"id":"KQ30010008"',
      allows: /devices\/\d+\/debug/,
    },
  ],
  AssetAdd: { account: "rental", address: "/iot-platform/rental-assets/add", shows: "Add Devices" },
  AssetConfiguration: [
    ["general", "Derived Parameters"],
    ["device-config", "Slave ID"],
    ["machine-info", "Fuel Tank Capacity (L)"],
  ].map(([tab, shows = ""]) => ({
    account: "rental",
    address: `/iot-platform/customers/3012/applications/16/rental-assets/30120001/configuration/${tab}`,
    shows,
  })),
  UnassignedDevice: [
    { account: "partner", address: "/iot-platform/devices/unassigned", shows: "1-20 of 45 items" },
    { account: "partner", address: "/iot-platform/devices/unassigned/800110005/edit", shows: "Edit Device" },
    {
      account: "partner",
      address: "/iot-platform/devices/unassigned/800110002/debug",
      shows: "Device Power",
    },
  ],
  SiteDashboard: { account: "sites", address: "/dashboard", shows: "Tickets Created" },
  SitePanelView: { account: "sites", address: "/site-panel-view", shows: "Today's energy consumption" },
  SiteWarehouseView: { account: "sites", address: "/warehouse-view", shows: "Total Energy Consumption" },
  // The tabs of a device speak over their socket only.
  DeviceConfiguration: {
    account: "owner",
    address: "/kelvra-x/devices/assigned/4030010004/configuration?type_id=11",
    shows: "Device Latitude",
    asksNothing: true,
  },
  DeviceCommunication: {
    account: "partner",
    address: "/iot-platform/devices/assigned/30010004/communication?type_id=11",
    shows: "Subnet Mask",
    asksNothing: true,
  },
  DeviceCalibration: {
    account: "partner",
    address: "/iot-platform/devices/assigned/30080003/calibration?type_id=51",
    shows: "WEzero",
    asksNothing: true,
  },
  DeviceCustomCommand: {
    account: "partner",
    address: "/iot-platform/devices/assigned/30010004/custom-command?type_id=11",
    shows: "Delete all",
    asksNothing: true,
  },
  DeviceHealth: {
    account: "owner",
    address: "/kelvra-x/devices/assigned/30010004/health?type_id=11",
    shows: "Sensor Health",
    asksNothing: true,
  },
  RuleManagement: [
    {
      account: "generators",
      address: "/alerts",
      shows: "Pre Alert 1",
      allows: /things\/list|customers\/\d+/,
    },
    { account: "generic", address: "/alerts?thingId=30080005", shows: "Lower Threshold" },
    { account: "generators", address: "/alerts?section=user", shows: "Whatsapp" },
  ],
  IotRuleManagement: [
    { account: "partner", address: "/iot-platform/alerts-management?catId=3", shows: "Order Overdue" },
    {
      account: "partner",
      address: "/iot-platform/alerts-management?catId=3&section=user",
      shows: "Order Overdue",
    },
  ],
  UserFullNotification: [
    { account: "generators", address: "/user-notifications", shows: "DG Started" },
    { account: "owner", address: "/kelvra-x/user-notifications", shows: /Showing 1-30 of/ },
  ],
  ProductInventory: [
    {
      account: "owner",
      address: "/kelvra-x/hardware-production/production-inventory/products/",
      shows: "QC failed",
    },
    {
      account: "owner",
      address: "/kelvra-x/production-inventory/circuits/test/3/1/3039/",
      shows: "View testing document",
      allows: /production\/(options|inventory)/,
    },
    {
      account: "owner",
      address: "/kelvra-x/production-inventory/products/log/2/2003/",
      shows: "Input voltage",
      allows: /production\/(options|inventory)/,
    },
  ],
  OrdersList: [
    { account: "partner", address: "/iot-platform/rental-orders", shows: "Total Bill till now" },
    { account: "partner", address: "/iot-platform/rental-orders/107/edit", shows: "Add Things" },
    { account: "storehub", address: "/iot-platform/rental-orders/142/doc-verification", shows: "Front" },
    { account: "storehub", address: "/iot-platform/rental-orders/143/asset-assign", shows: "Hourly Rate" },
    { account: "showroom", address: "/iot-platform/rental-orders/166/edit", shows: "Approve Order" },
    { account: "rental", address: "/iot-platform/rental-orders/132/details", shows: "Fuel Consumed(L)" },
    {
      account: "partner",
      address: "/iot-platform/rental-orders/105/details",
      shows: /Add Data|Enter starting Runhour/,
      allows: /rental-orders\/list/,
    },
    {
      account: "storehub",
      address: "/iot-platform/rental-orders/141/details",
      shows: "Daily Aggregated Trend",
    },
    {
      account: "showroom",
      address: "/iot-platform/rental-orders/159/details",
      shows: "Top Speed",
      allows: /rental-orders\/list|customers\/list|users\/list/,
    },
  ],
  FirmwareManagement: {
    account: "owner",
    address: "/kelvra-x/firmware-management/",
    shows: "Release Log",
    allows: /customers\/list/,
  },
  Dashboard: [
    { account: "owner", address: "/kelvra-x/dashboard", shows: "Things Onboarded" },
    { account: "partner", address: "/iot-platform/iot-dashboard", shows: "Online" },
  ],
  CustomerManagement: [
    { account: "owner", address: "/kelvra-x/customer-management", shows: "Brightwater Stores" },
    {
      account: "owner",
      address: "/kelvra-x/customer-management/3008/details/view",
      shows: "CPCB Code",
      allows: /customers\/list/,
    },
    {
      account: "partner",
      address: "/iot-platform/customer-management/3074/applications/view",
      shows: "Solution Features",
      allows: /customers\//,
    },
    {
      account: "partner",
      address: "/iot-platform/customer-management/3001/applications/16/things/quick-add",
      shows: "Add devices",
      allows: /customers\//,
    },
    {
      account: "owner",
      address: "/kelvra-x/customer-management/contacts/new",
      shows: "Customer Type",
      allows: /customers\/list/,
    },
    {
      account: "partner",
      address: "/iot-platform/customer-management/contacts/new?quick_add=true",
      shows: "Upload customers via excel sheet",
      allows: /customers\/list/,
    },
    {
      account: "owner",
      address: "/kelvra-x/customer-management/1103/applications/edit",
      shows: "Select Asset Types",
      allows: /customers\//,
    },
  ],
  AssetList: [
    { account: "partner", address: "/iot-platform/rental-assets", shows: "Lifetime Runhour" },
    {
      account: "rental",
      address: "/iot-platform/rental-assets/30120001/devices/30120001/debug",
      shows: "Device AC Power",
    },
  ],
  RentalDashboard: { account: "rental", address: "/iot-platform/order-dashboard", shows: "Ongoing Orders" },
  RentalInventory: { account: "partner", address: "/iot-platform/rental-inventory", shows: "Earthing kit" },
  RentalSummary: { account: "renter", address: "/rental-summary", shows: "Total DG Runs" },
  RentalOrderRunDetails: {
    account: "renter",
    address: "/rental-summary/order/132/thing/30120001/run-details?from=1794700000&upto=1794860000",
    shows: "Aggregated Trend",
    allows: /(things|rental-orders)\/list/,
  },
  Home: { account: "rider", address: "/store/home", shows: "Zip Tourer" },
  Bookings: { account: "rider", address: "/store/bookings", shows: "by Hub Manager" },
  AccountDetails: [
    { account: "rider", address: "/store/account", shows: "Present Address" },
    { account: "rider", address: "/store/account/edit/primary", shows: "Full name" },
    { account: "rider", address: "/store/account/edit/documents", shows: "Select File" },
  ],
  HelpDesk: { account: "rider", address: "/store/help", shows: "(Primary)", asksNothing: true },
};
