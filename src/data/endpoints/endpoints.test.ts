import { beforeEach, describe, expect, it, vi } from "vitest";
import type { Contact } from "../records";
import type { Endpoint } from "../requests/endpoint";
import type { RequestRecord } from "../requests/services";
import {
  addThingAlertRules,
  getCategoryAlertRules,
  getCustomersAlertUsage,
  getThingAlertRules,
  getThingsAlertUsage,
  getUserCategoryAlertRules,
  getUserThingAlertRules,
  resetAlertRules,
  updateAlertRulesStatus,
  updateCategoryAlertRule,
  updateThingAlertRule,
  updateUserAlertRules,
} from "./alerts";
import {
  addWorkflowReport,
  createService,
  getServiceDetails,
  getServicesList,
  getWorkflowReport,
  getWorkflowReports,
  updateService,
  updateWorkflowReport,
} from "./services";
import { sendCameraCommand } from "./cameras";
import {
  archiveCustomer,
  deactivateCustomer,
  getChangeLogs,
  getClientCustomersList,
  getCustomerInfo,
  getCustomersSummary,
  getInvoicesList,
  getMonthlyDataCount,
  reactivateCustomer,
  removeCustomer,
  updateReportsConfiguration,
} from "./customers";
import {
  getEventsList,
  getFaultsList,
  getMissionList,
  getSitesParameterData,
  getThingDataAvailability,
  getThingDebugData,
  getThingsParameterData,
  getTripsList,
  getVendorEventsList,
} from "./data";
import {
  getDeviceDataFiles,
  getDeviceDebugDetails,
  getDeviceErrorLogs,
  getDeviceErrorSummary,
  getDeviceNetworkDetails,
  getDeviceOfflineLogs,
  getDeviceOfflineTrend,
  getDeviceRawLogs,
} from "./device-diagnostics";
import {
  addFirmwareBug,
  addFirmwareRelease,
  assignDevices,
  deleteDevices,
  editDevice,
  getDeviceLinkStatus,
  getDevicesByAssignment,
  getFileUploadPolicy,
  getFirmwareReleaseLog,
  updateDeviceStatus,
} from "./devices";
import {
  addInventoryItem,
  adjustInventoryStock,
  deleteInventoryItem,
  editInventoryItem,
  getInventoryList,
  getInventoryChangeLogs,
} from "./inventory";
import {
  addSensor,
  editSensor,
  getProductTestStatus,
  getProductionInventory,
  getProductionOptions,
  getTestLogs,
  getTestOptions,
} from "./production";
import {
  addRunhourReading,
  addStoreBooking,
  calculateRentalBill,
  editRunhourReading,
  getAvailableRentalAssets,
  getClientRentalOrders,
  getOrderFeedbacks,
  getOrderRunhourReadings,
  getRentalOrderTrend,
  getStoreItemGroups,
  getVendorRentalOrders,
  initiatePayment,
  verifyPayment,
} from "./rental";
import {
  checkUserAccount,
  loginUser,
  loginWithRefreshToken,
  logoutUser,
  sendLoginOtp,
  sendVerificationOtp,
  signUpUser,
  updatePushToken,
  updateUserPreferences,
  updateUserProfile,
  verifyContactOtp,
  verifySignupOtp,
} from "./session";
import {
  addSubscription,
  addSubscriptionDevices,
  addSubscriptionTemplate,
  editSubscription,
  editSubscriptionTemplate,
  getSubscriptionDetails,
  getSubscriptionTemplates,
  getSubscriptionsList,
} from "./subscriptions";
import {
  activateThing,
  addThings,
  checkThingSerialLinked,
  deactivateThing,
  deleteThing,
  getClientThingsList,
  getFuelOrderUrl,
  getMachineInfoTemplates,
  getProtocolConfig,
  getProtocolsList,
  getSystemTemplatesList,
  getThingCategoryDetails,
  getThingInfo,
  getThingTemplateDetails,
  getThingTemplatesList,
  getVendorThingsList,
  updateThingDetails,
  updateThingFunctionalStatus,
  updateThingSubscriptionDate,
} from "./things";
import { addClientUser, addRole, editUserDetails, editUserRole, getTerritoriesList } from "./users";

const sent = vi.hoisted(() => [] as [service: string, request: RequestRecord][]);

vi.mock("../requests/services", () => {
  const record = (service: string) => async (request: RequestRecord) => {
    sent.push([service, request]);
  };
  return {
    requestPlatformApi: record("platform"),
    requestUsersApi: record("users"),
    requestSignInApi: record("sign-in"),
    requestProfileApi: record("profile"),
    requestPreferencesApi: record("preferences"),
    requestChangeLogApi: record("change-log"),
    requestDiagnosticsApi: record("diagnostics"),
    requestFileStorageApi: record("file-storage"),
    requestCameraApi: record("cameras"),
    requestStatisticsApi: record("statistics"),
    requestWorkflowReportsApi: record("workflow-reports"),
  };
});

beforeEach(() => {
  sent.length = 0;
});

/** The one request that a call sends, as "platform GET /things", with its body. */
function requestOf(call: () => Promise<unknown>): [line: string, body: unknown] {
  sent.length = 0;
  void call();
  expect(sent).toHaveLength(1);
  const [service, { method, url, body }] = sent[0]!;
  return [`${service} ${method} ${url}`, body === undefined ? undefined : JSON.parse(body)];
}

/** The ids in its address, as "5/16", and its query. */
function askedBy(call: () => Promise<unknown>): string {
  const [path = "", query] = requestOf(call)[0].split("?");
  return (path.match(/(?<=\/)\d+/g) ?? []).join("/") + (query ? `?${query}` : "");
}

const ids = { client_id: 5, application_id: 16 };
const window = { from_time: 100, upto_time: 200 };
const query = {
  data_type: "aggregate" as const,
  aggregation_period: 3600 as const,
  parameters: ["rnhr"],
  parameter_attributes: ["sum" as const],
  ...window,
};
const userFields = {
  contact_id: 7,
  first_name: "Ada",
  last_name: "Moor",
  email: "ada@mills.example",
  mobile_no: "+911",
  designation: "Fitter",
  tracking_id: "T1",
  employee_id: "E1",
  applications: [16],
  application_details: [{ application_id: 16, role_id: 2 }],
  industries: "*" as const,
  industry_sets: [3],
  things: [301, 302],
  territory_ids: [4],
};
const user = { ...userFields, documents: { aadhar: {} }, key: 7 };
const role = {
  client_id: 5,
  application_id: "16",
  name: "Fitter",
  description: "Mends",
  access: "*" as const,
  acl_version: 3,
};
const changeSet = { added_rules: [], updated_rules: [], deleted_rules: [4] };
const release = {
  device_type_id: 1,
  release_type: 2,
  features: ["f"],
  bugfixes: [],
  firmware_link: "a/b.bin",
  application: 16,
  build: 1,
  version: "1.2.3",
  product_models: [3],
  circuit_versions: [2, 4],
};
const assignment = {
  device_ids: [{ id: 8, serial_no: "S" }],
  customer_id: 5,
  application_id: 16,
  device_vendor_id: 1100,
  convert_device_to_things: true,
};
const logs = { page_no: 1, results_per_page: 20 };
const vendor = { vendor_id: 9, application_id: 16 };
const orders = { page_no: 2, results_per_page: 10 };

describe("requests that the platform has fixed", () => {
  it.each<[string, () => Promise<unknown>, string, unknown?]>([
    [
      "things data, without the caller's other fields",
      () =>
        getThingsParameterData(ids, {
          ...query,
          things: [1],
          sites: [2],
        } as never),
      "platform POST /clients/5/applications/16/things/data",
      { ...query, things: [1] },
    ],
    [
      "things data of rented things",
      () => getThingsParameterData(ids, { ...query, things: [1] }, { rental: true }),
      "platform POST /clients/5/applications/16/things/data?rental=true",
      { ...query, things: [1] },
    ],
    [
      "sites data",
      () => getSitesParameterData(ids, { ...query, sites: [2] }),
      "platform POST /clients/5/applications/16/sites/data",
      { ...query, sites: [2] },
    ],
    [
      "new things, whole",
      () => addThings(ids, { things: [{ name: "A", odd: 1 }], more: 2 } as never, { rental: true }),
      "platform POST /clients/5/applications/16/things/add?rental=true",
      { things: [{ name: "A", odd: 1 }], more: 2 },
    ],
    [
      "a thing's debug data",
      () =>
        getThingDebugData(
          { ...ids, thing_id: 3 },
          {
            ...window,
            page_no: 1,
            results_per_page: 10,
            debug_type: "all",
            filter_type: "total_error",
            rental: true,
          },
        ),
      "platform GET /clients/5/applications/16/things/3/debug?from_time=100&upto_time=200&page_no=1" +
        "&results_per_page=10&debug_type=all&filter_type=total_error&rental=true",
    ],
    [
      "a device's data files; page size 0 asks for the count",
      () => getDeviceDataFiles({ client_id: 5, device_id: 8 }, { ...window, page_number: 1, page_size: 0 }),
      "platform GET /diagnostics/vendors/5/devices/8/datafiles?page_size=0&page_number=1&from_time=100&upto_time=200",
    ],
    [
      "a device's raw logs",
      () => getDeviceRawLogs({ client_id: 5, device_id: 8 }, { ...window, ...logs }),
      "platform GET /diagnostics/vendors/5/devices/8/rawlogs?from_time=100&upto_time=200&page_no=1&results_per_page=20",
    ],
    [
      "a new value in a template of rules, which belongs to a kind of things",
      () => updateCategoryAlertRule({ ...ids, category_id: 18, rule_id: 4 }, { value: 5 } as never),
      "platform POST /alert-management/clients/5/applications/16/categories/18/alert-rules/4/edit",
      { value: 5 },
    ],
    [
      "alert rules",
      () => addThingAlertRules({ ...ids, thing_id: 3 }, changeSet),
      "platform POST /alert-management/clients/5/applications/16/things/3/alert-rules/add",
      changeSet,
    ],
    [
      "a new user, with documents",
      () => addClientUser(5, user),
      "users POST /clients/5/users/new",
      { ...userFields, documents: { aadhar: {} } },
    ],
    [
      "a changed user, never with documents",
      () => editUserDetails({ client_id: 5, user_id: 7 }, user),
      "users POST /clients/5/users/7/edit",
      userFields,
    ],
    [
      "a new role",
      () => addRole({ client_id: 5, application_id: "16 " }, role),
      "users POST /clients/5/applications/16/users/roles/new",
      role,
    ],
    [
      "a changed role, without its id",
      () =>
        editUserRole({ client_id: 5, application_id: "16", role_id: 2 }, {
          ...role,
          roles_id: 2,
        } as never),
      "users POST /clients/5/applications/16/users/roles/2/edit",
      role,
    ],
    [
      "a changed device",
      () =>
        editDevice({ vendor_id: 9, device_id: 8 }, {
          serial_no: "S",
          device_type: "T",
          description: "D",
          id: 8,
        } as never),
      "platform POST /vendors/vendors/9/devices/8/edit",
      { serial_no: "S", device_type: "T", description: "D" },
    ],
    [
      "devices for a customer",
      () => assignDevices(9, { ...assignment, more: 1 } as never),
      "platform POST /devices/vendors/9/assign",
      assignment,
    ],
    [
      "blocked devices, with the client beside them",
      () => updateDeviceStatus(9, { is_blocked: true, device_ids: [8] }),
      "platform POST /devices/vendors/9/status",
      { is_blocked: true, device_ids: [8], client_id: 9 },
    ],
    [
      "deleted devices, with the client beside them",
      () => deleteDevices(9, { device_ids: [8] }),
      "platform POST /devices/vendors/9/delete",
      { device_ids: [8], client_id: 9 },
    ],
    [
      "a firmware release",
      () => addFirmwareRelease(5, release),
      "platform POST /devices/customers/5/firmwares/add",
      release,
    ],
    [
      "devices that are added to a subscription",
      () => addSubscriptionDevices({ owner_id: 9, subscription_id: 4 }, { count: 2, time: 100 }),
      "platform POST /customers/9/subscriptions/4/devices/add",
      { count: 2, time: 100 },
    ],
    ["the upload policy", () => getFileUploadPolicy(), "file-storage GET /-/files-storage/upload?app=kelvra"],
    [
      "a turn of a camera",
      () => sendCameraCommand({ cmd: "startLeft", cam: 8 }),
      "cameras GET command?cmd=startLeft&cam=8",
    ],
    [
      "rental orders without filters",
      () => getVendorRentalOrders(vendor, { ...orders, rental_status: "", order_key: "bill" }),
      "platform GET /vendors/9/applications/16/rental-orders/list?page_no=2&results_per_page=10&order_key=bill",
    ],
    [
      "rental orders of a client in a status",
      () => getVendorRentalOrders(vendor, { ...orders, client_id: 5, rental_status: "ongoing" }),
      "platform GET /vendors/9/applications/16/rental-orders/list?page_no=2&results_per_page=10" +
        "&client_id=5&rental_status=ongoing",
    ],
    [
      "stock changes without a window",
      () => getInventoryChangeLogs(5, { ...logs, from_time: "", upto_time: "" }),
      "platform GET /customers/5/inventories/changelogs?page_no=1&results_per_page=20",
    ],
    [
      "stock changes of an item",
      () => getInventoryChangeLogs(5, { ...logs, ...window, item_ids: [12], order_by: "DESC" }),
      "platform GET /customers/5/inventories/changelogs?page_no=1&results_per_page=20" +
        "&from_time=100&upto_time=200&item_ids=[12]&order_by=DESC",
    ],
    [
      "preferences",
      () => updateUserPreferences({ ...ids, user_id: 7 }, { map_cluster_view: true }),
      "preferences PUT /users/7/clients/5/applications/16/preferences",
      { preferences: { map_cluster_view: true } },
    ],
  ])("%s", (_, call, line, body) => {
    expect(requestOf(call)).toEqual([line, body]);
  });
});

it("a thing that is deactivated is not deleted, and one that is deleted doesn't stay", () => {
  const thing = { ...ids, thing_id: 3 };
  const changes = [activateThing, deactivateThing, deleteThing];
  expect(changes.map((change) => requestOf(() => change(thing))[0])).toEqual([
    "platform POST /clients/5/applications/16/things/3/activate",
    "platform POST /clients/5/applications/16/things/3/deactivate",
    "platform POST /clients/5/applications/16/things/3/delete",
  ]);
});

it("a customer that is archived, deactivated or reactivated is not removed", () => {
  const changes = [archiveCustomer, deactivateCustomer, reactivateCustomer, removeCustomer];
  expect(changes.map((change) => requestOf(() => change(9))[0])).toEqual([
    "platform POST /customers/9/archive",
    "platform POST /customers/9/deactivate",
    "platform POST /customers/9/reactivate",
    "platform POST /customers/9/delete",
  ]);
});

describe("arguments that callers give in different ways", () => {
  it.each<[string, () => Promise<unknown>, RegExp]>([
    [
      "a user's rules name the user before the thing",
      () => getUserThingAlertRules({ ...ids, user_id: 77, thing_id: 301 }),
      /users\/77\/things\/301\//,
    ],
    [
      "... and before the category",
      () =>
        getUserCategoryAlertRules({
          ...ids,
          user_id: 77,
          category_id: 18,
        }),
      /users\/77\/categories\/18\//,
    ],
    [
      "all events",
      () => getVendorEventsList({ client_id: "all", application_id: "all", vendor_id: 0 }, { a: 1 }),
      /\/0\/.*\/all\/.*\/all\/.*\?a=1$/,
    ],
    ["rental things only", () => getVendorThingsList(vendor, { rental: true }), /list\?rental=true$/],
    [
      "... behind the caller's query",
      () => getVendorThingsList(vendor, { rental: true, lite: true }),
      /list\?lite=true&rental=true$/,
    ],
    [
      "what a customer has on rent",
      () => getClientThingsList(ids, { rental: true, order_id: 132 }),
      /list\?rental=true&order_id=132$/,
    ],
    [
      "devices of one kind of account",
      () => getDevicesByAssignment(1, { assignment: "assigned", account_type: "production" }),
      /[?&]\w+=assigned&account_type=production$/,
    ],
    ["invoices of nobody in particular", () => getInvoicesList(), /^platform GET [/\w-]+$/],
    [
      "a serial number that somebody typed",
      () => checkThingSerialLinked(ids, { engine_serial_no: "A&B #1", genset_serial_no: "" }),
      /\?engine_serial_no=A%26B%20%231$/,
    ],
    [
      "lists, texts under one key, and what a record leaves open",
      () => {
        const error_name = ["A,B", "C&D"];
        const open = null as never;
        return getEventsList(ids, {
          error_name,
          tag: { each: ["Fuel Filled", "#2"] },
          open,
          none: [],
        });
      },
      /\?error_name=\[A%2CB,C%26D\]&tag=Fuel\+Filled&tag=%232&none=\[\]$/,
    ],
    [
      "an id that somebody put into the page's address",
      () => getThingInfo({ ...ids, thing_id: "../../../customers/6" }),
      /things\/\.\.%2F\.\.%2F\.\.%2Fcustomers%2F6\//,
    ],
  ])("%s", (_, call, line) => {
    expect(requestOf(call)[0]).toMatch(line);
  });

  it.each([
    ["signing in", sendLoginOtp],
    ["a new contact", sendVerificationOtp],
  ])(
    "the purpose of a one-time code for %s goes into the query, the contact into the body",
    (_, sendCode) => {
      const contact = { mobile_no: "+911", email_id: "ada@mills.example" };
      expect(
        requestOf(() => sendCode({ ...contact, purpose: "SIGNUP" } as Contact, { purpose: "LOGIN" })),
      ).toEqual([expect.stringMatching(/\?purpose=LOGIN$/), contact]);
    },
  );
});

describe("a question names whom it is about, and what callers narrow it by", () => {
  const thing = { ...ids, thing_id: 3 };
  const kind = { ...ids, category_id: 18 };
  const device = { client_id: 5, device_id: 8 };
  const rented = { ...window, rental: true };
  const page = { ...rented, page_size: 20, page_number: 2 };
  const debug = { ...rented, ...logs, debug_type: "all", filter_type: "power" };
  const stay = { start_time: 100, end_time: 200 };
  const times = "from_time=100&upto_time=200";
  const paged = `page_size=20&page_number=2&${times}`;

  it.each<[string, idsAndQuery: string, () => Promise<unknown>]>([
    [
      "the faults of a thing",
      `5/16?${times}&results_per_page=9&thing_id=3`,
      () => getFaultsList(ids, { ...window, results_per_page: 9, thing_id: 3 }),
    ],
    [
      "the alerts of things by the month",
      `5?${times}&monthly=true&filter=sms`,
      () => getThingsAlertUsage(5, { ...window, monthly: true, filter: "sms" }),
    ],
    [
      "a page of a thing's violations",
      "5/16?generated_after=100&generated_before=200&get_details=true&page_no=2&results_per_page=20" +
        "&tag=Violation&entity_type=thing&entity_id=3",
      () => {
        const between = { generated_after: 100, generated_before: 200, get_details: true };
        const of = { tag: "Violation", entity_type: "thing", entity_id: 3 };
        return getEventsList(ids, { ...between, page_no: 2, results_per_page: 20, ...of });
      },
    ],
    ["the alerts of customers", `5?${times}`, () => getCustomersAlertUsage(5, window)],
    [
      "a page of a renter's orders",
      "5/16?page_no=2&results_per_page=10",
      () => getClientRentalOrders(ids, orders),
    ],
    [
      "the bookings of an asset",
      "9?start_time=100&end_time=200&thing_id=3",
      () => getRentalOrderTrend(9, { ...stay, thing_id: 3 }),
    ],
    [
      "what can be rented then",
      `9/16?${times}&type=group`,
      () => getAvailableRentalAssets(vendor, { ...window, type: "group" }),
    ],
    [
      "an order's readings",
      "5/3?order_id=132",
      () => getOrderRunhourReadings({ client_id: 5, thing_id: 3 }, { order_id: 132 }),
    ],
    [
      "the changes by some users to one kind of records",
      `1?message_key=display_message_kelvrax&platform=true&${times}&page_no=1&results_per_page=20` +
        "&user_id=7,8&entity=user",
      () => {
        const filters = { user_id: [7, 8], application_id: 0, entity: ["user"] };
        const of = { platform: true, message_key: "display_message_kelvrax" } as const;
        return getChangeLogs(1, { ...window, ...logs, ...of, ...filters });
      },
    ],
    [
      "the trips of a vehicle",
      `5/16?${times}&thing_id=3`,
      () => getTripsList(ids, { ...window, thing_id: 3 }),
    ],
    ["the price of a stay", "4?start_time=100&end_time=200", () => calculateRentalBill({ id: 4, ...stay })],
    [
      "the tests of an item",
      "5?type_id=1&ent_type_id=2&ent_id=3",
      () => getTestOptions(5, { type_id: 1, ent_type_id: 2, ent_id: 3 }),
    ],
    ["the test logs of an item", "5?type_id=1&ent_id=3", () => getTestLogs(5, { type_id: 1, ent_id: 3 })],
    [
      "the way to order fuel from a phone",
      "3?source=mobile_app",
      () => getFuelOrderUrl(3, { source: "mobile_app" }),
    ],
    // For partners who rent out.
    ["a rented thing", "5/16/3?rental=true", () => getThingInfo(thing, rented)],
    [
      "a change to a rented thing",
      "5/16/3?rental=true",
      () => updateThingDetails(thing, { name: "A" } as never, rented),
    ],
    ["a rented thing's form", "5/16/18?rental=true", () => getThingCategoryDetails(kind, rented)],
    [
      "its template",
      "5/16/18/2?rental=true",
      () => getThingTemplateDetails({ ...kind, template_id: 2 }, rented),
    ],
    ["templates of its systems", "5/16/18?rental=true", () => getSystemTemplatesList(kind, rented)],
    ["its protocols", "5/16?rental=true", () => getProtocolsList(ids, rented)],
    ["a protocol's forms", "5/16/2?rental=true", () => getProtocolConfig({ ...ids, protocol_id: 2 }, rented)],
    [
      "how much of its data came",
      `5/16/3?${times}&rental=true`,
      () => getThingDataAvailability(thing, rented),
    ],
    [
      "what its device has sent",
      `5/8?${times}&page_no=1&results_per_page=20&debug_type=all&filter_type=power&rental=true`,
      () => getDeviceDebugDetails(device, debug),
    ],
    [
      "its device's raw logs, all of them",
      `5/8?${times}&page_no=1&results_per_page=all&rental=true`,
      () => getDeviceRawLogs(device, { ...rented, page_no: 1, results_per_page: "all" }),
    ],
    ["its device's late files", `5/8?${paged}&rental=true`, () => getDeviceDataFiles(device, page)],
    ["errors in short", `8?${times}&rental=true`, () => getDeviceErrorSummary(8, rented)],
    [
      "errors of the chosen names",
      `8?${paged}&error_name=[Low,Lost]&rental=true`,
      () => getDeviceErrorLogs(8, { ...page, error_name: ["Low", "Lost"] }),
    ],
    ["the network", `8?${times}&rental=true`, () => getDeviceNetworkDetails(8, rented)],
    ["signal and battery", `8?${times}&rental=true`, () => getDeviceOfflineTrend(8, rented)],
    ["when it was offline", `8?${paged}&rental=true`, () => getDeviceOfflineLogs(8, page)],
  ])("%s", (_, asked, call) => expect(askedBy(call)).toBe(asked));

  it("about one record it names that record, and whose it is", () => {
    const ofCustomer = { customer_id: 5, category_id: 18 };
    const asked: [idsAndQuery: string, () => Promise<unknown>][] = [
      ["5/16/3", () => getThingAlertRules(thing)],
      ["5/16/18", () => getCategoryAlertRules(kind)],
      ["5/18", () => getThingTemplatesList(ofCustomer)],
      ["5/18", () => getMachineInfoTemplates(ofCustomer)],
      ["9?page_no=2", () => getClientCustomersList(9, { page_no: 2 })],
      ["5", () => getCustomerInfo(5)],
      ["5", () => getCustomersSummary(5)],
      ["5", () => getMonthlyDataCount(5)],
      ["5/8", () => getDeviceLinkStatus(device)],
      ["5/7", () => getFirmwareReleaseLog({ customer_id: 5, firmware_id: 7 })],
      ["5", () => getProductionOptions(5)],
      ["5", () => getProductionInventory(5)],
      ["5/7", () => getProductTestStatus({ client_id: 5, product_id: 7 })],
      ["5/16/132", () => getOrderFeedbacks({ ...ids, order_id: 132 })],
      ["9", () => getStoreItemGroups(9)],
      ["5", () => getInventoryList(5)],
      ["5/7", () => deleteInventoryItem({ customer_id: 5, item_id: 7 })],
      ["5?type=calibration", () => getServicesList(5, { type: "calibration" })],
      ["5/7", () => getServiceDetails({ customer_id: 5, service_id: 7 })],
      ["5", () => getWorkflowReports(5)],
      ["5/7", () => getWorkflowReport({ client_id: 5, id: 7 })],
      ["5?page_no=2", () => getSubscriptionsList(5, { page_no: 2 })],
      ["9/4", () => getSubscriptionDetails({ owner_id: 9, subscription_id: 4 })],
      ["5?page_no=2", () => getSubscriptionTemplates(5, { page_no: 2 })],
      ["9", () => getTerritoriesList(9)],
    ];
    expect(asked.map(([, call]) => askedBy(call))).toEqual(asked.map(([expected]) => expected));
  });
});

it("what a page sends arrives whole, at the record that the page names", () => {
  const entered = { name: "A", count: 2 };
  const body = entered as never;
  const item = { customer_id: 5, item_id: 7 };
  const rented = { client_id: 5, thing_id: 3 };
  const rules = { ...ids, entity: "things", entity_id: 3 } as const;
  const sendings: [ids: string, () => Promise<unknown>][] = [
    ["5/16/3/8", () => updateThingAlertRule({ ...ids, thing_id: 3, rule_id: 8 }, body)],
    ["5/16/18/8", () => updateCategoryAlertRule({ ...ids, category_id: 18, rule_id: 8 }, body)],
    ["5/16/3", () => updateAlertRulesStatus(rules, body)],
    ["5/16/3", () => resetAlertRules({ ...ids, thing_id: 3 }, body)],
    ["5/16/7/3", () => updateUserAlertRules({ ...rules, user_id: 7 }, body)],
    ["5/16/3", () => updateThingFunctionalStatus({ ...ids, thing_id: 3 }, body)],
    ["5/16/3", () => updateThingSubscriptionDate({ ...ids, thing_id: 3 }, body)],
    ["5", () => updateReportsConfiguration(5, body)],
    ["5", () => addFirmwareBug(5, body)],
    ["5", () => addSensor(5, body)],
    ["5/7", () => editSensor({ client_id: 5, item_id: 7 }, body)],
    ["5", () => addInventoryItem(5, body)],
    ["5/7", () => editInventoryItem(item, body)],
    ["5/7", () => adjustInventoryStock(item, body)],
    ["5/3", () => addRunhourReading(rented, body)],
    ["5/3", () => editRunhourReading(rented, body)],
    ["5", () => createService(5, body)],
    ["5/7", () => updateService({ customer_id: 5, service_id: 7 }, body)],
    ["5", () => addWorkflowReport(5, body)],
    ["5/7", () => updateWorkflowReport({ client_id: 5, id: 7 }, body)],
    ["9", () => addSubscription(9, body)],
    ["9/4", () => editSubscription({ owner_id: 9, subscription_id: 4 }, body)],
    ["9", () => addSubscriptionTemplate(9, body)],
    ["9/18", () => editSubscriptionTemplate({ vendor_id: 9, thing_type: 18 }, body)],
    ["7/16", () => updatePushToken(7, "auth-1", body)],
    // The signed-in user's own.
    ["", () => addStoreBooking(body)],
    ["", () => initiatePayment(body)],
    ["", () => verifyPayment(body)],
    ["", () => updateUserProfile(body)],
    ["", () => verifyContactOtp(body)],
    ["", () => checkUserAccount(body)],
    ["", () => verifySignupOtp(body)],
    ["", () => loginUser({} as never, body)],
    ["", () => signUpUser({} as never, body)],
    ["", () => logoutUser({} as never, body)],
    ["", () => getMissionList(body)],
  ];
  const sentBy = (call: () => Promise<unknown>) => [askedBy(call), requestOf(call)[1]];
  expect(sendings.map(([, call]) => sentBy(call))).toEqual(sendings.map(([expected]) => [expected, entered]));
});

it("who signs in or up, and the phone that tells where notifications go, show what lets them in", () => {
  const head = { "Api-Key": "key-1", "app-id": 2 };
  const body = {} as never;
  const shown = [
    () => loginUser(head, body),
    () => loginWithRefreshToken(head),
    () => signUpUser(head, body),
    () => updatePushToken(7, "auth-1", body),
  ].map((call) => {
    requestOf(call);
    return sent[0]![1].head;
  });
  expect(shown).toEqual([head, head, head, { "auth-token": "auth-1", source: "app" }]);
});

const files = import.meta.glob<Record<string, Endpoint | Record<string, Endpoint>>>("../paths/*.ts", {
  eager: true,
});
const endpoints = Object.values(files)
  .flatMap((file) => Object.values(file))
  .flatMap((entry) => ("path" in entry ? [entry as Endpoint] : Object.values(entry)));

it("who gets no answer to a change reads that it may have been saved, and to a question only that it failed", () => {
  // The last word of an address tells which of the two it is.
  const pathsOf = (does: string, ending: RegExp) =>
    endpoints
      .filter((endpoint) => endpoint.method !== "GET" && endpoint.does === does && ending.test(endpoint.path))
      .map(({ path }) => path);
  expect(
    pathsOf("reads", /\/(add|new|edit|delete|status|assign|unassign|(de|re)?activate|archive)$/),
  ).toEqual([]);
  expect(pathsOf("changes", /\/(list|data|check)$/)).toEqual([]);
});

it("no address belongs to two operations", () => {
  // An id is a number or "all". Anything else that a path is filled with may be any word.
  const fillingOf = (hole: string) => (/[{_]id\}/.test(hole) ? "(\\d+|all|\\{\\w+\\})" : "[^/]+");
  const patterns = endpoints.map(
    ({ path }) => new RegExp(`^${path.replace(/[?]/, "\\?").replace(/\{\w+\}/g, fillingOf)}$`),
  );
  const clashes = endpoints.flatMap(({ service, method, path }, i) =>
    endpoints.flatMap((other, j) =>
      i !== j && other.service === service && other.method === method && patterns[j]!.test(path)
        ? [`${method} ${path} is also ${other.path}`]
        : [],
    ),
  );
  expect(endpoints.length).toBeGreaterThan(150);
  expect(clashes).toEqual([]);
});
