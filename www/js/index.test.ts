import { afterAll, beforeAll, describe, expect, test, vi } from "vitest";
import { updatePushToken } from "@/data/endpoints/session";
import { RequestFailure } from "@/data/requests/RequestFailure";
import type { BridgeWindow, PushService } from "@/phone/bridge";
import { onDeviceReady } from "./device-ready";
import "./index";

vi.mock("@/data/endpoints/session");

const push = {
  hasPermission: vi.fn<PushService["hasPermission"]>((done) => done(false)),
  grantPermission: vi.fn<PushService["grantPermission"]>((done) => done(false)),
  getToken: vi.fn<PushService["getToken"]>((done) => done("push-1")),
  onTokenRefresh: vi.fn<PushService["onTokenRefresh"]>(),
  onMessageReceived: vi.fn<PushService["onMessageReceived"]>(),
  isAutoInitEnabled: vi.fn<PushService["isAutoInitEnabled"]>((done) => done(true)),
  onApnsTokenReceived: vi.fn<PushService["onApnsTokenReceived"]>(),
  logError: vi.fn<PushService["logError"]>(),
};
const openWindow = vi.fn();
const hideSplash = vi.fn();
const posted = vi.spyOn(window, "postMessage");
const logged = vi.spyOn(console, "log").mockImplementation(() => {});

const shownBefore = window.open;
afterAll(() => {
  window.open = shownBefore;
});

// The shell starts once per page; the tests look at what that one start has set up and called.
vi.setConfig({ clearMocks: false });
let splashAfter3Seconds = false;
const version = document.body.appendChild(document.createElement("span"));
beforeAll(async () => {
  Object.assign(version, { id: "app_version", textContent: "Version " });
  vi.useFakeTimers();
  Object.assign(window as BridgeWindow, {
    FirebasePlugin: push,
    cordova: {
      platformId: "ios",
      InAppBrowser: { open: openWindow },
      getAppVersion: { getPackageName: async () => "live.quenby", getVersionNumber: async () => "1.4.2" },
    },
  });
  Object.assign(navigator, { splashscreen: { hide: hideSplash } });
  document.dispatchEvent(new Event("deviceready"));
  await vi.advanceTimersByTimeAsync(2999);
  splashAfter3Seconds = hideSplash.mock.calls.length === 0;
  await vi.advanceTimersByTimeAsync(1);
  vi.useRealTimers();
});

// So they keep their order, also where tests are shuffled.
describe("one start of the shell", { shuffle: false }, () => {
  test("the start tells the application about the phone", () => {
    expect(splashAfter3Seconds && hideSplash.mock.calls.length).toBe(1);
    expect({ ...localStorage }).toEqual({ "App-Version": "1.4.2", mobileDeviceOS: "2", applicationId: "16" });
    // The sign-in page was there before the phone knew it.
    expect(version.textContent).toBe("Version : 1.4.2");
    expect(posted).toHaveBeenCalledWith({ type: "package", name: "live.quenby" }, "*");
  });

  test("the phone's Back button neither closes the application nor leaves its page, but is told to it", () => {
    const press = new Event("backbutton", { cancelable: true });
    document.dispatchEvent(press);
    expect(press.defaultPrevented).toBe(true);
    expect(posted).toHaveBeenLastCalledWith({ type: "back" }, "/");
  });

  test("the user is asked once for the permission to notify", () => {
    expect(push.grantPermission).toHaveBeenCalledOnce();
    expect(push.getToken).not.toHaveBeenCalled();
    expect(document.body.className).toBe("ios autoinit-enabled");
  });

  test("a new push token reaches the platform only for a signed-in user, and never a log", async () => {
    const [refresh] = push.onTokenRefresh.mock.calls[0]!;
    refresh("push-2");
    expect(localStorage.getItem("mobileDeviceId")).toBe("push-2");
    expect(updatePushToken).not.toHaveBeenCalled();

    vi.mocked(updatePushToken).mockResolvedValue({ Status: "Success" });
    localStorage.setItem("User-Id", "505");
    localStorage.setItem("Auth-Token", "auth-1");
    localStorage.setItem("mobileDeviceOS", "2");
    refresh("push-3");
    await vi.waitFor(() => expect(logged).toHaveBeenCalled());
    expect(updatePushToken).toHaveBeenCalledExactlyOnceWith("505", "auth-1", {
      MobileDeviceId: "push-3",
      MobileDeviceOS: 2,
    });

    // At the start of the app the sign-in may have run out: it is renewed a moment later. What is refused is told again.
    const rest = () => new Promise((done) => setTimeout(done));
    vi.mocked(updatePushToken)
      .mockRejectedValueOnce(new Error("expired"))
      .mockResolvedValueOnce({ Status: "Failure" });
    refresh("push-4");
    await rest();
    localStorage.setItem("Auth-Token", "auth-2");
    for (let times = 0; times < 3; times += 1) {
      window.dispatchEvent(new MessageEvent("message", { data: { type: "signedin" }, source: window }));
      await rest();
    }
    const tokens = vi.mocked(updatePushToken).mock.calls.map(([, token]) => token);
    expect(tokens).toEqual(["auth-1", "auth-1", "auth-2", "auth-2"]);

    push.onApnsTokenReceived.mock.calls[0]![0]("0123456789abcdef");
    expect(logged.mock.calls.flat().join()).not.toMatch(/push-3|auth-1|0123456789/);
  });

  test("of a notification the log has its heading, and nothing of what it says", () => {
    const [receive] = push.onMessageReceived.mock.calls[0]!;
    receive({ messageType: "notification", title: "Fault", body: "DG 7 at Gate 2", tap: "background" });
    expect(logged.mock.lastCall).toEqual([
      "Notification message received (tapped in background); title=Fault",
    ]);
    // As each phone's system brings it.
    for (const heading of [{ notification: { title: "Theft" } }, { aps: { alert: { title: "Theft" } } }]) {
      receive({ messageType: "data", ...heading });
      expect(logged.mock.lastCall).toEqual(["Data message received; title=Theft"]);
    }
  });

  test("who allows notifications only after signing in gets them, too", async () => {
    localStorage.setItem("User-Id", "505");
    localStorage.setItem("Auth-Token", "auth-1");
    localStorage.setItem("mobileDeviceOS", "2");
    vi.mocked(updatePushToken).mockClear();
    push.hasPermission.mockImplementation((done) => done(true));
    push.grantPermission.mock.calls[0]![0](true);
    expect(localStorage.getItem("mobileDeviceId")).toBe("push-1");
    expect(updatePushToken).toHaveBeenCalledExactlyOnceWith("505", "auth-1", {
      MobileDeviceId: "push-1",
      MobileDeviceOS: 2,
    });
  });

  test("crash reports name the place without the app's address", () => {
    const root = new URL(".", window.location.href).href;
    const place = { message: "Boom", filename: `${root}assets/index.js`, lineno: 3, colno: 14 };
    window.dispatchEvent(new ErrorEvent("error", place));
    // Nothing has failed there.
    window.dispatchEvent(
      new ErrorEvent("error", { ...place, message: "ResizeObserver loop limit exceeded" }),
    );
    expect(push.logError).toHaveBeenLastCalledWith("Boom: url=assets/index.js; line=3; col=14");

    const error = new Error("Boom");
    error.stack = `Error: Boom\n    at draw (${root}assets/index.js:3:14)\n    at ${root}assets/index.js:9:1\nstart@${root}assets/index.js:1:2`;
    window.dispatchEvent(new ErrorEvent("error", { ...place, error }));
    const fileName = `${root}assets/index.js`;
    expect(push.logError.mock.lastCall![1]).toEqual([
      { functionName: "draw", fileName, lineNumber: 3, columnNumber: 14 },
      { functionName: undefined, fileName, lineNumber: 9, columnNumber: 1 },
      { functionName: "start", fileName, lineNumber: 1, columnNumber: 2 },
    ]);
  });

  test("a failure that nobody waits for is reported once, unless it was to be expected", () => {
    const root = new URL(".", window.location.href).href;
    const mistake = new TypeError("Boom");
    mistake.stack = `TypeError: Boom\n    at async load (${root}assets/page.js:1:20345)`;
    const aborted = Object.assign(new Error("Given up"), { name: "AbortError" });
    push.logError.mockClear();
    for (const reason of [
      new RequestFailure("refused", "No."),
      aborted,
      mistake,
      mistake,
      "No camera",
      undefined,
    ]) {
      window.dispatchEvent(Object.assign(new Event("unhandledrejection"), { reason }));
    }
    expect(push.logError.mock.calls.map(([text]) => text)).toEqual([
      "Uncaught (in promise) TypeError: Boom: url=assets/page.js; line=1; col=20345",
      "Uncaught (in promise) No camera: url=; line=0; col=0",
      "Uncaught (in promise) undefined: url=; line=0; col=0",
    ]);

    for (let count = 0; count < 100; count++) {
      window.dispatchEvent(Object.assign(new Event("unhandledrejection"), { reason: `Attempt ${count}` }));
    }
    expect(push.logError.mock.calls.length).toBeLessThanOrEqual(50);
  });

  test("only the application's own messages open a window, and only with web pages", () => {
    const frame = document.body.appendChild(document.createElement("iframe")).contentWindow;
    const ask = (url: string, source: Window | null) =>
      window.dispatchEvent(
        new MessageEvent("message", { data: { type: "newwindow", url, target: "_blank" }, source }),
      );
    localStorage.setItem("mobileDeviceOS", "2");
    ask("https://example.com/", frame);
    ask("javascript:alert(1)", window);
    expect(openWindow).not.toHaveBeenCalled();
    ask("https://example.com/", window);
    localStorage.setItem("mobileDeviceOS", "1");
    ask("https://example.com/", null);
    expect(openWindow.mock.calls.map(([url, , options]) => [url, /location=\w+/.exec(options)![0]])).toEqual([
      ["https://example.com/", "location=no"],
      ["https://example.com/", "location=yes"],
    ]);
  });

  test("a download in a page that was opened over the application closes it, and goes on in the phone's own browser", () => {
    const opened = { close: vi.fn(), addEventListener: vi.fn() };
    openWindow.mockReset().mockReturnValueOnce(opened);
    const data = { type: "newwindow", url: "https://example.com/bills", target: "_blank" };
    window.dispatchEvent(new MessageEvent("message", { data, source: window }));
    const [occasion, download] = opened.addEventListener.mock.calls[0]!;
    download({ url: "https://example.com/bill-7.pdf" });
    expect(occasion).toBe("download");
    expect(opened.close).toHaveBeenCalledOnce();
    expect(openWindow.mock.lastCall).toEqual(["https://example.com/bill-7.pdf", "_system"]);
    // The web view's own window would have no way back.
    window.open("https://example.com/help");
    expect(openWindow.mock.lastCall).toEqual(["https://example.com/help"]);
  });

  test("an Android phone that allows notifications is known as one, isn't asked again, and tells of its Back button", () => {
    (window as BridgeWindow).cordova!.platformId = "android";
    push.hasPermission.mockImplementation((done) => done(true));
    push.grantPermission.mockClear();
    const listen = vi.spyOn(document, "addEventListener");
    onDeviceReady();
    expect(listen.mock.calls.map(([name]) => name)).toContain("backbutton");
    expect(localStorage.getItem("mobileDeviceOS")).toBe("1");
    expect(localStorage.getItem("mobileDeviceId")).toBe("push-1");
    expect(push.grantPermission).not.toHaveBeenCalled();
  });

  test("where the phone's plugins are missing the application starts all the same, and opens its windows itself", () => {
    const open = vi.fn();
    Object.assign(window, { open, cordova: { platformId: "android" }, FirebasePlugin: undefined });
    onDeviceReady();
    const data = { type: "newwindow", url: "https://example.com/bills", target: "_blank" };
    window.dispatchEvent(new MessageEvent("message", { data, source: window }));
    expect(open.mock.calls.map(([url, target]) => [url, target])).toEqual([
      ["https://example.com/bills", "_blank"],
    ]);
    Object.assign(window, { cordova: undefined });
    expect(onDeviceReady).not.toThrow();
  });
});
