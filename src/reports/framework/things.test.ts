import { expect, test, vi } from "vitest";
import type { ReportProps } from "./definition";
import { loadThings, ofHubCustomer } from "./things";

vi.mock("@/data/endpoints/things", () => ({
  getClientThingsList: async () => ({
    status: "success",
    things: ["DG 1", "DG 2", "dg 1"].map((name, place) => ({
      id: 7 + place,
      name,
      category: 18,
      current_assigned_customer: 30 + place,
      customer_id: 31,
    })),
  }),
}));

test("of two things with one name, a report tells which is which", async () => {
  const page = { client_id: 5, application_id: 16, location: { search: "" } } as ReportProps;
  const all = await loadThings({}, page, { ...page, dg_in_iot_mode: false });
  const shown = [await loadThings({}, page, page), ofHubCustomer(all, page)];
  expect(shown.map((things) => things.map(({ name }) => name))).toEqual([["DG 2"], ["DG 2"]]);
});
