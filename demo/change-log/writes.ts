/*
 * Turns the demo's write operations into entries of its change log. For an endpoint in the tellers
 * map, watchChange asks the teller before the operation runs and hands back a function to be
 * called with the reply. A teller that can word its one deed beforehand returns it at once; one
 * that tells several, or needs the outcome, returns a function that runs only after success. The
 * entries go to the front of loggedChanges.
 */
import { isEqual } from "es-toolkit";
import * as customerPaths from "@/data/paths/customers";
import * as devicePaths from "@/data/paths/devices";
import * as subscriptionPaths from "@/data/paths/subscriptions";
import * as thingPaths from "@/data/paths/things";
import * as userPaths from "@/data/paths/users";
import type { Endpoint, ReplyState } from "@/data/requests/endpoint";
import { addressesOf, mobileOf } from "../catalogue/customer-records";
import { customerOf, customers, type DemoCustomer } from "../customers";
import type { Call } from "../serve";
import { userOf } from "../users";
import { roleOf } from "../users/roles";
import { assetOf } from "../world/assets";
import { changedNameOf } from "../world/changes";
import { now } from "../world/clock";
import { loggedChanges } from "./entries";

/** With the ids of whichever path it was made to. */
type Write = Omit<Call, "params"> & { params: Partial<Record<string, string>> };

/**
 * Without a customer, or with undefined in its place, the entry goes to the customer that
 * watchChange finds from the path.
 */
type Deed = [activity: string, deed: string, customer?: DemoCustomer];

/** Looks at a write before it is made, while what it removes still has a name; the rest is told afterwards. */
type Teller = (call: Write) => Deed | (() => Deed[]);

const stressed = (name: unknown) => `{{${String(name)}}}`;
/**
 * Takes one value or an array of them, as flat() removes one level: 7 and [7] both give [7]. An
 * empty array gives no entries, so the first may be undefined.
 */
const listIn = (value: unknown) => [value].flat() as Record<string, unknown>[];

/**
 * The path's client_id is text, hence Number before the comparison. The stored name is read before
 * the write, so a deleted user still has one and an edited user goes by the old one. If no user is
 * found, the body's names serve, and trim drops the space that a missing one leaves.
 */
const onUser =
  (own: string, ofCustomer: string, verb: string): Teller =>
  ({ user, params, body }) => [
    Number(params.client_id) === user.client_id ? own : ofCustomer,
    `${verb} the user ${stressed(userOf(params.user_id!)?.account.name ?? [body.first_name, body.last_name].join(" ").trim())}`,
  ];

/**
 * The body's name comes first, so a renamed role is logged under its new name; without one, the
 * stored role is read before it can be deleted. The verb "add" gives addUserRole for the caller's
 * own client and addCustomerUserRole for another.
 */
const onRole =
  (verb: "add" | "modify" | "delete", told: string): Teller =>
  ({ user, params, body }) => [
    `${verb}${Number(params.client_id) === user.client_id ? "" : "Customer"}UserRole`,
    `${told} the role ${stressed(body.name ?? roleOf(Number(params.role_id))?.name)}`,
  ];

/**
 * These deeds share one activity, even a deletion. A name from changedNameOf wins over the
 * asset's, and the entry goes to the asset's customer; only without one does the addressed
 * customer take its place.
 */
const onThing =
  (verb: string): Teller =>
  ({ params }) => {
    const asset = assetOf(Number(params.thing_id));
    return [
      "changeThingConfig",
      `${verb} ${stressed(changedNameOf(Number(params.thing_id)) ?? asset?.name)}`,
      asset?.customer,
    ];
  };

const devicesIn = ({ body }: Write) => {
  const { length } = listIn(body.device_ids ?? body.devices);
  return `${stressed(length)} ${length === 1 ? "device" : "devices"}`;
};

const plain =
  (activity: string, deed: string): Teller =>
  () => [activity, deed];

/** With what is told of a customer for whom nothing was ever saved. */
const toldOf = (customer: DemoCustomer) =>
  structuredClone({ ...customer, ...addressesOf(customer), mobile_no: mobileOf(customer) });

/**
 * Each row that differs gives an entry of its own. They are put in front one by one, so if name
 * and logo both change, the logo's entry ends up above the name's.
 */
const customerFields: [keyof DemoCustomer, activity: string, what: string][] = [
  ["name", "modifyCustomerName", "the name"],
  ["customer_type", "modifyApplication", "the type"],
  ["client_logo", "modifyLogo", "the logo"],
  ["address_corp", "modifyBillingAddress", "the billing address"],
  ["address_site", "modifyShippingAddress", "the shipping address"],
  ["mobile_no", "modifyPrimaryContact", "the contact number"],
  ["features", "modifyApplicationFeatures", "the features"],
  ["template_id", "modifyTemplate", "the template"],
];

const tellers = new Map<Endpoint, Teller>([
  [
    customerPaths.createCustomer,
    () => {
      // A copy, because addCustomer pushes into this same array; whoever is missing from the copy
      // afterwards is new.
      const before = new Set(customers);
      return () =>
        customers.filter((one) => !before.has(one)).map((one) => ["addCustomer", "added the customer", one]);
    },
  ],
  [
    customerPaths.editCustomer,
    ({ params }) => {
      const customer = customerOf(params.customer_id!);
      // A deep copy, since customerOf returns the stored object itself: if the edit changes that
      // in place, a mere reference would compare equal to itself.
      const before = customer && toldOf(customer);
      return () => {
        const after = customer && toldOf(customer);
        // Falsy values count as missing, so a logo that goes from undefined to null is no change.
        const changed = customerFields.filter(
          ([key]) => !isEqual(before?.[key] || undefined, after?.[key] || undefined),
        );
        const deeds = changed.map(([, activity, what]): Deed => [activity, `changed ${what}`]);
        // A save that touches none of the listed fields still leaves one entry.
        return deeds.length > 0 ? deeds : [["modifyApplication", "saved the settings"]];
      };
    },
  ],
  [customerPaths.removeCustomer, plain("deleteCustomer", "deleted the customer")],
  [customerPaths.deleteCustomerGroup, plain("deleteCustomer", "deleted a group of customers")],
  [customerPaths.updateUserDocuments, plain("modifyContacts", "reviewed the documents of a contact")],
  [
    customerPaths.updateReportsConfiguration,
    plain("modifyApplication", "changed the settings of the reports"),
  ],
  [customerPaths.deactivateCustomer, plain("modifyApplication", "deactivated the customer")],
  [customerPaths.archiveCustomer, plain("modifyApplication", "archived the customer")],
  [customerPaths.reactivateCustomer, plain("modifyApplication", "activated the customer")],
  [
    customerPaths.mergeCustomers,
    ({ body }) => [
      "deleteCustomer",
      "merged other customers into it",
      customerOf(Number(body.primary_customer_id)),
    ],
  ],
  [subscriptionPaths.addSubscription, plain("modifySubscription", "added a subscription")],
  [subscriptionPaths.editSubscription, plain("modifySubscription", "changed a subscription")],
  [subscriptionPaths.addSubscriptionDevices, plain("modifySubscription", "added devices to a subscription")],
  [subscriptionPaths.addSubscriptionTemplate, plain("modifyTemplate", "added a subscription template")],
  [subscriptionPaths.editSubscriptionTemplate, plain("modifyTemplate", "changed a subscription template")],
  [userPaths.addClientUser, onUser("addUser", "addCustomerUsers", "added")],
  [
    userPaths.editUserDetails,
    onUser("modifyUserRoleAllotment", "modifyCustomerUserRoleAllotment", "changed"),
  ],
  [userPaths.deleteClientUser, onUser("deleteUser", "deleteCustomerUsers", "deleted")],
  [
    userPaths.updateUserStatus,
    (call) => {
      const verb = call.body.is_active ? "activate" : "deactivate";
      // The verb depends on the body, so a teller is made for this one call and used at once,
      // giving deactivateUser or deactivateCustomerUser, for example.
      return onUser(`${verb}User`, `${verb}CustomerUser`, `${verb}d`)(call);
    },
  ],
  [userPaths.createTerritory, plain("addTerritory", "added a territory")],
  [userPaths.editTerritory, plain("modifyTerritory", "changed a territory")],
  [userPaths.deleteTerritory, plain("deleteTerritory", "deleted a territory")],
  [userPaths.addRole, onRole("add", "added")],
  [userPaths.editUserRole, onRole("modify", "changed")],
  [userPaths.deleteRole, onRole("delete", "deleted")],
  [
    thingPaths.addThings,
    ({ body }) =>
      () =>
        listIn(body.things).map(({ name, customer_id }) => [
          "createThing",
          `added the thing ${stressed(name)}`,
          customerOf(Number(customer_id)),
        ]),
  ],
  [thingPaths.updateThingDetails, onThing("changed the configuration of")],
  [thingPaths.updateThingFunctionalStatus, onThing("changed the functional status of")],
  [thingPaths.updateThingSubscriptionDate, onThing("changed the subscription date of")],
  [thingPaths.activateThing, onThing("activated")],
  [thingPaths.deactivateThing, onThing("deactivated")],
  [thingPaths.deleteThing, onThing("deleted")],
  [
    devicePaths.assignDevices,
    (call) => ["assignDevice", `assigned ${devicesIn(call)}`, customerOf(Number(call.body.customer_id))],
  ],
  [
    devicePaths.unassignDevices,
    (call) => [
      "unassignDevice",
      `unassigned ${devicesIn(call)}`,
      customerOf(Number(listIn(call.body.devices)[0]?.customer_id)),
    ],
  ],
  [devicePaths.addDevices, plain("addDevice", "added devices")],
  [devicePaths.editDevice, ({ body }) => ["modifyDevice", `changed the device ${stressed(body.serial_no)}`]],
  [devicePaths.updateDeviceSimDetails, plain("modifyDevice", "changed the SIMs of a device")],
  [devicePaths.deleteDevices, plain("deleteDevice", "deleted devices")],
  [
    devicePaths.updateDeviceStatus,
    (call) => {
      // This flag runs opposite to is_active of users: true means deactivate.
      const verb = call.body.is_blocked ? "deactivate" : "activate";
      return [`${verb}Device`, `${verb}d ${devicesIn(call)}`];
    },
  ],
  [
    devicePaths.addFirmwareRelease,
    ({ body }) => ["addFirmware", `released the firmware ${stressed(body.version)}`],
  ],
  [devicePaths.addFirmwareBug, ({ body }) => ["addBug", `reported the bug ${stressed(body.bug_title)}`]],
]);

/** Called before an operation; what it returns, with the operation's reply. */
export function watchChange(endpoint: Endpoint, call: Write): (reply: ReplyState) => void {
  const told = tellers.get(endpoint)?.(call);
  // Without a teller the caller still gets a function, so it can pass on the reply regardless.
  if (!told) return () => {};
  const { user, params } = call;
  // Found before the operation, since dropCustomer takes a customer out of the index behind
  // customerOf. Only the first id present is looked up; if it matches nobody, the caller's own
  // customer stands in.
  const addressed =
    customerOf(params.customer_id ?? params.owner_id ?? params.client_id ?? params.vendor_id ?? "") ??
    customerOf(user.client_id)!;
  return ({ status }) => {
    if (status !== "success") return;
    // The default fills in for deeds without a customer. A function is called only here, when the
    // effects of the write can be seen.
    for (const [activity, deed, customer = addressed] of typeof told === "function" ? told() : [told]) {
      loggedChanges().unshift({ activity, deed, customer, user, time: now() });
    }
  };
}
