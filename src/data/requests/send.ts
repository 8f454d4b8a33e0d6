import { isNil } from "es-toolkit";
import { forgetAhead, keepAhead, takeAhead } from "./ahead";
import { tellLostAnswer } from "./lost-answers";
import { RequestFailure } from "./RequestFailure";
import type { Deed, Endpoint, Id, PathParameters, ServiceName, Unread } from "./endpoint";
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

type QueryValue = string | number | boolean | readonly Id[] | EachOf | undefined;
/** What stands behind a path's "?", in this order. What is undefined is left out. */
export type QueryValues = Readonly<Record<string, QueryValue>>;
/** Texts that come one by one under the same key. */
interface EachOf {
  each: readonly string[];
}

interface Extras {
  query?: QueryValues;
  /** Sent whole as JSON. */
  body?: unknown;
  head?: RequestRecord["head"];
  ifExpired?: RequestRecord["ifExpired"];
  needsSoundServer?: RequestRecord["needsSoundServer"];
  /** Rental vendors' pages ask for their rented things, too. */
  rental?: boolean;
}

/** Ids may be texts such as "all" or "*"; one out of an address must not lead to another path. */
function fillPath(path: string, params: Record<string, Id>): string {
  return path.replace(/\{(\w+)\}/g, (_, name: string) => encodeURIComponent(params[name]!));
}

const recordsToEdit = new WeakSet<object>();
/** For records that an edit sends back: `send(…).then(unread(toEdit))`. What is null in them stays null. */
export function toEdit<Stored>(record: Stored): Stored {
  recordsToEdit.add(Object(record));
  return record;
}
export const isToEdit = (answer: object) => recordsToEdit.has(answer);

/** What users read when the answer to a change was lost. */
export const MAY_BE_SAVED = "No answer came. This may have been saved: please look before you try again.";
const MAY_BE_SENT = "No answer came. The message may have been sent all the same.";

const answersToDeeds = new WeakSet<object>();
/** What changes or sends something and is refused without words must not say that nothing could be loaded. */
export const answersDeed = (answer: object) => answersToDeeds.has(answer);

/** A lost answer to a change is no lost change. */
const withDoubt = (does: Deed) => (error: unknown) => {
  if (!(error instanceof RequestFailure)) throw error;
  if (does === "sends") throw new RequestFailure(error.kind, MAY_BE_SENT);
  tellLostAnswer();
  throw new RequestFailure(error.kind, MAY_BE_SAVED, true);
};

export function send<Path extends string, Answer>(
  endpoint: Endpoint<Path, Answer>,
  params: PathParameters<Path>,
  { query, body, head, ifExpired, needsSoundServer, rental }: Extras = {},
): Promise<Unread<Answer>> {
  const url = fillPath(endpoint.path, params) + queryOf({ ...query, ...(rental && { rental }) });
  const ahead = endpoint.method === "GET" && takeAhead(url);
  if (ahead) return ahead as Promise<Unread<Answer>>;
  const answer = services[endpoint.service]({
    url,
    method: endpoint.method,
    ...(body === undefined ? {} : { body: JSON.stringify(body) }),
    ...(head ? { head } : {}),
    ...(ifExpired ? { ifExpired } : {}),
    ...(needsSoundServer ? { needsSoundServer } : {}),
  }) as Promise<Unread<Answer>>;
  if (endpoint.does === "reads") return answer;
  return answer.then((reply) => {
    answersToDeeds.add(Object(reply));
    return reply;
  }, withDoubt(endpoint.does));
}

/** Mends an answer on its way, whether it is a refusal or not: `send(…).then(unread(wholeThingsList))`. */
export const unread =
  <Answer, Mended>(mend: (answer: Answer) => Mended) =>
  (answer: Unread<Answer>) =>
    mend(answer as Answer) as Unread<Mended>;

/** Asks for what a page will ask for first, while its code is still on its way. */
export function sendAhead<Path extends string>(
  endpoint: Endpoint<Path, unknown>,
  params: PathParameters<Path>,
) {
  // What the page before has not used is older.
  forgetAhead();
  keepAhead(fillPath(endpoint.path, params), send(endpoint, params));
}

/** Lists such as "[1,2]" are sent as they stand; what would end the value is not. */
const inQuery = (value: string | number | boolean) =>
  encodeURIComponent(value).replace(/%(?:5B|5D|2C|3A)/g, decodeURIComponent);

function textsOf(value: QueryValue): string[] {
  // A record may hold null where its type says nothing.
  if (isNil(value)) return [];
  if (typeof value !== "object") return [inQuery(value)];
  // The platform writes the blank in a tag's name as "+".
  if ("each" in value) return value.each.map((one) => inQuery(one).replaceAll("%20", "+"));
  return [`[${value.map((entry) => encodeURIComponent(entry)).join(",")}]`];
}

/** The one place that writes a query to the platform. */
function queryOf(values: QueryValues): string {
  const parts = Object.entries(values).flatMap(([key, value]) =>
    textsOf(value).map((text) => `${key}=${text}`),
  );
  return parts.length > 0 ? `?${parts.join("&")}` : "";
}

const isNothing = (value: QueryValue) => !value || (Array.isArray(value) && value.length === 0);

/** Filters that are not chosen (0, an empty text or list, or missing) stay out of a query. */
export const chosen = <Value extends QueryValue>(value: Value) => (isNothing(value) ? undefined : value);
