/** The platform's applications. */
export const ApplicationCode = {
  pollutionMonitoring: 1,
  energyMonitoring: 4,
  /** The Pellmora brand's air-quality application. */
  environmentMonitoring: 6,
  /** The platform owner's own application. */
  platformOwner: 12,
  /** Generator monitoring for end customers: the phone app's own application. */
  generatorMonitoring: 16,
  /** The IoT platform of partners. */
  iotPlatform: 17,
  coldStorageMonitoring: 18,
  floodMonitoring: 19,
  temperatureMonitoring: 20,
} as const;

/** The application that a select begins with: people mostly look after generators. */
export const firstApplication = (choices: readonly { value: number }[]): number | undefined =>
  (choices.find(({ value }) => value === ApplicationCode.generatorMonitoring) ?? choices[0])?.value;

/** Sets of pages for generator customers. Some pages have the number in their names: `DetailedViewTemplate24`. */
export const TemplateId = { generator: 17, cellTower: 19, fuelTank: 21, variant: 24 } as const;

export const CustomerType = {
  oem: 1,
  reseller: 2,
  serviceProvider: 3,
  rentalPartner: 4,
  endCustomer: 5,
} as const;

/** Roles that the application treats specially. */
export const RoleType = {
  administrator: 1,
  manager: 2,
  tracking: 5,
  fuelDelivery: 6,
  salesRepresentative: 7,
  testDriveApprover: 8,
  testDriveViewer: 9,
} as const;

/** What the things of a customer make of the application. */
export type AppKind =
  | "dg"
  | "compressor"
  | "electrical"
  | "fleet"
  | "tanker"
  | "energy"
  | "pollution"
  | "environment"
  | "delivery";

/** The rental store's package of the phone app. */
export const STORE_PACKAGE = "com.zipparo";
export const QUENBY_PACKAGE = "live.quenby";
export const PELLMORA_PACKAGE = "com.pellmora.app";

/** Every customer and partner that has rules of its own. */
export const CustomerSpecificIds = {
  platformOwnerClient: 1,
  pellmoraVendor: 1819,
  corvaneVendor: 1062,
  /** Its customers are greeted with its logo on the default picture. */
  greetingVendor: 1048,
  welcomeVendors: [1048, 1140, 1062],
  storeVendor: 2067,
  testDriveVendors: [2149, 2325, 1820, 2563],
  /** Those of them whose orders are approved before they are assigned. */
  testDriveV2Vendors: [2325, 2563],
  /** Shows one of its orders to prospects, with figures of the application's own. */
  sampleOrderVendor: 1074,
  /** Their customers' things make trips. */
  tripVendors: [1074, 1820],
  /**
   * Its customers get the variant set of pages, without the panel view, and other switches, markers
   * and parameters. No fuel is delivered to them, and their plans are shown without features.
   */
  variantVendor: 1140,
  fuelDeliveryPartner: 1804,
  /** The only partner that adds fuel tanks. */
  fuelTankPartner: 722,
  /** Its customers read energy meters where others want ratios. */
  meterReadingVendor: 1608,
  /** Their sets carry more current than others. */
  highCurrentVendor: 1121,
  highestCurrentVendor: 1975,
  multiSiteClient: 1381,
  /** That customer's warehouse. Its main meter counts watt-hours. */
  warehouse: {
    building: 9039,
    generator: 8066,
    mainMeter: 9114,
    meters: [9114, 9117, 9118, 9119, 9120, 9121, 9123, 9124],
    others: [9113, 9122, 9125],
  },
  panelViewClient: 2156,
  /**
   * Sees only the outline of its devices, each of which becomes a thing when it is assigned. Its
   * people get their codes by text message, all others by WhatsApp.
   */
  plainDevicesClient: 392,
  /** Watches its generators over days, where others watch today. */
  dunmereClient: 1129,
  /** Keeps its work orders elsewhere. */
  clientWithoutWorkOrders: 1561,
  /** Its display boards send nothing of their own, as cameras do everywhere. */
  silentDisplaysClient: 1231,
  /** The header of their machines doesn't say whether they run. */
  clientsWithoutStatus: [1075, 1101, 326],
  /** Air-quality stations whose index is not published. */
  noAqiThing: [11719, 11722, 11723, 11724],
  /** Always served by the pages for things of any kind. */
  genericClients: [2156, 1770, 2064, 1381, 1561, 2285, 2301],
} as const;
