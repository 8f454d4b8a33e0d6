import { afterEach, expect, test, vi } from "vitest";

afterEach(() => void vi.unstubAllEnvs());

const texts = async () => {
  vi.resetModules();
  const { settings } = await import("./settings");
  return Object.entries(settings).filter(([, value]) => typeof value === "string");
};

test("every address and key of a deployment is the one that its configuration gives under that name", async () => {
  const names = (await texts()).map(([name]) => name);
  for (const name of names) vi.stubEnv(`APP_${name}`, `given for ${name}`);
  expect(names).toContain("QUENBY_SIGN_IN_API_KEY");
  expect(await texts()).toEqual(names.map((name) => [name, `given for ${name}`]));
});
