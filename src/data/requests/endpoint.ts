/**
 * How one operation of the platform is written down: its service, method, path and what it
 * answers. The client sends by it and the demo platform serves by it, so a path stands once.
 */
export type ServiceName =
  | "platform"
  | "users"
  | "signIn"
  | "profile"
  | "preferences"
  | "workflowReports"
  | "changeLog"
  | "diagnostics"
  | "fileStorage"
  | "cameras"
  | "statistics";
export type Method = "GET" | "POST" | "PUT";

/** What the platform's services answer with; the payload stands beside it. */
export interface ReplyState {
  /** "success", 403 without access, anything else for a failure. */
  status?: string | number;
  message?: string;
}
/** Payload fields are missing whenever the platform refuses. */
export type Reply<Payload = object> = ReplyState & Partial<Payload>;

type ParameterNames<Path extends string> = Path extends `${string}{${infer Name}}${infer Rest}`
  ? Name | ParameterNames<Rest>
  : never;
export type Id = string | number;
/** Ids under the names that they have in a path: `Ids<"client_id" | "user_id">`. */
export type Ids<Names extends string> = Record<Names, Id>;
export type PathParameters<Path extends string> = Ids<ParameterNames<Path>>;

/** A customer's application, which most operations work in. */
export interface ClientApplication {
  client_id: Id;
  application_id: Id;
}
/** A thing there. */
export interface ClientThing extends ClientApplication {
  thing_id: Id;
}
/** The application of a partner, over all its customers. */
export interface VendorApplication {
  vendor_id: Id;
  application_id: Id;
}

/** A period, as most queries name its ends. */
export interface TimeWindow {
  from_time: number;
  upto_time: number;
}

/** Without an answer nobody knows whether a change was saved, or a message sent. */
export type Deed = "reads" | "changes" | "sends";

export interface Endpoint<Path extends string = string, Answer = unknown> {
  service: ServiceName;
  method: Method;
  path: Path;
  does: Deed;
  /** Only for the type checker: no endpoint carries a value here. */
  readonly answer?: Answer;
}

function methodOf(service: ServiceName, method: Method, does: Deed = method === "GET" ? "reads" : "changes") {
  return <Path extends string>(path: Path) => ({
    /** Names the reply's type: `platform.get("/things").replies<ThingsListResponse>()`. */
    replies: <Answer>(): Endpoint<Path, Answer> => ({ service, method, path, does }),
  });
}

const serviceOf = (service: ServiceName) => ({
  get: methodOf(service, "GET"),
  post: methodOf(service, "POST"),
  put: methodOf(service, "PUT"),
  /** Asks for something whose description is too long for an address. */
  question: methodOf(service, "POST", "reads"),
  /** Has a message sent to somebody, such as a one-time code. */
  message: methodOf(service, "POST", "sends"),
});

export const platform = serviceOf("platform");
export const users = serviceOf("users");
export const signIn = serviceOf("signIn");
export const profile = serviceOf("profile");
export const preferences = serviceOf("preferences");
export const workflowReports = serviceOf("workflowReports");
export const changeLog = serviceOf("changeLog");
export const fileStorage = serviceOf("fileStorage");
export const cameras = serviceOf("cameras");
export const statistics = serviceOf("statistics");

declare const inside: unique symbol;
/**
 * What the platform has answered, which may be a refusal. Its fields are of no use as they are:
 * `replyOf` and `outcomeOf` open it.
 */
export type Unread<Answer> = { readonly [Field in keyof Answer]?: unknown } & { readonly [inside]?: Answer };
/** Refuses what nobody has opened. */
export type Opened<Value> = [Value] extends [never]
  ? unknown
  : typeof inside extends keyof Value
    ? never
    : unknown;
