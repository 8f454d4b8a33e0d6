import { expect, test, vi } from "vitest";
import { servePlaces } from "./places";
import { serveTile } from "./tiles";

// The first question reads the list of all towns.
vi.setConfig({ testTimeout: 20_000 });

const ask = (path: string) => servePlaces(new URL(path, "http://localhost"));

test("positions have addresses and towns are found by the beginning of their name", () => {
  expect(ask("/places/reverse?lat=18.52&lng=73.86")).toMatchObject({
    results: [
      {
        formatted_address: "Pune, Maharashtra, India",
        address_components: [
          { long_name: "Pune", types: ["locality"] },
          { long_name: "Maharashtra" },
          { long_name: "India", types: ["country"] },
        ],
      },
    ],
  });
  expect(ask("/places/reverse?lat=18.6&lng=74.3")).toMatchObject({
    results: [{ formatted_address: expect.stringMatching(/^\d+ km from /) }],
  });
  expect(ask("/places/reverse?lat=120&lng=0")).toBeUndefined();
  expect(ask("/places/search?text=solapur")).toMatchObject({
    results: [{ formatted_address: "Solāpur, Maharashtra, India", lat: expect.closeTo(17.67, 1) }],
  });
});

test("map tiles name their towns; impossible ones are empty", () => {
  expect(serveTile("/tiles/11/1444/916.svg")).toContain(">Pune</text>");
  // Close to a thing there are streets, not bare land.
  expect(serveTile("/tiles/19/369703/234695.svg")).toContain(" Street</text>");
  for (const path of ["/tiles/2/9/0.svg", "/tiles/40/1/1.svg", "/tiles/../secret"]) {
    expect(serveTile(path)).not.toContain("path");
  }
});
