import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { NativeHttp } from "@/phone";
import { setStorageItem } from "../storage";
import { keepSignInBy, type Renewal } from "./expiry";
import { getSessionFile } from "./session-file";
import { getStaticFile } from "./static-file";

const sendRequest = vi.hoisted(() => vi.fn<NativeHttp["sendRequest"]>());
vi.mock("@/phone", () => ({ phone: { http: { sendRequest } } }));

afterEach(() => vi.unstubAllGlobals());

test("a sample file is what its host sends, and never the page that says it isn't there", async () => {
  vi.stubGlobal("fetch", async () => new Response("Name,Kind"));
  expect(await (await getStaticFile("/sample.csv")).text()).toBe("Name,Kind");
  vi.stubGlobal("fetch", async () => new Response("Not found", { status: 404 }));
  await expect(getStaticFile("/sample.csv")).rejects.toThrow("Unable to load data!");
  vi.stubGlobal("fetch", () => Promise.reject(new TypeError("offline")));
  await expect(getStaticFile("/sample.csv")).rejects.toThrow("Unable to load data!");
});

const invoice = new Blob(["%PDF-1.7"], { type: "application/pdf" });
const signInPage = new Blob(["<html>"], { type: "text/html; charset=utf-8" });

beforeEach(() => {
  // Each time another one: what was renewed a moment ago isn't renewed again.
  setStorageItem("Auth-Token", crypto.randomUUID());
  setStorageItem("User-Id", "7");
  sendRequest.mockReset();
});

test.each<[string, (Blob | "refused")[], Renewal, Blob | string]>([
  ["is what the host sends", [invoice], "refused", invoice],
  ["comes after the sign-in was renewed", [signInPage, invoice], "done", invoice],
  ["comes where the host said that there is none", ["refused", invoice], "done", invoice],
  ["is never the host's sign-in page", [signInPage, signInPage], "failed", "Unable to load data!"],
])("on a phone an invoice %s", async (_, replies, renewal, told) => {
  const leave = keepSignInBy({ renew: async () => renewal, signInAnew: () => {}, showsPages: true });
  sendRequest.mockImplementation((_address, _options, done, failed) => {
    const reply = replies.shift()!;
    if (reply === "refused") failed({ status: 404, error: "" });
    else done({ data: reply as unknown as string });
  });
  const asked = getSessionFile("https://web.test/invoices/7");
  expect(await asked.catch(({ message }: Error) => message)).toBe(told);
  leave();
});
