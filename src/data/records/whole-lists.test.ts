import { expect, test } from "vitest";
import {
  wholeApplications,
  wholeCustomerInfo,
  wholeOrders,
  wholeRoles,
  wholeThingTypes,
  wholeTrips,
  wholeUsers,
} from "./whole-lists";
import { wholeDeviceList } from "./whole-devices";
import { wholeInventory, wholeOptions } from "./whole-production";

const right = { feature_key: "a", feature_name: "A" };

test.each([
  [
    "a type without a name or an id",
    wholeThingTypes({ things_categories: [{ id: 5, name: null }, { name: "No id" }, null] }),
    { things_categories: [{ id: 5, name: "Type 5" }] },
  ],
  [
    "a right without a key, and a group without rights",
    wholeApplications({
      applications: [
        {
          id: 1,
          name: "One",
          features: { feature_groups: [{ feature_list: [right, {}] }, { group_name: "B" }] },
        },
        { id: 2, name: "Two", plans: null },
      ],
    }),
    {
      applications: [
        {
          id: 1,
          name: "One",
          features: {
            feature_groups: [
              { group_name: "Others", feature_list: [right] },
              { group_name: "B", feature_list: [] },
            ],
          },
        },
        { id: 2, name: "Two" },
      ],
    },
  ],
  [
    "an order without prices",
    wholeOrders({
      data: { orders: [{ order_id: 7, billing_structure: null, things: [null] }], summary: null },
    }),
    { data: { orders: [{ order_id: 7, things: [] }] } },
  ],
  [
    "a user, whose roles go back as they came",
    wholeUsers({
      user_details: [{ contact_id: 1, things: null, role_details: [{ role_id: null }] }],
    } as never),
    { user_details: [{ contact_id: 1, role_details: [{ role_id: null }] }] },
  ],
  [
    "trips, whose service need not say that it succeeded",
    wholeTrips({ response: { Status: null, Missions: [{ order_purpose: null }], summary: null } } as never),
    { response: { Missions: [{ order_purpose: null }] } },
  ],
  [
    "a customer, whose other fields go back as they came",
    wholeCustomerInfo({
      rating: null,
      contact_details: null,
      application_details: [{ application_id: "16", application_name: null, applications: { 18: null } }],
    } as never),
    { rating: null, application_details: [{ application_id: 16, applications: { 18: {} } }] },
  ],
  [
    "a role without a name, and a right without one",
    wholeRoles({
      roles_list: [{ id: 3, name: "" }],
      access_list: {
        access_groups: [{ access_list: [{ key: "View:View" }, { name: "No key" }] }],
        version: 2,
      },
    } as never),
    {
      roles_list: [{ id: 3, name: "Role 3" }],
      access_list: {
        access_groups: [
          { group_name: "Others", access_list: [{ key: "View:View", name: "Right View:View" }] },
        ],
        version: 2,
      },
    },
  ],
  [
    "a device whose numbers came as texts",
    wholeDeviceList({
      devices: [
        {
          id: "8",
          type_id: "3",
          qr_code: 4711,
          name: "DG 1",
          client_id: "31",
          application_id: "16",
          vendor_id: "1100",
          status_code: "1",
          online_percentage: "NA",
          last_data_receive_time: "1700000000",
          device_battery_percent: "0",
          sim_details: null,
        },
        { id: 9, qr_code: "Q9", name: ["DG 1", "Tank 1"], sim_details: [{ sim_slot: 1 }, { sim_slot: 2 }] },
        { qr_code: "No id" },
      ],
    } as never),
    {
      devices: [
        {
          id: 8,
          type_id: 3,
          qr_code: "4711",
          name: ["DG 1"],
          client_id: 31,
          application_id: 16,
          vendor_id: 1100,
          status_code: 1,
          last_data_receive_time: 1_700_000_000,
          device_battery_percent: 0,
          sim_details: [],
        },
        { id: 9, qr_code: "Q9", name: ["DG 1", "Tank 1"], sim_details: [{ sim_slot: 1 }, { sim_slot: 2 }] },
      ],
    },
  ],
  [
    "products whose numbers came as texts",
    wholeInventory({
      products: [
        { id: "7", type_id: "3", sl_no: 4711, config: [], qc_test_status: null, sensors: [{ id: "9" }] },
      ],
      circuits: [
        {
          id: "4",
          type_id: "2",
          sl_no: "C4",
          qc_test_status: "1",
          client_id: "5",
          production_date: "1700000000",
        },
      ],
      composite_items: [{ id: "5", type_id: "6", sl_no: "K5", entity_type: "2", entity_id: "7" }],
    } as never),
    {
      products: [{ id: 7, type_id: 3, sl_no: "4711", sensors: [{ id: 9, sl_no: "" }] }],
      circuits: [
        { id: 4, type_id: 2, sl_no: "C4", qc_test_status: 1, client_id: 5, production_date: 1_700_000_000 },
      ],
      composite_items: [{ id: 5, type_id: 6, sl_no: "K5", entity_type: 2, entity_id: 7 }],
      sensors: [],
    },
  ],
  [
    "types of products without a configuration",
    wholeOptions({
      product_types: [{ id: "1", name: "Box", config: [] }],
      circuit_types: [{ id: "2", name: "Board", config: { versions: ["1.2"] } }],
      composite_item_types: [{ id: "6", name: "Kit" }],
      sensor_types: [{ id: "8", name: "Probe", config: null }],
      sim_card_list: [8991],
    } as never),
    {
      product_types: [{ id: 1, name: "Box", config: {} }],
      circuit_types: [{ id: 2, name: "Board", config: { versions: ["1.2"] } }],
      composite_item_types: [{ id: 6, name: "Kit", config: {} }],
      sensor_types: [{ id: 8, name: "Probe", config: {} }],
      client_list: {},
      sim_card_list: ["8991"],
    },
  ],
  ["a refusal, which is no empty list", wholeThingTypes({ status: 403 }), { status: 403 }],
])("%s", (_, mended, expected) => {
  expect(mended).toStrictEqual(expected);
});
