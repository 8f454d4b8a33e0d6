import { expect, test } from "vitest";
import { wholeApplications, wholeOrders, wholeThingTypes, wholeTrips, wholeUsers } from "./whole-lists";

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
  ["a refusal, which is no empty list", wholeThingTypes({ status: 403 }), { status: 403 }],
])("%s", (_, mended, expected) => {
  expect(mended).toStrictEqual(expected);
});
