import { afterEach, expect, test, vi } from "vitest";
import { AggregationPeriod } from "../records";
import { replyOf } from "../requests/outcome";
import {
  getAllApplications,
  getClientCustomersList,
  getCustomerInfo,
  getPlatformDashboardData,
} from "./customers";
import {
  getDataAvailabilityList,
  getEventsList,
  getSitesParameterData,
  getThingsParameterData,
  getVendorEventsList,
} from "./data";
import { getFirmwaresList } from "./devices";
import { getInventoryList } from "./inventory";
import { getClientRentalOrders, getVendorRentalOrders } from "./rental";
import { getApplicationDetails, getCustomerApplicationDetails } from "./session";
import { getSubscriptionsList } from "./subscriptions";
import {
  getApplicationThingCategories,
  getProtocolConfig,
  getThingCategoryDetails,
  getThingInfo,
} from "./things";
import { getRolesList, getTerritoriesList } from "./users";

afterEach(() => vi.unstubAllGlobals());

const ids = { client_id: 5, application_id: 16 };
const firstPage = { page_no: 1, results_per_page: 20 };

test.each([
  ["events", () => getEventsList(ids, {})],
  ["others' events", () => getVendorEventsList({ ...ids, vendor_id: 9 }, {})],
  ["a user's access", () => getApplicationDetails("5")],
  ["a customer's access", () => getCustomerApplicationDetails({ client_id: 5, application_slug: "a" })],
  ["a protocol's forms", () => getProtocolConfig({ ...ids, protocol_id: 1 })],
  ["customers", () => getClientCustomersList(5)],
  ["applications", () => getAllApplications()],
  ["the platform's figures", () => getPlatformDashboardData(1)],
  ["days with data", () => getDataAvailabilityList(5, { thing_ids: "*", from_time: 0, upto_time: 9 }, {})],
  ["firmwares", () => getFirmwaresList(5, { application: 16 })],
  ["stock items", () => getInventoryList(5)],
  ["a partner's orders", () => getVendorRentalOrders({ ...ids, vendor_id: 9 }, firstPage)],
  ["a renter's orders", () => getClientRentalOrders(ids, firstPage)],
  ["subscriptions", () => getSubscriptionsList(5, {})],
  ["kinds of things", () => getApplicationThingCategories(16)],
  ["a kind's form", () => getThingCategoryDetails({ ...ids, category_id: 18 })],
  ["roles", () => getRolesList(ids)],
  ["territories", () => getTerritoriesList(5)],
])("%s come without what is empty, at any depth", async (_, ask) => {
  vi.stubGlobal("fetch", async () => Response.json({ all: [{ text: null, count: 0 }], none: null }));
  expect(await ask()).toEqual({ all: [{ count: 0 }] });
});

const preferences = { page_preferences: null, reports: { daily_report: { table: { load: null } } } };

test.each([
  ["preferences", () => getApplicationDetails("5"), { user_preferences: preferences }],
  ["a thing", () => getThingInfo({ ...ids, thing_id: 1 }), { latitude: null }],
  ["a customer", () => getCustomerInfo(5), { rating: null, address_corp: { city: null } }],
])("%s, which go back after an edit, stay as they came", async (_, ask, stored) => {
  vi.stubGlobal("fetch", async () => Response.json({ status: "success", ...stored }));
  expect(await replyOf<object>(ask())).toEqual({ status: "success", ...stored });
});

test("values that don't say whose they are belong to the one thing or site that was asked for", async () => {
  const row = { time: 5, parameter_values: { fuel: 40 } };
  vi.stubGlobal("fetch", async () => Response.json({ status: "success", data: [row] }));
  const asked = {
    data_type: "raw" as const,
    aggregation_period: AggregationPeriod.raw,
    parameters: ["fuel"],
    parameter_attributes: [],
    from_time: 0,
    upto_time: 9,
  };
  const ofThing = await replyOf(getThingsParameterData(ids, { ...asked, things: [7] }));
  const ofSite = await replyOf(getSitesParameterData(ids, { ...asked, sites: [3] }));
  expect([ofThing.data, ofSite.data]).toEqual([[{ thing_id: 7, ...row }], [{ site_id: 3, ...row }]]);
});
