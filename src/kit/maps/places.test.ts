import { afterEach, expect, test, vi } from "vitest";
import { ownPosition } from "./own-position";
import { addressOf, findPlaces, reverseGeocode, reverseGeocodeAddress } from "./places";

afterEach(() => {
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

const whole = "12, Station Road, Pune 411001, India";
const place = {
  formatted_address: whole,
  types: ["street_address"],
  address_components: [
    { long_name: "12", types: ["street_number"] },
    { long_name: "Station Road", types: ["route"] },
    { long_name: "Pune", types: ["locality", "political"] },
    { long_name: "India", types: ["country", "political"] },
    { long_name: "411001", types: ["postal_code"] },
  ],
};

test.each([
  [
    "those of the first answer",
    async () => Response.json({ results: [place, {}] }),
    "Station Road, Pune",
    whole,
  ],
  ["empty at sea", async () => Response.json({ results: [] }), "", ""],
  ["empty from a service that refuses", async () => Response.json({}, { status: 403 }), "", ""],
  ["empty without a connection", async () => Promise.reject(new TypeError("Failed to fetch")), "", ""],
])("the short and the whole address are %s", async (_, answer, short, long) => {
  vi.stubGlobal("fetch", vi.fn(answer));
  const position = { lat: 18.52, lng: 73.86 };
  expect([await reverseGeocodeAddress(position), await reverseGeocode(position)]).toEqual([short, long]);
});

test("a service that begins to answer and falls silent isn't waited for", async () => {
  vi.useFakeTimers();
  vi.stubGlobal("fetch", async () => ({ ok: true, json: () => new Promise(() => {}) }));
  const address = reverseGeocode({ lat: 18.52, lng: 73.86 });
  const search = findPlaces("Pune").catch((error: Error) => error.message);
  await vi.advanceTimersByTimeAsync(10_000);
  expect(await address).toBe("");
  expect(await search).toBe("The place service doesn't answer.");
});

test("the place service is asked for a position or a name, and learns nothing of who asks", async () => {
  const fetch = vi.fn(async (_address: string, _options: RequestInit) => Response.json({ results: [place] }));
  vi.stubGlobal("fetch", fetch);
  const position = { coords: { latitude: 18.52, longitude: 73.86 } };
  const geolocation = { getCurrentPosition: (tell: (at: typeof position) => void) => tell(position) };
  vi.stubGlobal("navigator", { geolocation });
  await addressOf(await ownPosition());
  vi.stubGlobal("navigator", {
    geolocation: { getCurrentPosition: (_: unknown, refuse: () => void) => refuse() },
  });
  await expect(ownPosition()).rejects.toThrow("This device doesn't know its place.");
  expect(await findPlaces("Pune & Wai")).toEqual([place]);
  expect(
    fetch.mock.calls.map(([address, { credentials }]) => [address.split("/").at(-1), credentials]),
  ).toEqual([
    ["reverse?lat=18.52&lng=73.86", "omit"],
    ["search?text=Pune%20%26%20Wai", "omit"],
  ]);
});

const found = (formatted_address: string, ...types: string[]) => ({ formatted_address, types });

test.each([
  ["a house before its road", [found("Road", "route"), found("House", "street_address")], "House"],
  ["a town where nothing is nearer", [found("State", "political"), found("Town", "locality")], "Town"],
  ["the first answer of any other kind", [found("Bridge", "premise"), found("State")], "Bridge"],
  ["nothing without an answer", [], undefined],
])("the most exact address is that of %s", async (_, results, address) => {
  vi.stubGlobal("fetch", async () => Response.json({ results }));
  expect(await addressOf({ lat: 18.52, lng: 73.86 })).toBe(address);
});
