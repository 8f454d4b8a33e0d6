import { afterEach, expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { phone } from "@/phone";
import { openRealTime } from "./open-real-time";

vi.mock("@/phone", () => ({ phone: {} }));

afterEach(() => vi.unstubAllGlobals());

const address = "/dg-monitoring/real-time?from=map&thing_id=7";

test.each([
  ["beside the list on a desk", 1440, "browser", [`#${address}`], []],
  ["in its place in a narrow window", 390, "browser", [], [address]],
  ["in its place in the phone's app, also on a tablet", 1440, "android", [], [address]],
])("a machine's dials open %s", (_name, innerWidth, platform, beside, inPlace) => {
  const [open, push] = [vi.fn<(path: string) => void>(), vi.fn<(path: string) => void>()];
  vi.stubGlobal("innerWidth", innerWidth);
  vi.stubGlobal("open", open);
  Object.assign(phone, { platform });
  const location = { pathname: "/dg-monitoring/dashboard", search: "" };
  openRealTime({ location, history: { push } } as unknown as PageProps, 7, "from=map&");
  expect([open, push].map(({ mock }) => mock.calls.map(([path]) => path))).toEqual([beside, inPlace]);
});
