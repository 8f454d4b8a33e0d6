import { afterEach, expect, test, vi } from "vitest";
import { storedPreferences } from "./stored-preferences";

afterEach(() => vi.unstubAllGlobals());

test("a change of preferences goes over those that are stored, and over nothing where they can't be read", async () => {
  const stored = { map_cluster_view: true, page_preferences: null };
  const fetch = vi.fn(async (_address: string) =>
    Response.json({ status: "success", user_preferences: stored }),
  );
  vi.stubGlobal("fetch", fetch);
  expect(await storedPreferences(5)).toEqual(stored);
  expect(fetch.mock.lastCall![0]).toMatch(/\/5\b/);
  fetch.mockResolvedValueOnce(Response.json({ status: "success" }));
  expect(await storedPreferences(5)).toEqual({});
  fetch.mockRejectedValueOnce(new TypeError("offline"));
  await expect(storedPreferences(5)).rejects.toThrow(/^Nothing was saved/);
  fetch.mockResolvedValueOnce(Response.json({ status: 403, message: "Not yours" }));
  await expect(storedPreferences(5)).rejects.toThrow("Not yours");
});
