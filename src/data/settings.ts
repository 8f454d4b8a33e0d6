/**
 * Everything that a deployment decides, fixed when the application is built. The names are those of the
 * deployment's configuration. `.env.demo` holds the demo platform's values; a release gets none of them, and
 * asks for each that has no line in `.env`, `.env.production` (web) or `.env.phone`.
 */
type Environment = Record<string, string | undefined>;

// The demo platform reads this module too, outside of any build.
const environment: Environment = (import.meta.env as Environment | undefined) ?? {};
const read = (key: string) => environment[`APP_${key}`] ?? "";
/** A table that is written as "name:value,name:value". */
const readTable = (key: string): ReadonlyMap<string, string> =>
  new Map([...read(key).matchAll(/([^,:]+):([^,]+)/g)].map(([, name = "", value = ""]) => [name, value]));

export const settings = {
  /** The phone build: requests go through the phone's own HTTP client. */
  MOBILE: read("MOBILE") === "true",
  /** Things, their data, customers, devices, rental, reports and alerts. */
  IOT_PLATFORM_API_BASEPATH: read("IOT_PLATFORM_API_BASEPATH"),
  /** Users, roles and preferences. */
  IOT_PLATFORM_USERS_API_BASEPATH: read("IOT_PLATFORM_USERS_API_BASEPATH"),
  /** Signing in and out. */
  TEMPERATURE_MONITORING_API_BASEPATH: read("TEMPERATURE_MONITORING_API_BASEPATH"),
  PROFILE_API_BASEPATH: read("PROFILE_API_BASEPATH"),
  CHANGE_LOG_API_BASEPATH: read("CHANGE_LOG_API_BASEPATH"),
  /** Diagnostics of devices. */
  DEBUG_API_BASEPATH: read("DEBUG_API_BASEPATH"),
  /** Hosts of the sockets: of the pages that manage devices, and of live data and everything else. */
  IOT_PLATFORM_SOCKET_BASEPATH: read("IOT_PLATFORM_SOCKET_BASEPATH"),
  IOT_PLATFORM_SOCKET_RTAPP_BASEPATH: read("IOT_PLATFORM_SOCKET_RTAPP_BASEPATH"),
  FILE_STORAGE_ROOT: read("FILE_STORAGE_ROOT"),
  /** Host of the sample spreadsheets. */
  STATIC_FILES_HOST: read("STATIC_FILES_HOST"),
  /** Where files are posted, where they are read afterwards, and two origins that each post names. */
  UPLOAD_ENDPOINT: read("UPLOAD_ENDPOINT"),
  UPLOAD_PUBLIC_BASE: read("UPLOAD_PUBLIC_BASE"),
  UPLOAD_DEVELOPMENT_ORIGIN: read("UPLOAD_DEVELOPMENT_ORIGIN"),
  UPLOAD_WEB_APP_ORIGIN: read("UPLOAD_WEB_APP_ORIGIN"),
  /** Hosts for a deployment that is named by KELVRA_DEPLOYMENT ("staging" or "production") alone. */
  STAGING_API_HOST: read("STAGING_API_HOST"),
  PRODUCTION_API_HOST: read("PRODUCTION_API_HOST"),
  VERSION_SLUG: read("VERSION_SLUG"),
  /** The service that turns cameras, and the proxy that hands on their streams (`CameraStream` says how). */
  TW_STRING_REPLACE_IP_CAMERA_API_BASE_PATH: read("TW_STRING_REPLACE_IP_CAMERA_API_BASE_PATH"),
  TW_STRING_REPLACE_IP_CAMERA_WEB_SOCKET_PATH: read("TW_STRING_REPLACE_IP_CAMERA_WEB_SOCKET_PATH"),
  /** Host name that takes the place of those above. */
  CUSTOM_HOST_NAME: read("CUSTOM_HOST_NAME"),
  KELVRA_DEPLOYMENT: read("KELVRA_DEPLOYMENT"),
  /** With the method "auth_token" the sign-in services get this token in a header, too. */
  KELVRA_AUTH_METHOD: read("KELVRA_AUTH_METHOD"),
  KELVRA_AUTH_TOKEN: read("KELVRA_AUTH_TOKEN"),
  PLATFORM_PUBLIC_KEY: read("PLATFORM_PUBLIC_KEY"),
  STAGING_PLATFORM_PUBLIC_KEY: read("STAGING_PLATFORM_PUBLIC_KEY"),

  SIGN_IN_API_KEY: read("SIGN_IN_API_KEY"),
  QUENBY_SIGN_IN_API_KEY: read("QUENBY_SIGN_IN_API_KEY"),
  FORGOT_PASSWORD_URL: read("FORGOT_PASSWORD_URL"),
  QUENBY_FORGOT_PASSWORD_URL: read("QUENBY_FORGOT_PASSWORD_URL"),
  STORE_TERMS_URL: read("STORE_TERMS_URL"),
  STORE_PRIVACY_POLICY_URL: read("STORE_PRIVACY_POLICY_URL"),
  /** The store's one hub; its position is "latitude,longitude". */
  STORE_CITY: read("STORE_CITY"),
  STORE_HUB_NAME: read("STORE_HUB_NAME"),
  STORE_HUB_POSITION: read("STORE_HUB_POSITION"),
  /** Written as "+91-9000000000", the primary one first. */
  STORE_SUPPORT_PHONES: read("STORE_SUPPORT_PHONES").split(",").filter(Boolean),
  STORE_SUPPORT_EMAIL: read("STORE_SUPPORT_EMAIL"),
  /** The messaging service's page that writes to the number in its "phone". */
  MESSAGING_SEND_URL: read("MESSAGING_SEND_URL"),
  /** The checkout of a browser (`phone/payment.ts` says what it is given and answers). */
  PAYMENT_PAGE_URL: read("PAYMENT_PAGE_URL"),
  /** Paytm's callback address; "{order_id}" in it stands for the gateway's order. */
  PAYMENT_CALLBACK_URL: read("PAYMENT_CALLBACK_URL"),

  /** Part of the address by which the application knows that it runs on the web host. */
  PLATFORM_WEB_HOST: read("PLATFORM_WEB_HOST"),
  /** Where an expired sign-in leads on the web host. */
  SIGN_IN_PAGE_URL: read("SIGN_IN_PAGE_URL"),
  PLATFORM_WEB_APP_URL: read("PLATFORM_WEB_APP_URL"),
  POLLUTION_WEB_APP_URL: read("POLLUTION_WEB_APP_URL"),
  FLOOD_WEB_APP_URL: read("FLOOD_WEB_APP_URL"),
  /** The account service's sign-in page, which hands a session on to the older web application. */
  ACCOUNT_SERVICE_SIGN_IN_URL: read("ACCOUNT_SERVICE_SIGN_IN_URL"),
  OLDER_WEB_APP_URL: read("OLDER_WEB_APP_URL"),
  PRIVACY_POLICY_URL: read("PRIVACY_POLICY_URL"),

  /** What the multi-site customer calls its sites, from the first on. */
  SITE_NAMES: read("SITE_NAMES").split(",").filter(Boolean),

  /** Where the fuel-delivery partner takes orders. */
  FUEL_PARTNER_EMAIL: read("FUEL_PARTNER_EMAIL"),
  /** The central pollution board's categories, each as "name=its e-mail address", with ";" between them. */
  BOARD_CATEGORIES: read("BOARD_CATEGORIES"),

  /** Customers and partners of the Vestrel firm, whose assets are commissioned as they are added. */
  VESTREL_CLIENT_IDS: read("VESTREL_CLIENT_IDS").split(",").filter(Boolean).map(Number),

  /** Production: where the testing manuals lie, and the file of each circuit type's. */
  TESTING_MANUALS_HOST: read("TESTING_MANUALS_HOST"),
  TESTING_MANUALS: readTable("TESTING_MANUALS"),
  /** Who issues the quality test reports of each product line. */
  PELL_REPORT_LOGO: read("PELL_REPORT_LOGO"),
  PELL_ISSUER_ADDRESS: read("PELL_ISSUER_ADDRESS"),
  PELL_ISSUER_EMAIL: read("PELL_ISSUER_EMAIL"),
  TRADE_REPORT_LOGO: read("TRADE_REPORT_LOGO"),
  TRADE_ISSUER_ADDRESS: read("TRADE_ISSUER_ADDRESS"),
  TRADE_ISSUER_EMAIL: read("TRADE_ISSUER_EMAIL"),
  /** The name that a model has on its label. */
  CARE_LABEL_NAMES: readTable("CARE_LABEL_NAMES"),
  INFRA_LABEL_NAMES: readTable("INFRA_LABEL_NAMES"),

  /** Address of map tiles, with {z}, {x} and {y}. */
  MAP_TILES_URL: read("MAP_TILES_URL"),
  MAP_ATTRIBUTION: read("MAP_ATTRIBUTION"),
  /** Service that names places and finds them; kit/maps/places.ts says what it is asked and answers. */
  MAP_PLACES_URL: read("MAP_PLACES_URL"),
  /** Host of the map service's own pages, which open outside of the application. "Open in maps" needs it. */
  MAP_PAGES_URL: read("MAP_PAGES_URL"),
  /** Latitude and longitude at which the map of a test drive's address begins. */
  RENTAL_MAP_CENTRE: read("RENTAL_MAP_CENTRE").split(","),

  /* Deployments' configurations have these names, too, but nothing here reads them: no build needs to fill them in. */
  TEMPERATURE_MONITORING_USERS_API_BASEPATH: read("TEMPERATURE_MONITORING_USERS_API_BASEPATH"),
  BUILD_MODE: read("BUILD_MODE"),
  TW_STRING_REPLACE_API_BASE_PATH: read("TW_STRING_REPLACE_API_BASE_PATH"),
  TW_STRING_REPLACE_API_BASE_PATH_OTHER_VENDOR: read("TW_STRING_REPLACE_API_BASE_PATH_OTHER_VENDOR"),
  TW_STRING_REPLACE_SOCKET_BASE_PATH: read("TW_STRING_REPLACE_SOCKET_BASE_PATH"),
  TW_STRING_REPLACE_RTAPP_SOCKET_BASE_PATH: read("TW_STRING_REPLACE_RTAPP_SOCKET_BASE_PATH"),
} as const;
