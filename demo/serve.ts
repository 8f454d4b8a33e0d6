import type { Endpoint, PathParameters, ServiceName } from "@/data/requests/endpoint";
import type { Account } from "./accounts";

/** One request of a signed-in user, or of nobody yet. */
export interface Call<Path extends string = string> {
  /** Ids of the path, as texts. */
  params: Record<keyof PathParameters<Path>, string>;
  query: URLSearchParams;
  /** The parsed JSON; whatever the client chose to send. */
  body: Record<string, unknown>;
  headers: Record<string, string | undefined>;
  /** Only missing for operations that are served before sign-in. */
  user: Account;
  /** Lets the sign-in services set the session's cookie. */
  setCookie(name: string, value: string): void;
}

type Handler<Path extends string, Answer> = (call: Call<Path>) => Answer | Promise<Answer>;

interface Served {
  endpoint: Endpoint;
  pattern: RegExp;
  names: string[];
  handler: Handler<string, unknown>;
  open: boolean;
}

/** Where each service stands on the demo platform; `.env.demo` names the same places. */
export const bases: Record<ServiceName, string> = {
  platform: "/-/api/iot-platform/v1.1.0",
  users: "/-/api/user-management/v2.0.0",
  signIn: "/v1.0",
  profile: "/v1.3",
  preferences: "/-/api/user-management/v2.0.0",
  workflowReports: "/-/api/iot-platform/v1.1.0",
  changeLog: "/change-log/",
  diagnostics: "/diagnostics",
  fileStorage: "",
  statistics: "/-/api/iot-platform/v1.1.0",
  cameras: "/api/kelvra/pollution_monitoring/ip_camera/hikvision/",
};

const served: Served[] = [];

function add(endpoint: Endpoint, handler: Handler<string, unknown>, open: boolean) {
  const path = endpoint.path.split("?")[0]!;
  const names = [...path.matchAll(/\{(\w+)\}/g)].map((match) => match[1]!);
  const source = path.replace(/[.*+?^$|[\]\\]/g, "\\$&").replace(/\{\w+\}/g, "([^/]+)");
  served.push({
    endpoint,
    pattern: new RegExp(`^${bases[endpoint.service]}${source}$`),
    names,
    handler,
    open,
  });
}

/** Answers an operation for signed-in users; everybody else is refused before. */
export function serve<Path extends string, Answer>(
  endpoint: Endpoint<Path, Answer>,
  handler: Handler<Path, Answer>,
) {
  add(endpoint, handler as Handler<string, unknown>, false);
}

/** Answers an operation that needs no sign-in. */
export function serveToAnyone<Path extends string, Answer>(
  endpoint: Endpoint<Path, Answer>,
  handler: Handler<Path, Answer>,
) {
  add(endpoint, handler as Handler<string, unknown>, true);
}

export function findServed(method: string, path: string) {
  for (const entry of served) {
    if (entry.endpoint.method !== method) continue;
    const match = entry.pattern.exec(path);
    if (!match) continue;
    const params = Object.fromEntries(
      entry.names.map((name, i) => [name, decodeURIComponent(match[i + 1]!)]),
    );
    return { ...entry, params };
  }
  return undefined;
}

/** The file storage has no base of its own; its paths begin like the platform's. */
export const isServicePath = (path: string) =>
  path.startsWith("/-/") || Object.values(bases).some((base) => base !== "" && path.startsWith(base));

/** What the platform answers when somebody asks for things that are not theirs. */
export const refused = { status: 403, message: "You are not authorised to view this page!" } as const;
