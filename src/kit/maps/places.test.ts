import { afterEach, expect, test, vi } from "vitest";
import { addressOf, reverseGeocodeAddress } from "./places";

afterEach(() => {
  vi.unstubAllGlobals();
});

const place = {
  address_components: [
    { long_name: "12", types: ["street_number"] },
    { long_name: "Station Road", types: ["route"] },
    { long_name: "Pune", types: ["locality", "political"] },
    { long_name: "India", types: ["country", "political"] },
    { long_name: "411001", types: ["postal_code"] },
  ],
};

test.each([
  ["the street and the town", async () => Response.json({ results: [place, {}] }), "Station Road, Pune"],
  ["nothing at sea", async () => Response.json({ results: [] }), ""],
  ["nothing from a service that refuses", async () => Response.json({}, { status: 403 }), ""],
  ["nothing without a connection", async () => Promise.reject(new TypeError("Failed to fetch")), ""],
])("the short address is %s", async (_, answer, address) => {
  vi.stubGlobal("fetch", vi.fn(answer));
  expect(await reverseGeocodeAddress({ lat: 18.52, lng: 73.86 })).toBe(address);
});

const found = (formatted_address: string, ...types: string[]) => ({ formatted_address, types });

test.each([
  ["a house before its road", [found("Road", "route"), found("House", "street_address")], "House"],
  ["a town where nothing is nearer", [found("State", "political"), found("Town", "locality")], "Town"],
  ["the first answer of any other kind", [found("Bridge", "premise"), found("State")], "Bridge"],
  ["nothing without an answer", [], undefined],
])("the whole address is that of %s", async (_, results, address) => {
  vi.stubGlobal("fetch", async () => Response.json({ results }));
  expect(await addressOf({ lat: 18.52, lng: 73.86 })).toBe(address);
});
