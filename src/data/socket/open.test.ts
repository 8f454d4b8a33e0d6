import { afterEach, expect, test, vi } from "vitest";
import { setStorageItem } from "../storage";
import { closeSocket, openNamespaceSocket, openSocket, session } from "./open";

const opened = vi.hoisted(() => vi.fn<(address: string, options: Record<string, () => object>) => void>());
vi.mock("./connection", () => ({ Connection: opened }));
vi.mock("../settings", () => ({
  settings: {
    IOT_PLATFORM_SOCKET_BASEPATH: "https://devices.test",
    IOT_PLATFORM_SOCKET_RTAPP_BASEPATH: "https://live.test/",
  },
}));
vi.mock("../requests/services", () => ({ signInAddress: "" }));

afterEach(() => void (document.cookie = "PHPSESSID=; max-age=0"));

test("live data come from the production host, for who is signed in at that moment", () => {
  openSocket();
  const [address, { signIn }] = opened.mock.lastCall!;
  setStorageItem("Auth-Token", "t2");
  expect([address, signIn!()]).toEqual(["https://live.test/", { auth_token: "t2" }]);
  expect(() => closeSocket()).not.toThrow();
});

test("other services have a place of their own there, and know the user by the session", () => {
  openNamespaceSocket("https://live.test/", "production-qc-testing", session);
  const [address, { query }] = opened.mock.lastCall!;
  expect([address, query!()]).toEqual(["https://live.test/production-qc-testing", {}]);
  document.cookie = "PHPSESSID=a%2Fb";
  expect(query!()).toEqual({ s_token: "a%2Fb" });
});
