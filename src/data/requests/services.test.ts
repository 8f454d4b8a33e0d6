import { afterEach, describe, expect, it, vi } from "vitest";
import type { NativeHttp } from "@/phone";
import { removeStorageItem, setStorageItem } from "../storage";
import type { Renewal } from "./expiry";

const deployment = {
  MOBILE: "",
  IOT_PLATFORM_API_BASEPATH: "https://api.test/-/platform/v1",
  IOT_PLATFORM_USERS_API_BASEPATH: "https://api.test/-/users/v2",
  TEMPERATURE_MONITORING_API_BASEPATH: "https://api.test/v1.0",
  PROFILE_API_BASEPATH: "https://api.test/v1.3",
  CHANGE_LOG_API_BASEPATH: "https://log.test/",
  DEBUG_API_BASEPATH: "https://debug.test",
  FILE_STORAGE_ROOT: "https://api.test",
  SIGN_IN_PAGE_URL: "https://web.test/accounts/login",
};

/** The bases are worked out when the module loads: each deployment needs a fresh one. */
async function deploy(settings: Record<string, string> = {}, http?: NativeHttp) {
  vi.resetModules();
  for (const [key, value] of Object.entries({ ...deployment, ...settings })) vi.stubEnv(`APP_${key}`, value);
  vi.doMock("@/phone", () => ({ phone: { http } }));
  return import("./services");
}

function answerWith(body: string, status = 200) {
  const fetch = vi.fn<typeof globalThis.fetch>(async () => new Response(body, { status }));
  vi.stubGlobal("fetch", fetch);
  return fetch;
}

const post = { url: "/things", method: "POST", body: '{"a":1}' };

afterEach(() => {
  vi.unstubAllEnvs();
  vi.unstubAllGlobals();
  vi.doUnmock("@/phone");
});

describe("headers", () => {
  const json = { "Content-Type": "application/json" };
  const fixed = { KELVRA_AUTH_METHOD: "auth_token", KELVRA_AUTH_TOKEN: "fixed" };

  it.each([
    ["nobody is signed in", "requestPlatformApi", "", undefined, {}, json],
    ["the stored token", "requestPlatformApi", "t1", undefined, {}, { ...json, auth_token: "t1" }],
    ["an empty head changes nothing", "requestSignInApi", "t1", {}, {}, { ...json, auth_token: "t1" }],
    [
      "a head replaces all others",
      "requestSignInApi",
      "t1",
      { "Api-Key": "k", "app-id": 2, "Content-Type": "text/plain" },
      fixed,
      { ...json, "Api-Key": "k", "app-id": "2" },
    ],
    [
      "the deployment's fixed token",
      "requestSignInApi",
      "",
      undefined,
      fixed,
      { ...json, "auth-token": "fixed" },
    ],
    ["which only sign-in services get", "requestUsersApi", "", undefined, fixed, json],
    ["preferences go by the cookie", "requestPreferencesApi", "t1", undefined, {}, json],
  ] as const)("%s", async (_, request, token, head, settings, expected) => {
    const requests = await deploy(settings);
    const fetch = answerWith("{}");
    setStorageItem("Auth-Token", token);
    await requests[request]({ ...post, head });
    expect(fetch.mock.calls[0]![1]).toEqual({
      method: "POST",
      credentials: "include",
      headers: expected,
      body: post.body,
    });
  });
});

describe("addresses", () => {
  const moved = { CUSTOM_HOST_NAME: "own.test" };
  const unset = { IOT_PLATFORM_API_BASEPATH: "", STAGING_API_HOST: "https://staging.test" };

  it.each([
    ["requestPlatformApi", {}, "https://api.test/-/platform/v1/things"],
    ["requestPlatformApi", moved, "https://own.test/-/platform/v1/things"],
    ["requestUsersApi", moved, "https://own.test/-/users/v2/things"],
    ["requestSignInApi", moved, "https://own.test/v1.0/things"],
    ["requestProfileApi", moved, "https://own.test/v1.3/things"],
    ["requestFileStorageApi", moved, "https://own.test/things"],
    ["requestPreferencesApi", moved, "https://api.test/-/users/v2/things"],
    ["requestDiagnosticsApi", moved, "https://debug.test/things"],
    ["requestPlatformApi", unset, `${window.location.origin}/things`],
    [
      "requestPlatformApi",
      { ...unset, KELVRA_DEPLOYMENT: "staging" },
      "https://staging.test/-/api/iot-platform/v1.1.0/things",
    ],
    [
      "requestPlatformApi",
      { ...unset, KELVRA_DEPLOYMENT: "production", PRODUCTION_API_HOST: "https://live.test" },
      "https://live.test/-/api/iot-platform/v1.1.0/things",
    ],
  ] as const)("%s with %o", async (request, settings, address) => {
    const requests = await deploy(settings);
    const fetch = answerWith("{}");
    await requests[request](post);
    expect(fetch.mock.calls[0]![0]).toBe(address);
  });
});

describe("in the browser", () => {
  it("hands back what the platform says, whatever the HTTP status", async () => {
    const { requestPlatformApi } = await deploy();
    answerWith('{"status":403,"message":"No"}', 403);
    await expect(requestPlatformApi(post)).resolves.toEqual({ status: 403, message: "No" });
  });

  it("takes no word of a server that has broken down where a sign-in depends on it", async () => {
    const { requestSignInApi } = await deploy();
    answerWith('{"Status":"Failure"}', 503);
    await expect(requestSignInApi(post)).resolves.toEqual({ Status: "Failure" });
    await expect(requestSignInApi({ ...post, needsSoundServer: true })).rejects.toThrow("Unable to load");
    // Else a short fault there would end everybody's sign-in.
    const { loginWithRefreshToken } = await import("../endpoints/session");
    await expect(loginWithRefreshToken({})).rejects.toThrow("Unable to load");
  });

  it.each([
    ["a wrong clock", "POST", 60, 0, 60],
    ["a copy that was stored an hour ago", "GET", -60, 0, 0],
    ["a phone that slept for an hour before it read the answer", "POST", 0, 60, 0],
  ])("knows the platform's time in spite of %s", async (_, method, answeredAt, readAt, ahead) => {
    const minute = (count: number) => Date.UTC(2026, 0, 1, 0, count);
    vi.useFakeTimers({ now: minute(0), toFake: ["Date"] });
    const { requestPlatformApi } = await deploy();
    const { now } = await import("../time/platform-clock");
    vi.stubGlobal("fetch", async () => {
      vi.setSystemTime(minute(readAt));
      return new Response("{}", { headers: { Date: new Date(minute(answeredAt)).toUTCString() } });
    });
    await requestPlatformApi({ ...post, method });
    const difference = now() - Date.now() / 1000;
    vi.useRealTimers();
    expect(difference).toBe(ahead * 60);
  });

  it("sends no body to services that only answer questions", async () => {
    const { requestChangeLogApi } = await deploy();
    const fetch = answerWith("{}");
    await requestChangeLogApi(post);
    expect(fetch.mock.calls[0]![1]).not.toHaveProperty("body");
  });

  it.each([
    ["requestPlatformApi", true],
    ["requestUsersApi", true],
    ["requestFileStorageApi", false],
    ["requestPreferencesApi", false],
  ] as const)(
    "a sign-in that nobody renews leads from %s to the sign-in page: %s",
    async (request, leaves) => {
      // The one way that this window can go is to another hash.
      window.location.hash = "#/a?b=1";
      const page = window.location.href;
      setStorageItem("Refresh-Token", "r1");
      const requests = await deploy({ SIGN_IN_PAGE_URL: "#/accounts/login" });
      answerWith('{"status":"failure"}', 401);
      await expect(requests[request](post)).resolves.toEqual({ status: "failure" });
      expect(window.location.hash).toBe(leaves ? `#/accounts/login?rd=${page}` : "#/a?b=1");
    },
  );

  it.each<[string, object, string | undefined]>([
    ["of a sign-in that was renewed meanwhile", {}, "t2"],
    ["of a sign-in that was ended meanwhile", {}, undefined],
    ["of credentials that a request brings along", { head: { "Api-Key": "k" } }, "t1"],
  ])("a refusal %s leaves the page alone", async (_, more, stored) => {
    window.location.hash = "#/a";
    const { requestSignInApi } = await deploy({ SIGN_IN_PAGE_URL: "#/accounts/login" });
    setStorageItem("Auth-Token", "t1");
    vi.stubGlobal("fetch", async () => {
      // What another window does is heard of after the refusal.
      setTimeout(() => (stored ? setStorageItem("Auth-Token", stored) : removeStorageItem("Auth-Token")));
      return new Response('{"status":"failure"}', { status: 401 });
    });
    await requestSignInApi({ ...post, ...more });
    expect(window.location.hash).toBe("#/a");
  });

  it("rejects with one text when there is no reply to read", async () => {
    const { requestPlatformApi } = await deploy();
    for (const body of ["<html>", "null"]) {
      answerWith(body);
      await expect(requestPlatformApi(post)).rejects.toThrow("Unable to load data!");
    }
    vi.stubGlobal("fetch", () => Promise.reject(new TypeError("offline")));
    await expect(requestPlatformApi(post)).rejects.toThrow("Unable to load data!");
  });
});

describe("on the phone", () => {
  const phone = (send: NativeHttp["sendRequest"]) => {
    const http = {
      setDataSerializer: vi.fn<NativeHttp["setDataSerializer"]>(),
      sendRequest: vi.fn(send),
      getCookieString: () => "",
    };
    return { http, deployed: deploy({ MOBILE: "true" }, http) };
  };

  it("sends through the phone's own client", async () => {
    const { http, deployed } = phone((_address, _options, done) => done({ data: '{"status":"success"}' }));
    const { requestSignInApi } = await deployed;
    const reply = requestSignInApi({ ...post, head: { "app-id": 2 } });
    await expect(reply).resolves.toEqual({ status: "success" });
    expect(http.setDataSerializer).toHaveBeenCalledWith("json");
    expect(http.sendRequest.mock.calls[0]!.slice(0, 2)).toEqual([
      "https://api.test/v1.0/things",
      { method: "post", headers: { "app-id": "2", "Content-Type": "application/json" }, data: { a: 1 } },
    ]);
  });

  it("posts an empty record where there is nothing to say", async () => {
    const { http, deployed } = phone((_address, _options, done) => done({ data: "{}" }));
    const { requestSignInApi } = await deployed;
    await requestSignInApi({ url: "/login/refresh", method: "POST", head: { "Refresh-Token": "r" } });
    await requestSignInApi({ url: "/things", method: "GET" });
    expect(http.sendRequest.mock.calls.map(([, { method, data }]) => [method, data])).toEqual([
      ["post", {}],
      ["get", undefined],
    ]);
  });

  it.each<[string, NativeHttp["sendRequest"]]>([
    ["no answer", (_address, _options, _done, failed) => failed({ status: -4, error: "Timed out" })],
    ["a server error", (_address, _options, _done, failed) => failed({ status: 500, error: "{}" })],
    ["a reply that is no JSON", (_address, _options, done) => done({ data: "<html>" })],
    [
      "a client that throws",
      () => {
        throw new Error("no bridge");
      },
    ],
  ])("rejects on %s", async (_, send) => {
    const { requestPlatformApi } = await phone(send).deployed;
    await expect(requestPlatformApi(post)).rejects.toThrow("Unable to load data!");
  });

  it("hands back what the platform refuses with, whatever the HTTP status", async () => {
    const refusal = { status: "failure", message: "The plan is full." };
    const { deployed } = phone((_address, _options, _done, failed) =>
      failed({ status: 400, error: JSON.stringify(refusal) }),
    );
    await expect((await deployed).requestPlatformApi(post)).resolves.toEqual(refusal);
  });

  it("sends what goes by the session's cookie through the client that has it", async () => {
    const { http, deployed } = phone((_address, _options, done) => done({ data: '{"status":"success"}' }));
    const { requestPreferencesApi, requestCameraApi } = await deployed;
    setStorageItem("Auth-Token", "t1");
    const preferences = { url: "/preferences", method: "PUT", body: '{"language":"hi"}' };
    await expect(requestPreferencesApi(preferences)).resolves.toEqual({ status: "success" });
    expect(http.sendRequest.mock.calls[0]!.slice(0, 2)).toEqual([
      "https://api.test/-/users/v2/preferences",
      { method: "put", headers: { "Content-Type": "application/json" }, data: { language: "hi" } },
    ]);
    await requestCameraApi({ url: "command?cmd=stop&cam=8", method: "GET" });
    expect(http.sendRequest.mock.lastCall![0]).toMatch(/command\?cmd=stop&cam=8$/);
  });

  it("knows the platform's time where the phone's clock is an hour slow", async () => {
    const date = new Date(Date.now() + 3_600_000).toUTCString();
    const { deployed } = phone((_address, _options, done) => done({ data: "{}", headers: { date } }));
    await (await deployed).requestPlatformApi(post);
    const { now } = await import("../time/platform-clock");
    expect(Math.round((now() - Date.now() / 1000) / 60)).toBe(60);
  });
});

describe("services that aren't the platform's own", () => {
  afterEach(() => void vi.useRealTimers());

  it("a camera that never answers is given up after ten seconds", async () => {
    const { requestCameraApi } = await deploy({
      TW_STRING_REPLACE_IP_CAMERA_API_BASE_PATH: "https://cam.test/",
    });
    const fetch = vi.fn(
      (_address: string, { signal }: RequestInit) =>
        new Promise((_, reject) => signal!.addEventListener("abort", reject)),
    );
    vi.stubGlobal("fetch", fetch);
    vi.useFakeTimers();
    const answered = vi.fn<(error: Error) => void>();
    void requestCameraApi({ url: "command?cmd=stop&cam=8", method: "GET" }).catch(answered);
    await vi.advanceTimersByTimeAsync(9900);
    expect([fetch.mock.calls[0]![0], answered.mock.calls.length]).toEqual([
      "https://cam.test/command?cmd=stop&cam=8",
      0,
    ]);
    await vi.advanceTimersByTimeAsync(200);
    expect(answered.mock.lastCall![0].message).toBe("Unable to load data!");
  });

  it.each([
    ["requestStatisticsApi", "https://web.test/-/api/iot-platform/v1.1.0/count", "omit"],
    ["requestAddress", "/count", "include"],
  ] as const)("no token goes along with %s", async (request, address, credentials) => {
    const requests = await deploy({ PLATFORM_WEB_APP_URL: "https://web.test" });
    setStorageItem("Auth-Token", "t1");
    const fetch = answerWith("{}");
    await requests[request]({ url: "/count", method: "GET" });
    expect(fetch.mock.calls[0]).toMatchObject([address, { credentials }]);
    expect(fetch.mock.calls[0]![1]!.headers ?? {}).not.toHaveProperty("auth_token");
  });
});

describe("when the token has run out", () => {
  const newToken = { renewal: "done", token: "t2", user: "7" } as const;
  type Kept = { renewal: Renewal; token?: string; user?: string };

  /** A platform that takes no token but "t2", and an application that has this to offer in place of "t1". */
  async function expire(kept: Kept, isPhone: boolean) {
    const sent: string[] = [];
    const answerTo = (headers: Record<string, string> = {}) => {
      sent.push(headers["auth_token"]!);
      return headers["auth_token"] === "t2" ? 200 : 401;
    };
    const bodies = { 200: '{"status":"success"}', 401: '{"status":"failure","message":"Expired."}' };
    vi.stubGlobal("fetch", async (_: string, { headers }: { headers: Record<string, string> }) => {
      const status = answerTo(headers);
      return new Response(bodies[status], { status });
    });
    const http: NativeHttp = {
      setDataSerializer: () => {},
      getCookieString: () => "",
      sendRequest: (_address, { headers }, done, failed) => {
        const status = answerTo(headers);
        if (status === 200) done({ data: bodies[status] });
        else failed({ status, error: bodies[status] });
      },
    };
    const requests = await deploy(isPhone ? { MOBILE: "true" } : {}, isPhone ? http : undefined);
    setStorageItem("Auth-Token", "t1");
    setStorageItem("User-Id", "7");
    const renew = vi.fn(async () => {
      await Promise.resolve();
      if (kept.token) setStorageItem("Auth-Token", kept.token);
      if (kept.user) setStorageItem("User-Id", kept.user);
      return kept.renewal;
    });
    const signInAnew = vi.fn<() => void>();
    (await import("./expiry")).keepSignInBy({ renew, signInAnew, showsPages: true });
    return { requests, renew, signInAnew, sent };
  }

  it("is sent once more, too, when the same token holds again", async () => {
    const { requests, sent } = await expire({ renewal: "done" }, true);
    await requests.requestPlatformApi(post);
    expect(sent).toEqual(["t1", "t1"]);
  });

  it.each([false, true])(
    "a refused request is sent once more with the new one (phone: %s)",
    async (isPhone) => {
      const { requests, signInAnew, sent } = await expire(newToken, isPhone);
      const replies = [requests.requestPlatformApi(post), requests.requestFileStorageApi(post)];
      await expect(Promise.all(replies)).resolves.toEqual([{ status: "success" }, { status: "success" }]);
      expect(sent).toEqual(["t1", "t1", "t2", "t2"]);
      expect(signInAnew).not.toHaveBeenCalled();
    },
  );

  it.each([403, 404, 500])("who is refused with %i reads why, and stays signed in", async (status) => {
    const { requests, renew, signInAnew } = await expire({ renewal: "refused" }, false);
    const fetch = answerWith('{"status":"failure","message":"Not yours."}', status);
    await expect(requests.requestPlatformApi(post)).resolves.toMatchObject({ message: "Not yours." });
    expect([fetch, renew, signInAnew].map(({ mock }) => mock.calls.length)).toEqual([1, 0, 0]);
  });

  it("the press on a camera that was refused is never sent late, and the next one works", async () => {
    const { requests, renew, sent } = await expire(newToken, false);
    await requests.requestCameraApi({ url: "command?cmd=startLeft", method: "GET" });
    expect([sent.length, renew.mock.calls.length]).toEqual([1, 1]);
  });

  it("another host's refusal says nothing about the sign-in", async () => {
    const { requests, renew, sent } = await expire(newToken, false);
    await requests.requestAddress(post);
    expect([sent.length, renew.mock.calls.length]).toEqual([1, 0]);
  });

  it("a service that refuses the new one, too, is not asked in circles", async () => {
    const { requests, renew, signInAnew, sent } = await expire({ renewal: "done", token: "t3" }, true);
    for (let times = 0; times < 2; times += 1) {
      await expect(requests.requestPlatformApi(post)).resolves.toMatchObject({ message: "Expired." });
    }
    expect(sent).toEqual(["t1", "t3", "t3"]);
    expect(renew).toHaveBeenCalledOnce();
    expect(signInAnew).not.toHaveBeenCalled();
  });

  it.each(["before", "while"])(
    "nobody who signs out %s a sign-in is renewed is asked to sign in again",
    async (moment) => {
      const { requests, renew, signInAnew } = await expire({ renewal: "refused" }, true);
      const { signingOut } = await import("./expiry");
      const signOut = () => void signingOut(new Promise(() => {}));
      renew.mockImplementation(async () => {
        signOut();
        return "refused";
      });
      if (moment === "before") signOut();
      await expect(requests.requestPlatformApi(post)).resolves.toMatchObject({ message: "Expired." });
      expect(renew).toHaveBeenCalledTimes(moment === "before" ? 0 : 1);
      expect(signInAnew).not.toHaveBeenCalled();
    },
  );

  it("who has signed out with it is out all the same, and the next sign-in is renewed as ever", async () => {
    const { requests, renew, signInAnew, sent } = await expire(newToken, true);
    const { logoutUser } = await import("../endpoints/session");
    expect(await logoutUser({}, { userId: "7" })).toEqual({ Status: "Success", isExpired: true });
    expect([renew.mock.calls.length, signInAnew.mock.calls.length]).toEqual([0, 0]);
    await requests.requestPlatformApi(post);
    expect(sent).toEqual(["t1", "t1", "t2"]);
  });

  it.each<[string, Kept, number, isPhone: boolean]>([
    ["somebody else is in by now", { ...newToken, user: "8" }, 0, true],
    ["the platform is out of reach", { renewal: "failed" }, 0, true],
    ["the sign-in can't be renewed", { renewal: "refused" }, 1, true],
    ["it can't, and a browser shows pages", { renewal: "refused" }, 1, false],
  ])("nothing is sent again when %s", async (_, kept, times, isPhone) => {
    setStorageItem("Refresh-Token", "r1");
    const { requests, signInAnew, sent } = await expire(kept, isPhone);
    await expect(requests.requestPlatformApi(post)).resolves.toMatchObject({ status: "failure" });
    expect(sent).toEqual(["t1"]);
    expect(signInAnew).toHaveBeenCalledTimes(times);
  });
});
