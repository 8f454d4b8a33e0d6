import { expect, test, vi } from "vitest";
import type { ReportProps } from "./definition";
import { loadThings } from "./things";

vi.mock("@/data/endpoints/things", () => ({
  getClientThingsList: async () => ({
    status: "success",
    things: ["DG 1", "DG 2", "dg 1"].map((name, place) => ({ id: 7 + place, name, category: 18 })),
  }),
}));

test("of two things with one name, a report tells which is which", async () => {
  const page = { client_id: 5, application_id: 16, location: { search: "" } } as ReportProps;
  const things = await loadThings({}, page, page);
  expect(things.map(({ name }) => name)).toEqual(["DG 1 #7", "DG 2", "dg 1 #9"]);
});
