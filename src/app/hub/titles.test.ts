import { expect, test } from "vitest";
import { getPages } from "./titles";

const phone = 390;
const desk = 1440;

test.each<[string, number, number, string, string[], boolean?]>([
  ["a partner's phone, in reports", 17, phone, "reports", ["Partner Reports", "Things Reports"]],
  ["the phone of a partner who sees no data, in reports", 17, phone, "reports", ["Partner Reports"], false],
  ["the owner's phone, in reports", 12, phone, "reports", ["Reports"]],
  ["a partner's desk, in reports", 17, desk, "reports", ["Reports"]],
  ["a partner with generators, on the map", 17, phone, "map-view", ["Map View", "Panel View"]],
  [
    "the owner, on the map",
    12,
    phone,
    "map-view",
    ["Map View", "Detailed View", "Real Time", "Panel View", "Asset Dashboard"],
  ],
])(
  "the pages that a title offers: %s",
  (_name, application_id, width, page_name, titles, seesData = true) => {
    const supportedViewsPage = (view: string) => ["map-view", "panel-view"].includes(view) && 18;
    const page = { application_id, supportedViewsPage, viewDataAccess: () => seesData };
    expect(getPages(page_name, page, width).map(({ title }) => title)).toEqual(titles);
  },
);
