import { afterAll, expect, test, vi } from "vitest";
import type { LatestDataRecord } from "@/data/records";
import { accounts } from "./accounts";
import type { RunningPlatform } from "./server";

// A minute passes each second; the world's clock reads it once.
vi.stubEnv("PLATFORM_SPEED", "60");

let platform: RunningPlatform | undefined;
afterAll(() => platform?.close());

test("a live page comes back after the platform did, with every update once", async () => {
  const { startPlatform } = await import("./server");
  const { tokenFor } = await import("./sessions");
  const { assetsOf } = await import("./world/assets");
  const { customerOf } = await import("./customers");

  platform = await startPlatform();
  const { port } = platform;
  vi.stubEnv("APP_IOT_PLATFORM_SOCKET_RTAPP_BASEPATH", platform.address);
  const user = accounts.find(({ client_id }) => client_id === 3004)!;
  vi.stubGlobal("localStorage", { getItem: () => tokenFor(user, "auth") });
  vi.stubGlobal("document", new EventTarget());
  // The platform may have read the settings already, before its address was known.
  vi.resetModules();
  const { LiveFeed } = await import("@/data/live");

  const ids = assetsOf(customerOf(user.client_id)!).map(({ id }) => id);
  let received: LatestDataRecord[] = [];
  const reporting = () => new Set(received.map(({ thing_id }) => thing_id)).size;
  const feed = new LiveFeed();
  feed.open({ subscriptions: () => ({ raw: ids }), onData: ({ raw_data }) => received.push(...raw_data) });
  await vi.waitFor(() => expect(reporting()).toBeGreaterThan(5), 10_000);

  await platform.close();
  received = [];
  platform = await startPlatform({ port });
  await vi.waitFor(() => expect(reporting()).toBeGreaterThan(5), 15_000);
  const reports = received.map(({ thing_id, time }) => `${thing_id} at ${time}`);
  expect(new Set(reports).size).toBe(reports.length);

  feed.close();
  const before = received.length;
  await new Promise((resolve) => setTimeout(resolve, 1500));
  expect(received).toHaveLength(before);
}, 40_000);
