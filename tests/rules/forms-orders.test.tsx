import { test } from "vitest";
import { type Form, keepsEntries } from "./forms";
import { all, click, pressing, pressingBeside } from "./page";

const orders = "/iot-platform/rental-orders";

const forms: Record<string, Form> = {
  // Other cycles have fewer prices, an open order has no end, and no stored order changes hands.
  "a rental order": {
    account: "partner",
    address: `${orders}/107/edit`,
    save: "Save changes",
    leaves: /Billing Cycle|End Date|Customer/,
    // What it takes is no longer in stock.
    follows: /inventories/,
  },
  "a new rental order": {
    account: "partner",
    address: orders,
    reach: pressing("Add New Order"),
    save: "Add New Order",
    leaves: /Close|Open/,
    again: { address: orders, reach: pressingBeside("Entry 1", /^Actions/, "Edit") },
  },
  "a ride": {
    account: "storehub",
    address: `${orders}/144/edit`,
    save: "Save changes",
    leaves: /Item|Quantity|Customer/,
  },
  "the assignment of a ride": { account: "storehub", address: `${orders}/143/asset-assign`, save: "Save" },
  "a test drive": {
    account: "showroom",
    address: `${orders}/164/edit`,
    save: "Save changes",
    leaves: /Notes|Type|Country|Mobile|Customer|Representative|Product/,
  },
  "an item of the inventory": {
    account: "partner",
    address: "/iot-platform/rental-inventory",
    reach: pressingBeside(/^Diesel/, /^Actions/, "Edit"),
    save: "Update Item",
  },
  "an adjusted stock": {
    account: "partner",
    address: "/iot-platform/rental-inventory",
    reach: pressingBeside("Earthing kit", /^Actions/, "Adjust Stock"),
    save: "Adjust Item",
    again: {
      address: "/iot-platform/rental-inventory",
      reach: pressingBeside("Earthing kit", /^Actions/, "View Adjustment logs"),
    },
  },
  "a product": {
    account: "owner",
    address: "/kelvra-x/hardware-production/production-inventory/products/",
    reach: pressing("Edit"),
    save: "Save",
  },
  "a compliance workflow": {
    account: "generic",
    address: "/workflow/compliance/details?workflow_id=1",
    fields: "main",
    save: "Update",
    leaves: /comment|Assigned/,
  },
  "a new calibration": {
    account: "generic",
    address: "/workflow/calibration",
    reach: pressing("Add Calibration"),
    save: "Add Calibration",
    again: {
      address: "/workflow/calibration",
      // The newest stands above the others.
      reach: () => click(all("[aria-label^='Open calibration']")[0]!),
      fields: "main",
    },
  },
  "a fuel fill": {
    account: "workorders",
    address: "/",
    reach: pressingBeside(/^30080017698580/, "Fuel fill", "Complete Ticket"),
    save: "Complete",
    again: { address: "/", reach: pressingBeside(/^30080017698580/, "Fuel fill") },
  },
};

test.each(Object.entries(forms))("%s keeps what was entered", (_, form) => keepsEntries(form));
