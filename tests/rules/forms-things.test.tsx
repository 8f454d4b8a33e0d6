import { test } from "vitest";
import { rest } from "./application";
import { type Form, keepsEntries } from "./forms";
import { find, press, pressing, search } from "./page";

const millbrook = "/iot-platform/customers/3001/applications/16/things";
const desertLine = "/iot-platform/customers/3012/applications/16/rental-assets";

const forms: Record<string, Form> = {
  "a generator": {
    account: "partner",
    address: `${millbrook}/30010001/configuration/general`,
    reach: pressing("Edit"),
    fields: "main",
    save: "Configure Asset",
    corrects: /^(Thing Name|Engine Serial|KVA|Fuel Tank|DG Type|Model|Comm|Address|Battery|Runhour|Start)/,
    // A fuel sensor that was only named becomes a system of its own.
    follows: /fuel_sensor_name/,
  },
  "an air-quality station": {
    account: "owner",
    address: "/kelvra-x/customers/3008/applications/16/things/30080001/configuration/general",
    reach: pressing("Edit"),
    fields: "main",
    save: "Configure Asset",
    corrects: /^(Thing Name|Model|Industry|Station ID$|MM|SS|Site ID|(SO2|NO2) .2)/,
    // A gas may no longer be calibrated.
    follows: /calibration/,
  },
  "a generator's system": {
    account: "partner",
    address: `${millbrook}/30010004/configuration/general`,
    reach: pressing("Edit", "Detailed Device Configuration"),
    fields: "main",
    save: "Configure Asset",
    corrects: /^(Sampling|Interface|Serial|Baud|Data|Stop|Parity|Slave|Address Type)/,
  },
  "a rental asset": {
    account: "rental",
    address: `${desertLine}/30120001/configuration/general`,
    fields: "main",
    save: "Configure",
    // Another type has other parameters.
    leaves: /Thing Type/,
  },
  "a device": {
    account: "partner",
    address: "/iot-platform/devices/unassigned/800110005/edit?search=711000",
    save: "Submit",
  },
  "a device's SIM cards": {
    account: "partner",
    address: "/iot-platform/devices/unassigned?search=KQ7110019",
    reach: pressing("SIM details of KQ7110019"),
    save: "Save",
  },
  "a device's communication": {
    account: "partner",
    address: "/iot-platform/devices/assigned/30010004/communication?type_id=11",
    fields: "main",
    save: "Save",
    corrects: /Interval|Port/,
  },
  "a device's calibration": {
    account: "partner",
    address: "/iot-platform/devices/assigned/30080003/calibration?type_id=51",
    reach: pressing(/^Actions for PM2.5/, "Edit"),
    save: "Save",
  },
  "an alert rule": {
    account: "generators",
    address: "/alerts?thingId=30010003",
    fields: "main",
    save: "Save",
    corrects: /^Fuel Level/,
  },
  "maintenance steps": {
    account: "generators",
    address: "/alerts?thingId=30010002",
    fields: "main",
    save: "Save",
    corrects: /^(At Hours|Days from commission), Pre Alert 2 of B Check/,
    // Each step begins where the one before it ends.
    follows: /alert-rules/,
  },
  "a scheduled report": {
    account: "partner",
    address: "/iot-platform/reports?client_id=3001",
    reach: pressing(/^Actions for DG Run Report/, "Edit"),
    save: "Update",
  },
  "a thing that is quickly added": {
    account: "plain",
    address: "/iot-platform/things/quick-add",
    fields: "main",
    save: "Add Things",
    again: {
      address: "/iot-platform/things",
      reach: async () => {
        await search("Entry");
        // The link opens a window of its own.
        location.hash = find("Configure Thing")!.closest("a")!.hash;
        await rest();
        await press("Edit");
      },
      fields: "main",
    },
  },
};

test.each(Object.entries(forms))("%s keeps what was entered", (_, form) => keepsEntries(form));
