import { expect, test, vi } from "vitest";
import type { ReportProps } from "./definition";
import { loadThings, ofHubCustomer } from "./things";

vi.mock("@/data/endpoints/things", () => ({
  getClientThingsList: async () => ({
    status: "success",
    things: ["DG 1", "DG 2", "dg 1"].map((name, place) => ({
      id: 7 + place,
      name,
      category: [18, 73, 71][place],
      thing_details: { make: "2" },
      current_assigned_customer: 30 + place,
      customer_id: 31,
    })),
  }),
  getThingCategoryDetails: async ({ category_id }: { category_id: number }) => {
    const data = [{ value: "2", name: `Make of ${category_id}` }];
    return {
      status: "success",
      thing_category_details: { sections: [{ form_items: [{ name: "make", data }] }] },
    };
  },
}));

test("of two things with one name, a report tells which is which", async () => {
  const page = { client_id: 5, application_id: 16, location: { search: "" } } as ReportProps;
  const things = await loadThings({}, page, page);
  expect(things.map(({ name }) => name)).toEqual(["DG 1 #7", "DG 2", "dg 1 #9"]);
});

test("in the views hub a report is about the things that the chosen customer has now", async () => {
  const page = { client_id: 5, application_id: 16, location: { search: "" } } as ReportProps;
  const inHub = { ...page, dg_in_iot_mode: true, filter_client_id: 31 };
  const shown = [await loadThings({}, page, inHub), ofHubCustomer(await loadThings({}, page, page), inHub)];
  expect(shown.map((things) => things.map(({ name }) => name))).toEqual([["DG 2"], ["DG 2"]]);
});

test("makes have the names of their category, and compressors those of the generators", async () => {
  const page = { client_id: 5, application_id: 16, location: { search: "" } } as ReportProps;
  const things = await loadThings({ namesMakes: true }, page, page);
  expect(things.map(({ thing_details }) => thing_details?.make)).toEqual([
    "Make of 18",
    "Make of 18",
    "Make of 71",
  ]);
});
