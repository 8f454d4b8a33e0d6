import { test } from "vitest";
import { type Form, holdsEntries } from "./forms";

const forms: Record<string, Form> = {
  "a partner's user": {
    account: "partner",
    address: "/iot-platform/user-management/users/1100003/edit",
    save: "Submit",
  },
  "a role": { account: "owner", address: "/kelvra-x/user-management/roles/104/edit", save: "Submit" },
  "a device": {
    account: "partner",
    address: "/iot-platform/devices/unassigned/800110005/edit",
    save: "Submit",
  },
  "a rental order": {
    account: "partner",
    address: "/iot-platform/rental-orders/107/edit",
    save: "Save changes",
  },
};

test.each(Object.entries(forms))("%s keeps what was entered", (_, form) => holdsEntries(form));
