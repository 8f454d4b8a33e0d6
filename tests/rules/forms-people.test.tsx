import { test } from "vitest";
import { type Form, keepsEntries } from "./forms";
import { pressing } from "./page";

const forms: Record<string, Form> = {
  "a partner's user": {
    account: "partner",
    address: "/iot-platform/user-management/users/1100003/edit",
    save: "Submit",
  },
  "a role": {
    account: "owner",
    address: "/kelvra-x/user-management/roles/104/edit",
    save: "Submit",
    corrects: /^Role Name|^Description|things$|users$/,
  },
  "a territory": {
    account: "partner",
    address: "/iot-platform/user-management/territory/view",
    reach: pressing(/^Bengaluru/),
    fields: "main",
    save: "Apply Changes",
    // It has other customers, users and a parent now.
    follows: /territories|users/,
  },
  "a customer": {
    account: "partner",
    address: "/iot-platform/customer-management/3002/details/view",
    reach: pressing("Edit customer"),
    save: "Save Changes",
    // Passwords aren't shown again, and an address that is copied from the other can't be typed.
    leaves: /Password|^Similar/,
    // Its things say its name, and two territories change when it moves.
    follows: /territories|things/,
  },
  "a customer's applications": {
    account: "owner",
    address: "/kelvra-x/customer-management/3008/applications/edit",
    fields: ".application-settings",
    save: "Save",
    corrects: /applications|Enterprise|Management|Reports/,
    // A partner sells what its customers have.
    follows: /customers/,
  },
  "a subscription": {
    account: "owner",
    address: "/kelvra-x/subscriptions",
    reach: pressing(/^Actions for/, "Edit"),
    save: "Save",
    corrects: /Price|Buffer/,
  },
  "own preferences": {
    account: "generators",
    address: "/reports",
    reach: pressing(/^Account of/, "Preferences"),
    save: "OK",
  },
  "the own name": {
    account: "towers",
    address: "/reports",
    reach: pressing(/^Account of/, "User Profile", "Edit Name"),
    save: "Save",
  },
  "a rider's address": {
    account: "rider",
    address: "/store/account/edit/address",
    fields: "main",
    save: "Save",
  },
};

test.each(Object.entries(forms))("%s keeps what was entered", (_, form) => keepsEntries(form));
