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

test("a deployment's lists and tables are read entry by entry", async () => {
  const given = {
    MOBILE: "true",
    STORE_SUPPORT_PHONES: "+91-9000000001,+91-9000000002",
    SITE_NAMES: "North,South",
    VESTREL_CLIENT_IDS: "31,32",
    RENTAL_MAP_CENTRE: "18.5,73.8",
    TESTING_MANUALS: "1:main.pdf,2:power.pdf",
    CARE_LABEL_NAMES: "KQ5:Care 5",
    INFRA_LABEL_NAMES: "KQ5:Infra 5",
  };
  for (const [name, value] of Object.entries(given)) vi.stubEnv(`APP_${name}`, value);
  vi.resetModules();
  expect((await import("./settings")).settings).toMatchObject({
    MOBILE: true,
    STORE_SUPPORT_PHONES: ["+91-9000000001", "+91-9000000002"],
    SITE_NAMES: ["North", "South"],
    VESTREL_CLIENT_IDS: [31, 32],
    RENTAL_MAP_CENTRE: ["18.5", "73.8"],
    TESTING_MANUALS: new Map([
      ["1", "main.pdf"],
      ["2", "power.pdf"],
    ]),
    CARE_LABEL_NAMES: new Map([["KQ5", "Care 5"]]),
    INFRA_LABEL_NAMES: new Map([["KQ5", "Infra 5"]]),
  });
});
