import {
  defaultDgPlanDescription,
  type AccessKey,
  type PlanDetails,
  type UserPreferences,
} from "@/data/access";
import {
  type ApplicationAssignment,
  type ClientPreferences,
  type CustomerAddress,
  type FuelSupplier,
  ThingCategoryId as Category,
} from "@/data/records";
import { now } from "./world/clock";

/** What sets a generator apart from the usual ones. */
export type Oddity = "no_fuel_sensor" | "mechanical_with_sensor" | "unrated" | "psi" | "never_reported";

/** A customer or partner of the demo platform and what it owns. */
export interface DemoCustomer {
  id: number;
  name: string;
  /** The partner that serves this customer; the platform owner serves the partners. */
  vendor_id: number;
  is_vendor: boolean;
  application_id: number;
  template_id: number;
  customer_type: number[];
  features: AccessKey[];
  plan?: PlanDetails;
  is_white_label?: boolean;
  /** The platform owner lists accounts for trials and for development apart. */
  account_type: "production" | "sandbox" | "development";
  status: "active" | "inactive" | "archived";
  /** Unix seconds. */
  date_added_at: number;
  /** One of `customerGroups`. */
  group_id?: number;
  /** Users of the platform owner. */
  sales_owner_users?: number[];
  customer_success_users?: number[];
  zoho_id?: string | number;
  rating?: number;
  client_logo?: string;
  mobile_no?: string;
  address_corp?: CustomerAddress;
  address_site?: CustomerAddress;
  time_format?: UserPreferences["time_format"];
  currency?: string;
  client_preferences?: ClientPreferences;
  fuel_delivery?: FuelSupplier[];
  hide_end_customers?: boolean;
  /** As they were last saved. Before the first save `assignmentsOf` makes them, with the help of the next two. */
  applications?: ApplicationAssignment[];
  further_applications?: number[];
  first_terms?: Partial<ApplicationAssignment>;
  /** Nobody works there yet. */
  has_no_contacts?: boolean;
  /** The channels through which its alerts are sent. */
  alert_media: string[];
  /** A ticket is raised when one of its tanks runs low. */
  has_fuel_delivery?: boolean;
  /** How many things of each category the customer owns. */
  owns: Partial<Record<number, number>>;
  /** Of its first generators, in their order. */
  oddities?: Oddity[];
  /** Where its things stand: the world spreads them around this place. */
  around: { latitude: number; longitude: number; city: string };
  timezone: string;
}

const monitoring: AccessKey[] = [
  "AccessData:Dashboard",
  "AccessData:DetailedView",
  "AccessData:PanelView",
  "AccessData:RealtimeView",
  "AccessThingData:AccessThingData",
  "AccessThingData:TripView",
  "Reports:Customized",
  "Reports:Scheduled",
  "AlertManagement:AlertManagement",
  "UserManagement:UserManagement",
  "ThingManagement:ThingManagement",
  "ServiceManagement:ServiceManagement",
  "RemoteControl:RemoteControl",
  "RemoteLock:RemoteLock",
];

const partner: AccessKey[] = [
  ...monitoring,
  "IndustryManagement:IndustryManagement",
  "DeviceManagement:DeviceManagement",
  "DeviceManagement:View",
  "SubscriptionManagement:SubscriptionManagement",
  "Analytics:DataAvailability",
];

export const leanPlan: PlanDetails = {
  ...defaultDgPlanDescription,
  reports: {
    daily_report: true,
    daily_report_summary_params: ["rnhr", "enrg"],
    daily_report_details_params: ["rnhr", "enrg"],
    fault_report: true,
    custom_report: true,
    download_format: ["pdf", "csv", "xlsx"],
  },
  estimated_runhour: false,
  dashboard_view_section: { map_gps_path: false, dashboard_parameters: ["rnhr", "enrg"], last_dg_run: false },
  detailed_view_section: {
    today_section: ["enrg", "rnhr"],
    last_dg_run_details: false,
    critical_trend_kpi: false,
  },
  remote_control: false,
  remote_lock: false,
};

const places = {
  pune: { latitude: 18.52, longitude: 73.86, city: "Pune" },
  mumbai: { latitude: 19.08, longitude: 72.88, city: "Mumbai" },
  bengaluru: { latitude: 12.97, longitude: 77.59, city: "Bengaluru" },
  hyderabad: { latitude: 17.39, longitude: 78.49, city: "Hyderabad" },
  delhi: { latitude: 28.61, longitude: 77.21, city: "Delhi" },
  kolkata: { latitude: 22.57, longitude: 88.36, city: "Kolkata" },
  chennai: { latitude: 13.08, longitude: 80.27, city: "Chennai" },
  dubai: { latitude: 25.2, longitude: 55.27, city: "Dubai" },
  london: { latitude: 51.51, longitude: -0.13, city: "London" },
};

type Given = Partial<DemoCustomer> & Pick<DemoCustomer, "id" | "name" | "vendor_id">;

const FIRST_ADDED = Date.UTC(2021, 5, 1, 6) / 1000;

const endCustomer = (given: Given): DemoCustomer => ({
  account_type: "production",
  status: "active",
  date_added_at: FIRST_ADDED + ((given.id * 37) % 1200) * 86_400,
  is_vendor: false,
  application_id: 16,
  template_id: 17,
  customer_type: [5],
  features: monitoring,
  plan: defaultDgPlanDescription,
  alert_media: ["email", "sms", "whatsapp", "mobile_app"],
  owns: {},
  around: places.pune,
  timezone: "Asia/Kolkata",
  ...given,
});

const vendor = (given: Given): DemoCustomer =>
  endCustomer({
    is_vendor: true,
    application_id: 17,
    customer_type: [2],
    features: partner,
    plan: undefined,
    ...given,
  });

/** A partner with many small customers that have neither things nor people yet. */
const NETWORK = 1160;
const NETWORK_SIZE = 300;
const networkTowns =
  "Walton Warwick Wells Westbury Whitby Wigan Wilton Windsor Witney Woburn Yarm York".split(" ");
const networkTrades = "Bakers Clinic Foundry Garage Laundry".split(" ");

const networkCustomer = (index: number) =>
  endCustomer({
    id: 5001 + index,
    name: [
      networkTowns[index % networkTowns.length],
      networkTrades[index % networkTrades.length],
      1 + Math.floor(index / (networkTowns.length * networkTrades.length)),
    ].join(" "),
    vendor_id: NETWORK,
    account_type: "development",
    has_no_contacts: true,
  });

/** Somebody who rents a scooter or tries a car, and is known by the phone's number. */
const person = (id: number, name: string, vendor_id: number) =>
  endCustomer({ id, name, vendor_id, mobile_no: `+91980000${id}`, features: ["ThingsRental:ThingsRental"] });

export const customers: DemoCustomer[] = [
  vendor({ id: 1, name: "Kelvra", vendor_id: 1, application_id: 12, around: places.kolkata }),

  vendor({
    id: 1100,
    name: "Northfield Power Rentals",
    has_fuel_delivery: true,
    vendor_id: 1,
    customer_type: [4, 2, 1],
    features: [
      ...partner,
      "ThingsRental:ThingsRental",
      "Dashboard:Dashboard",
      "UserManagement:Territory",
      "Reports:DataAvailability",
      "FirmwareManagement:FirmwareManagement",
      "DeviceManagement:CustomCommand",
      "DeviceManagement:DeviceDeactivate",
      "InventoryManagement:InventoryManagement",
    ],
  }),
  vendor({
    id: 1101,
    name: "Harbour Hire",
    vendor_id: 1,
    customer_type: [4],
    features: [
      "ThingsRental:ThingsRental",
      "InventoryManagement:InventoryManagement",
      "UserManagement:UserManagement",
      "ThingManagement:ThingManagement",
    ],
    around: places.mumbai,
  }),
  vendor({
    id: 1102,
    name: "Ashgrove Engineering",
    vendor_id: 1,
    features: [
      "IndustryManagement:IndustryManagement",
      "DeviceManagement:DeviceManagement",
      "UserManagement:UserManagement",
      "ThingManagement:ThingManagement",
    ],
    around: places.delhi,
  }),
  vendor({ id: 1062, name: "Corvane", vendor_id: 1, around: places.bengaluru }),
  vendor({ id: 1819, name: "Pellmora", vendor_id: 1, is_white_label: true, around: places.london }),
  vendor({
    id: 2149,
    name: "Testway Motors",
    vendor_id: 1,
    customer_type: [4],
    features: ["ThingsRental:ThingsRental", "UserManagement:UserManagement"],
    owns: { [Category.vehicle]: 4 },
    around: places.chennai,
  }),
  vendor({
    id: 2067,
    name: "Zip Rides",
    vendor_id: 1,
    customer_type: [4],
    features: ["ThingsRental:ThingsRental"],
  }),
  vendor({ id: 1140, name: "Stanmore Gensets", vendor_id: 1, around: places.delhi }),
  vendor({ id: 1608, name: "Larkhill Power", vendor_id: 1, around: places.hyderabad }),
  vendor({
    id: 1103,
    name: "Bluepeak Energy",
    vendor_id: 1,
    first_terms: {
      applications: {
        4: { plan_ids: [1], template_ids: [4] },
        16: {
          plan_ids: [1, 2],
          template_ids: [17],
          thing_category_ids: [Category.generator, Category.fuelTank],
        },
      },
    },
    is_white_label: true,
  }),

  endCustomer({
    id: 3001,
    name: "Millbrook Hospitals",
    rating: 4,
    sales_owner_users: [501],
    customer_success_users: [1001, 1002],
    has_fuel_delivery: true,
    vendor_id: 1100,
    owns: { [Category.generator]: 24, [Category.fuelTank]: 3 },
  }),
  endCustomer({
    id: 3002,
    name: "Skyline Towers",
    vendor_id: 1100,
    template_id: 19,
    owns: { [Category.generator]: 18 },
    around: places.hyderabad,
  }),
  endCustomer({
    id: 3003,
    name: "Ridgeway Fuels",
    has_fuel_delivery: true,
    vendor_id: 1102,
    template_id: 21,
    owns: { [Category.fuelTank]: 9, [Category.generator]: 4 },
    around: places.delhi,
  }),
  endCustomer({
    id: 3004,
    name: "Eastgate Mills",
    vendor_id: 1102,
    template_id: 24,
    owns: { [Category.generator]: 12 },
    around: places.kolkata,
  }),
  endCustomer({
    id: 3005,
    name: "Corner Bakery",
    vendor_id: 1062,
    owns: { [Category.generator]: 1 },
    around: places.bengaluru,
  }),
  endCustomer({
    id: 3006,
    name: "National Grid Backup",
    vendor_id: 1100,
    owns: { [Category.generator]: 2000 },
    around: { latitude: 21.5, longitude: 78.9, city: "Nagpur" },
  }),
  endCustomer({
    id: 3007,
    name: "Ironbridge Compressed Air",
    vendor_id: 1100,
    owns: { [Category.compressor]: 8 },
    around: places.chennai,
  }),
  endCustomer({
    id: 3008,
    name: "Meridian Logistics",
    further_applications: [1, 4],
    address_corp: {
      country: "India",
      state: "Maharashtra",
      city: "Mumbai",
      address: "14 Dock Road",
      pin_code: 400001,
    },
    client_preferences: {
      cpcb_category: "Cement",
      cpcb_category_specific_email: "cement@board.example",
      cpcb_code: "MH-0417",
      cpcb_industry_in_ganga_basin: 0,
      cpcb_user_id: "meridian",
      cpcb_password: "central-demo",
      spcb_user_id: "meridian-mh",
      spcb_password: "state-demo",
      spcb_org_name: "Meridian Logistics Ltd",
    },
    vendor_id: 1100,
    features: [
      ...monitoring,
      "DDS:DDS",
      "UserManagement:Tracking",
      "Workflow:Workflow",
      "FuelManagement:FuelManagement",
      "RemoteCalibration:RemoteCalibration",
    ],
    owns: {
      [Category.vehicle]: 10,
      [Category.electricVehicle]: 4,
      [Category.tankerTruck]: 4,
      [Category.energyMeter]: 4,
      [Category.dcEnergyMeter]: 3,
      [Category.electricalMachine]: 3,
      [Category.flowMeter]: 4,
      [Category.coldStorage]: 3,
      [Category.cemsStation]: 2,
      [Category.aaqmsStation]: 2,
      [Category.eqmsStation]: 2,
      [Category.ipCamera]: 2,
      [Category.displayBoard]: 1,
      [Category.chiller]: 1,
      [Category.fuelDispenser]: 1,
      [Category.beacon]: 1,
      [Category.borewell]: 1,
      [Category.environmentStation]: 2,
    },
    around: places.mumbai,
  }),
  endCustomer({
    id: 1381,
    name: "Brightwater Stores",
    vendor_id: 1100,
    features: [...monitoring, "AccessData:SiteDashboard"],
    owns: {
      [Category.generator]: 3,
      [Category.siteAsset]: 2,
      [Category.energyMeter]: 9,
      [Category.freezer]: 3,
      [Category.storageRoom]: 3,
      [Category.chiller]: 2,
    },
    around: places.bengaluru,
  }),
  endCustomer({
    id: 3010,
    name: "Pellmora Campus",
    vendor_id: 1819,
    application_id: 6,
    owns: { [Category.aaqmsStation]: 3, [Category.environmentStation]: 6, [Category.pellmoraMonitor]: 3 },
    around: places.london,
    timezone: "Europe/London",
  }),
  endCustomer({
    id: 3011,
    name: "Zip Riders",
    vendor_id: 2067,
    features: ["ThingsRental:ThingsRental"],
    owns: { [Category.electricVehicle]: 6 },
  }),
  endCustomer({
    id: 1129,
    name: "Dunmere Estates",
    vendor_id: 1100,
    owns: { [Category.generator]: 12, [Category.energyMeter]: 1 },
    around: places.mumbai,
  }),
  endCustomer({
    id: 3012,
    name: "Desert Line Contracting",
    vendor_id: 1101,
    features: [...monitoring, "ThingsRental:ThingsRental"],
    owns: { [Category.generator]: 6 },
    around: places.dubai,
    timezone: "Asia/Dubai",
  }),
  endCustomer({
    id: 3013,
    name: "Havenport Waterworks",
    vendor_id: 1100,
    owns: { [Category.waterStation]: 3 },
    around: places.chennai,
  }),
  endCustomer({
    id: 3014,
    name: "Oakfield Dairy",
    vendor_id: 1102,
    features: monitoring.filter((key) => !key.startsWith("Remote")),
    plan: leanPlan,
    alert_media: ["sms"],
    owns: { [Category.generator]: 5 },
    oddities: ["no_fuel_sensor", "mechanical_with_sensor", "unrated", "psi", "never_reported"],
  }),
  endCustomer({
    id: 3015,
    name: "Fenwick Pressworks",
    vendor_id: 1102,
    owns: { [Category.electricalMachine]: 5 },
  }),
  endCustomer({
    id: 3040,
    name: "Harrow Fuel Depot",
    vendor_id: 1102,
    owns: { [Category.fuelDispenser]: 3 },
  }),
  endCustomer({ id: 3041, name: "Quarry Lane Haulage", vendor_id: 1102, owns: { [Category.beacon]: 2 } }),
  endCustomer({
    id: 3016,
    name: "Lakeside Hotels",
    vendor_id: 1140,
    owns: { [Category.generator]: 4 },
    around: places.delhi,
  }),
  endCustomer({
    id: 3017,
    name: "Copperfield Textiles",
    vendor_id: 1608,
    owns: { [Category.generator]: 3 },
    around: places.hyderabad,
  }),
  endCustomer({
    id: 3018,
    name: "Harlow Cold Chain",
    vendor_id: 1103,
    is_white_label: true,
    owns: { [Category.generator]: 3 },
  }),
  endCustomer({
    id: 3031,
    name: "Clearsky City Council",
    vendor_id: 1102,
    application_id: 6,
    owns: { [Category.environmentStation]: 10 },
    around: places.delhi,
  }),
  endCustomer({
    id: 3032,
    name: "Riverbend Paper",
    vendor_id: 1102,
    owns: { [Category.flowMeter]: 11 },
  }),
  vendor({
    id: 2325,
    name: "Roadwell Motors",
    vendor_id: 1,
    features: [...partner, "ThingsRental:ThingsRental"],
    owns: { [Category.vehicle]: 4 },
    around: places.chennai,
  }),
  endCustomer({
    id: 3057,
    name: "Roadwell Showroom",
    vendor_id: 2325,
    owns: { [Category.vehicle]: 3, [Category.electricVehicle]: 3 },
    around: places.chennai,
  }),
  vendor({ id: 1150, name: "Testbed Partners", vendor_id: 1, account_type: "sandbox" }),
  endCustomer({
    id: 3060,
    name: "Testbed Works",
    vendor_id: 1150,
    account_type: "sandbox",
    owns: { [Category.generator]: 3 },
  }),
  vendor({ id: 392, name: "Stern Installations", vendor_id: 1 }),
  endCustomer({ id: 3061, name: "Alder Court Flats", vendor_id: 392, owns: { [Category.generator]: 8 } }),

  endCustomer({ id: 3070, name: "Thornbury Printers", vendor_id: 1100, status: "inactive" }),
  endCustomer({ id: 3071, name: "Tolworth Brickworks", vendor_id: 1100, status: "archived" }),
  endCustomer({ id: 3072, name: "Upton Nurseries", vendor_id: 1100, has_no_contacts: true }),
  endCustomer({ id: 3073, name: "Vale Clinic East", vendor_id: 1100, group_id: 1, rating: 3 }),
  endCustomer({
    id: 3074,
    name: "Vale Clinic West",
    first_terms: { plan_id: 17 },
    further_applications: [4],
    alert_media: ["email", "mobile_app", "sms", "whatsapp"],
    vendor_id: 1100,
    group_id: 1,
    rating: 5,
  }),
  vendor({ id: 1804, name: "Tankora", vendor_id: 1 }),
  endCustomer({
    id: 3076,
    name: "Wexford Data Centre",
    vendor_id: 1804,
    has_fuel_delivery: true,
    owns: { [Category.generator]: 4 },
  }),
  endCustomer({
    id: 3077,
    name: "Yarrow Mall",
    vendor_id: 1804,
    has_fuel_delivery: true,
    owns: { [Category.generator]: 3 },
  }),
  endCustomer({ id: 3075, name: "Tidewater Ports", vendor_id: 1, sales_owner_users: [1001] }),
  endCustomer({ id: 3080, name: "Quayside Events", vendor_id: 1101 }),
  person(3081, "Arjun Mehta", 2067),
  person(3082, "Leela Nair", 2067),
  person(3083, "Kabir Shah", 2067),
  person(3084, "Meera Iyer", 2149),
  person(3085, "Vikram Rao", 2149),
  person(3086, "Nisha Kapoor", 2149),
  person(3087, "Rohan Pillai", 2325),
  person(3088, "Tara Menon", 2325),
  vendor({ id: NETWORK, name: "Wayside Service Network", vendor_id: 1, account_type: "development" }),
  ...Array.from({ length: NETWORK_SIZE }, (_, index) => networkCustomer(index)),
];

export const customerGroups = [{ id: 1, name: "Vale Clinics" }];

export const accountTypeOf = ({ account_type }: DemoCustomer) => account_type;

const byId = new Map(customers.map((customer) => [customer.id, customer]));

export const customerOf = (id: number | string) => byId.get(Number(id));

/** A partner's own id and those of all its customers; the platform owner has everybody. */
export function customersSeenBy(id: number): DemoCustomer[] {
  if (id === 1) return customers;
  return customers.filter((customer) => customer.id === id || customer.vendor_id === id);
}

export const isNameTaken = (name: string, except?: DemoCustomer) =>
  customers.some((other) => other !== except && other.name.toLowerCase() === name.trim().toLowerCase());

/** Beyond the ids of all customers that are there at the start. */
let lastAddedId = 6000;

export function addCustomer(given: Omit<Given, "id">): DemoCustomer {
  const customer = (given.is_vendor ? vendor : endCustomer)({
    date_added_at: now(),
    ...given,
    id: ++lastAddedId,
  });
  customers.push(customer);
  byId.set(customer.id, customer);
  return customer;
}

/** Hears of a customer that goes, and of the one that it is merged into. */
type Leaving = (customer: DemoCustomer, heir?: DemoCustomer) => void;
const leavings: Leaving[] = [];

/** For stores that keep something of a customer: they drop it, or hand it to the heir. */
export const onCustomerLeaving = (listener: Leaving) => void leavings.push(listener);

export function dropCustomer(customer: DemoCustomer, heir?: DemoCustomer) {
  for (const listener of leavings) listener(customer, heir);
  customers.splice(customers.indexOf(customer), 1);
  byId.delete(customer.id);
}
