/**
 * Everything that a deployment decides, fixed when the application is built. The names are
 * those of the deployment's configuration; `.env` holds the demo platform's values.
 */
type Environment = Record<string, string | undefined>;

// The demo platform reads this module too, outside of any build.
const environment: Environment = (import.meta.env as Environment | undefined) ?? {};
const read = (key: string) => environment[`APP_${key}`] ?? "";

export const settings = {
  /** The phone build: requests go through the phone's own HTTP client. */
  MOBILE: read("MOBILE") === "true",
  /** Things, their data, customers, devices, rental, reports and alerts. */
  IOT_PLATFORM_API_BASEPATH: read("IOT_PLATFORM_API_BASEPATH"),
  /** Users, roles and preferences; the second name is the deployment's own. */
  IOT_PLATFORM_USERS_API_BASEPATH: read("IOT_PLATFORM_USERS_API_BASEPATH"),
  TEMPERATURE_MONITORING_USERS_API_BASEPATH: read("TEMPERATURE_MONITORING_USERS_API_BASEPATH"),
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
  BUILD_MODE: read("BUILD_MODE"),
  VERSION_SLUG: read("VERSION_SLUG"),
  TW_STRING_REPLACE_API_BASE_PATH: read("TW_STRING_REPLACE_API_BASE_PATH"),
  TW_STRING_REPLACE_API_BASE_PATH_OTHER_VENDOR: read("TW_STRING_REPLACE_API_BASE_PATH_OTHER_VENDOR"),
  /** The service that turns cameras, and the proxy that hands on their streams (`CameraStream` says how). */
  TW_STRING_REPLACE_IP_CAMERA_API_BASE_PATH: read("TW_STRING_REPLACE_IP_CAMERA_API_BASE_PATH"),
  TW_STRING_REPLACE_IP_CAMERA_WEB_SOCKET_PATH: read("TW_STRING_REPLACE_IP_CAMERA_WEB_SOCKET_PATH"),
  TW_STRING_REPLACE_SOCKET_BASE_PATH: read("TW_STRING_REPLACE_SOCKET_BASE_PATH"),
  TW_STRING_REPLACE_RTAPP_SOCKET_BASE_PATH: read("TW_STRING_REPLACE_RTAPP_SOCKET_BASE_PATH"),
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

  /** Part of the address by which the application knows that it runs on the web host. */
  PLATFORM_WEB_HOST: read("PLATFORM_WEB_HOST"),
  /** Where an expired sign-in leads on the web host. */
  SIGN_IN_PAGE_URL: read("SIGN_IN_PAGE_URL"),
  PLATFORM_WEB_APP_URL: read("PLATFORM_WEB_APP_URL"),
  POLLUTION_WEB_APP_URL: read("POLLUTION_WEB_APP_URL"),
  FLOOD_WEB_APP_URL: read("FLOOD_WEB_APP_URL"),
  PRIVACY_POLICY_URL: read("PRIVACY_POLICY_URL"),

  /** What the multi-site customer calls its sites, from the first on. */
  SITE_NAMES: read("SITE_NAMES").split(",").filter(Boolean),

  /** Customers and partners of the Vestrel firm, whose assets are commissioned as they are added. */
  VESTREL_CLIENT_IDS: read("VESTREL_CLIENT_IDS").split(",").filter(Boolean).map(Number),

  /** Address of map tiles, with {z}, {x} and {y}. */
  MAP_TILES_URL: read("MAP_TILES_URL"),
  MAP_ATTRIBUTION: read("MAP_ATTRIBUTION"),
  /** Service that names places and finds them; kit/maps/places.ts says what it is asked and answers. */
  MAP_PLACES_URL: read("MAP_PLACES_URL"),
  /** Host of the map service's own pages, which open outside of the application. */
  MAP_PAGES_URL: read("MAP_PAGES_URL"),
} as const;
