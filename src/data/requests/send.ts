import type { Endpoint, Id, PathParameters, ServiceName } from "./endpoint";
import {
  requestCameraApi,
  requestChangeLogApi,
  requestDiagnosticsApi,
  requestFileStorageApi,
  requestPlatformApi,
  requestPreferencesApi,
  requestProfileApi,
  requestSignInApi,
  requestStatisticsApi,
  requestUsersApi,
  requestWorkflowReportsApi,
  type RequestRecord,
} from "./services";

const services: Record<ServiceName, (request: RequestRecord) => Promise<unknown>> = {
  platform: requestPlatformApi,
  users: requestUsersApi,
  signIn: requestSignInApi,
  profile: requestProfileApi,
  preferences: requestPreferencesApi,
  workflowReports: requestWorkflowReportsApi,
  changeLog: requestChangeLogApi,
  diagnostics: requestDiagnosticsApi,
  fileStorage: requestFileStorageApi,
  cameras: requestCameraApi,
  statistics: requestStatisticsApi,
};

interface Extras {
  /** Appended as it stands; it brings its own "?" or "&". */
  query?: string;
  /** Sent whole as JSON. */
  body?: unknown;
  head?: RequestRecord["head"];
  ifExpired?: RequestRecord["ifExpired"];
  /** Rental vendors' pages ask for their rented things, too. */
  rental?: boolean;
}

const withRentalFlag = (url: string, rental = false) =>
  rental ? `${url}${url.includes("?") ? "&" : "?"}rental=true` : url;

/** Ids may be texts such as "all" or "*"; one out of an address must not lead to another path. */
function fillPath(path: string, params: Record<string, Id>): string {
  return path.replace(/\{(\w+)\}/g, (_, name: string) => encodeURIComponent(params[name]!));
}

export function send<Path extends string, Answer>(
  endpoint: Endpoint<Path, Answer>,
  params: PathParameters<Path>,
  { query = "", body, head, ifExpired, rental }: Extras = {},
): Promise<Answer> {
  return services[endpoint.service]({
    url: withRentalFlag(fillPath(endpoint.path, params) + query, rental),
    method: endpoint.method,
    ...(body === undefined ? {} : { body: JSON.stringify(body) }),
    ...(head ? { head } : {}),
    ...(ifExpired ? { ifExpired } : {}),
  }) as Promise<Answer>;
}

type QueryValue = string | number | boolean | undefined;

/** Lists such as "[1,2]" are sent as they stand; what would end the value is not. */
const inQuery = (value: string | number | boolean) =>
  encodeURIComponent(value).replace(/%(?:5B|5D|2C|3A)/g, decodeURIComponent);

/** The query of the values that are given, in their order. */
export function queryOf(values: Record<string, QueryValue>): string {
  const parts = Object.entries(values).flatMap(([key, value]) =>
    value === undefined ? [] : [`${key}=${inQuery(value)}`],
  );
  return parts.length > 0 ? `?${parts.join("&")}` : "";
}

/** Filters that are not chosen (0, empty text or missing) stay out of a query. */
export const chosen = <Value extends QueryValue>(value: Value) => value || undefined;

/** Some callers leave the "?" of their query to the operation. */
export const asQuery = (query: string) => (query.startsWith("?") ? query : `?${query}`);
