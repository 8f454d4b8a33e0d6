import { withTimeout } from "es-toolkit";
import { phone } from "@/phone";
import { settings } from "../settings";
import { getStorageItem } from "../storage";
import { notePlatformTime } from "../time/platform-clock";
import { renewalOf, showsPages, signInAnew, signInNow } from "./expiry";
import { RequestFailure } from "./RequestFailure";

/** The one text that users see when a request could not be completed. */
export const UNABLE_TO_LOAD = "Unable to load data!";

export interface RequestRecord {
  /** Path and query behind the service's base, beginning with "/". */
  url: string;
  method: string;
  /** JSON text. */
  body?: string;
  /** Replaces the default headers when it has at least one key. */
  head?: Record<string, string | number>;
  /** The answer when the platform no longer takes the sign-in, for requests that this is no failure to. */
  ifExpired?: object;
  /** A server that has broken down (5xx) decides nothing here, whatever it says. */
  needsSoundServer?: boolean;
}

interface RequestOptions {
  method: string;
  headers: Record<string, string | number>;
  credentials: "include";
  body?: string;
}

interface Service {
  base: string;
  sendsBody: boolean;
  /** A sign-in that can't be renewed is asked for anew. */
  leavesOnExpiry: boolean;
  fixedToken?: boolean;
  /** Goes by the session's cookie. */
  byCookieOnly?: boolean;
  /** Perhaps not the platform's: what it refuses says nothing about the sign-in. */
  isForeign?: boolean;
}

const platformPath = "/-/api/iot-platform/v1.1.0";

export function choosePlatformApiBase(): string {
  if (settings.IOT_PLATFORM_API_BASEPATH) return settings.IOT_PLATFORM_API_BASEPATH;
  if (settings.KELVRA_DEPLOYMENT === "staging") return settings.STAGING_API_HOST + platformPath;
  if (settings.KELVRA_DEPLOYMENT === "production") return settings.PRODUCTION_API_HOST + platformPath;
  return "";
}

function parseUrl(value: string): URL | undefined {
  try {
    return new URL(value);
  } catch {
    return undefined;
  }
}

/** An absolute address for a value that may be only a path on the page's own host. */
export function toAbsoluteUrl(value: string): string | undefined {
  if (parseUrl(value)) return value;
  const address = (globalThis.location?.origin ?? settings.PRODUCTION_API_HOST) + value;
  return parseUrl(address) ? address : undefined;
}

export function getPlatformPublicKey(): string {
  return settings.KELVRA_DEPLOYMENT === "staging"
    ? settings.STAGING_PLATFORM_PUBLIC_KEY
    : settings.PLATFORM_PUBLIC_KEY;
}

function onCustomHost(base: string): string {
  if (!settings.CUSTOM_HOST_NAME) return base;
  const path = parseUrl(base)?.pathname ?? base;
  return `https://${settings.CUSTOM_HOST_NAME}${path === "/" ? "" : path}`;
}

const usersBase = toAbsoluteUrl(settings.IOT_PLATFORM_USERS_API_BASEPATH) ?? "";

const platformService: Service = {
  base: onCustomHost(toAbsoluteUrl(choosePlatformApiBase()) ?? ""),
  sendsBody: true,
  leavesOnExpiry: true,
};
const usersService: Service = { base: onCustomHost(usersBase), sendsBody: true, leavesOnExpiry: true };
const preferencesService: Service = {
  // Keeps its own host whatever the main services are moved to.
  base: usersBase,
  sendsBody: true,
  leavesOnExpiry: false,
  byCookieOnly: true,
};
const signInService: Service = {
  base: onCustomHost(settings.TEMPERATURE_MONITORING_API_BASEPATH),
  sendsBody: true,
  leavesOnExpiry: true,
  fixedToken: true,
};
const profileService: Service = {
  base: onCustomHost(settings.PROFILE_API_BASEPATH),
  sendsBody: true,
  leavesOnExpiry: true,
};
const workflowReportsService: Service = { ...platformService, leavesOnExpiry: false, byCookieOnly: true };
const changeLogService: Service = {
  base: settings.CHANGE_LOG_API_BASEPATH,
  sendsBody: false,
  leavesOnExpiry: true,
};
const diagnosticsService: Service = {
  base: settings.DEBUG_API_BASEPATH,
  sendsBody: false,
  leavesOnExpiry: true,
};
const fileStorageService: Service = {
  base: onCustomHost(settings.FILE_STORAGE_ROOT),
  sendsBody: false,
  leavesOnExpiry: false,
};
/** For records whose whole address a page is given. It may be any host, so no token goes along. */
const addressedService: Service = {
  base: "",
  sendsBody: true,
  leavesOnExpiry: false,
  byCookieOnly: true,
  isForeign: true,
};

/** Who signs in gets the session's cookie from here. */
export const signInAddress = signInService.base;

const hasHead = ({ head = {} }: RequestRecord) => Object.keys(head).length > 0;

function headersOf(service: Service, request: RequestRecord): RequestOptions["headers"] {
  if (hasHead(request)) return { ...request.head, "Content-Type": "application/json" };
  const headers: RequestOptions["headers"] = { "Content-Type": "application/json" };
  if (service.byCookieOnly) return headers;
  const token = getStorageItem("Auth-Token");
  if (token) headers["auth_token"] = token;
  if (service.fixedToken && settings.KELVRA_AUTH_METHOD === "auth_token" && settings.KELVRA_AUTH_TOKEN) {
    headers["auth-token"] = settings.KELVRA_AUTH_TOKEN;
  }
  return headers;
}

const asTexts = (headers: RequestOptions["headers"]) =>
  Object.fromEntries(Object.entries(headers).map(([name, value]) => [name, String(value)]));

/** Also a request for which nobody has pressed anything may lead here: what is typed into the pages stays. */
function leaveForSignIn() {
  // Where nothing is left to renew, another window is signing out: no sign-in has expired.
  if (settings.MOBILE || showsPages() || !getStorageItem("Refresh-Token")) return signInAnew();
  globalThis.location.replace(`${settings.SIGN_IN_PAGE_URL}?rd=${globalThis.location.href}`);
}

/** No answer came, or none that can be read. */
const unanswered = () => new RequestFailure("failed", UNABLE_TO_LOAD);

/** Pages look into a reply at once: one that holds nothing is none. */
function replyOf(content: unknown): unknown {
  if (content === null) throw unanswered();
  return content;
}

/** What to do with an HTTP error status: it may give another answer than the one that came. */
type OnError = (status: number) => Promise<unknown>;

/**
 * The phone's HTTP client reports every HTTP error status as a failure, and a refusal's words with it.
 * It adds its cookies by itself.
 */
export function sendNativeRequest(
  address: string,
  options: RequestOptions,
  onError?: OnError,
  tellsTime = false,
): Promise<unknown> {
  const askedAt = Date.now();
  return new Promise((resolve, reject) => {
    const fail = () => reject(unanswered());
    try {
      const http = phone.http!;
      http.setDataSerializer("json");
      http.sendRequest(
        address,
        {
          method: options.method.toLowerCase(),
          headers: asTexts(options.headers),
          // The phone's client refuses to post nothing.
          ...(options.method === "GET" ? {} : { data: JSON.parse(options.body || "{}") }),
        },
        (reply) => {
          if (tellsTime) notePlatformTime(reply.headers?.["date"], askedAt);
          try {
            resolve(replyOf(JSON.parse(reply.data)));
          } catch {
            fail();
          }
        },
        // The client takes no asynchronous function here.
        (failure) => {
          const { status = 0, error = "" } = failure ?? {};
          // Its own codes are negative, and nobody knows what a platform that broke down has done.
          if (status < 400 || status >= 500) return fail();
          const answer = Promise.resolve(onError?.(status));
          answer.then((reply) => reply ?? replyOf(JSON.parse(error))).then(resolve, fail);
        },
      );
    } catch {
      fail();
    }
  });
}

async function sendBrowserRequest(
  address: string,
  options: RequestOptions,
  onError: OnError,
  tellsTime: boolean,
) {
  const askedAt = Date.now();
  try {
    const reply = await fetch(address, { ...options, headers: asTexts(options.headers) });
    if (tellsTime) notePlatformTime(reply.headers.get("Date"), askedAt);
    const answer = reply.ok ? undefined : await onError(reply.status);
    return answer ?? replyOf(await reply.json());
  } catch {
    throw unanswered();
  }
}

function requestOf(service: Service) {
  return (request: RequestRecord): Promise<unknown> => {
    const send = (onError: OnError) => {
      const options: RequestOptions = {
        method: request.method,
        headers: headersOf(service, request),
        credentials: "include",
        ...(service.sendsBody && request.body ? { body: request.body } : {}),
      };
      const sendRequest = settings.MOBILE && phone.http ? sendNativeRequest : sendBrowserRequest;
      // Another host's clock proves nothing, and what answers a GET may be a copy that was stored hours ago.
      const tellsTime = service.leavesOnExpiry && request.method !== "GET";
      return sendRequest(service.base + request.url, options, onError, tellsTime);
    };
    const signIn = signInNow();
    return send(async (status) => {
      if (status >= 500 && request.needsSoundServer) throw unanswered();
      if (status !== 401) return undefined;
      // Credentials of its own say nothing about the sign-in.
      if (request.ifExpired || hasHead(request) || service.isForeign) return request.ifExpired;
      const renewal = await renewalOf(signIn, service.leavesOnExpiry ? leaveForSignIn : undefined);
      // What was refused has changed nothing, so it can be sent once more.
      return renewal === "done" ? send(async () => undefined) : undefined;
    });
  };
}

export const requestPlatformApi = requestOf(platformService);
export const requestUsersApi = requestOf(usersService);
export const requestSignInApi = requestOf(signInService);
export const requestProfileApi = requestOf(profileService);
export const requestPreferencesApi = requestOf(preferencesService);
export const requestWorkflowReportsApi = requestOf(workflowReportsService);
export const requestChangeLogApi = requestOf(changeLogService);
export const requestDiagnosticsApi = requestOf(diagnosticsService);
export const requestFileStorageApi = requestOf(fileStorageService);
export const requestAddress = requestOf(addressedService);

/** The web host shows these figures to anybody: no token goes along. */
export async function requestStatisticsApi({ url }: RequestRecord): Promise<unknown> {
  try {
    const address = settings.PLATFORM_WEB_APP_URL + platformPath + url;
    await phone.ready;
    if (settings.MOBILE && phone.http) {
      const options = { method: "GET", headers: {}, credentials: "include" } as const;
      return await sendNativeRequest(address, options);
    }
    return replyOf(await (await fetch(address, { credentials: "omit" })).json());
  } catch {
    throw unanswered();
  }
}

const CAMERA_TIME_OUT = 10_000;

/** Cameras are turned by a service that knows no headers of ours; one that hangs must not hold up the others. */
export async function requestCameraApi({ url, method }: RequestRecord): Promise<unknown> {
  const address = settings.TW_STRING_REPLACE_IP_CAMERA_API_BASE_PATH + url;
  const signIn = signInNow();
  // Nothing is sent again: a start that overtook its stop would turn the camera on and on. The next press works.
  const renewExpired = async (status: number) => {
    if (status === 401) await renewalOf(signIn);
  };
  const waiting = new AbortController();
  const timer = setTimeout(() => waiting.abort(), CAMERA_TIME_OUT);
  try {
    // Only the phone's client has the session's cookie.
    if (settings.MOBILE && phone.http) {
      const options = { method, headers: {}, credentials: "include" } as const;
      const request = () => sendNativeRequest(address, options, renewExpired);
      return await withTimeout(request, CAMERA_TIME_OUT);
    }
    const reply = await fetch(address, { method, credentials: "include", signal: waiting.signal });
    await renewExpired(reply.status);
    return await reply.json();
  } catch {
    throw unanswered();
  } finally {
    clearTimeout(timer);
  }
}
