import type { AccessKey } from "@/data/access";
import * as paths from "@/data/paths/devices";
import type { DeviceListResponse, SimDetail } from "@/data/records";
import type { ReplyState } from "@/data/requests/endpoint";
import { applications, customerFor, may } from "../access";
import type { Account } from "../accounts";
import { accountTypeOf, customerOf, customersSeenBy } from "../customers";
import { deviceTypes, projects } from "../devices/catalogue";
import { firmwares } from "../devices/firmware";
import type { StoredDevice } from "../devices/seeds";
import { addDevice, allDevices, deviceFor, fitDevice, listedDevice, removeDevice } from "../devices/store";
import { replyTo } from "../replies";
import { refused, serve } from "../serve";
import { addThing } from "../things/store";
import { listedFirmware } from "./firmware";

const MANAGE = "DeviceManagement:DeviceManagement";

function listOf(devices: StoredDevice[]): DeviceListResponse {
  const clients = [...new Set(devices.map(({ client_id }) => client_id))]
    .flatMap((id) => customerOf(id) ?? [])
    .map(({ id, name }) => ({ id, name }));
  return {
    status: "success",
    devices: devices.map(listedDevice),
    device_types: deviceTypes,
    clients,
    customers: clients,
    applications,
    all_projects: projects,
    firmwares: firmwares.filter(({ is_release }) => is_release).map(listedFirmware),
  };
}

const isInStockOf = (vendor_id: number, device: StoredDevice) =>
  device.vendor_id === vendor_id && device.client_id === 0;

/** To the platform owner, what lies in a partner's stock is assigned as well. */
serve(paths.devicesByAssignment, ({ user, params, query }) => {
  const holder = customerFor(user, params.vendor_id);
  if (!holder) return refused;
  if (query.get("assignment") === "unassigned") {
    return listOf(allDevices().filter((device) => isInStockOf(holder.id, device)));
  }
  const type = query.get("account_type");
  const served = customersSeenBy(holder.id).filter((customer) => !type || accountTypeOf(customer) === type);
  const ids = new Set(served.map(({ id }) => id));
  return listOf(
    allDevices().filter(
      (device) => ids.has(device.client_id || device.vendor_id) && !isInStockOf(holder.id, device),
    ),
  );
});

serve(paths.customerDevicesList, ({ user, params }) => {
  const customer = customerFor(user, params.client_id);
  if (!customer) return refused;
  const application_id = Number(params.application_id);
  return listOf(
    allDevices().filter(
      (device) => device.client_id === customer.id && device.application_id === application_id,
    ),
  );
});

/** A write changes all of its devices or none: `change` checks first, and answers with its objection. */
function write(
  user: Account,
  [holder_id, right]: [string, AccessKey],
  ids: unknown[],
  change: (devices: StoredDevice[], holder_id: number) => string | void,
): ReplyState {
  const holder = customerFor(user, holder_id);
  const devices = ids.flatMap((id) => deviceFor(user, id) ?? []);
  if (!holder || !may(user, right) || devices.length < ids.length) {
    return { status: 403, message: "You are not authorised to change these devices." };
  }
  const objection = change(devices, holder.id);
  return replyTo(objection);
}

interface Entered {
  serial_no?: string | number;
  device_type?: string;
  description?: string | number;
}

const typeNamed = (name: unknown) => deviceTypes.find((type) => type.name === name);

function objectionTo(entered: Entered[], edited?: StoredDevice): string | undefined {
  const taken = new Set(allDevices().flatMap((device) => (device === edited ? [] : device.qr_code)));
  for (const { serial_no = "", device_type } of entered) {
    const serial = String(serial_no).trim();
    if (!serial) return "A device needs a serial number.";
    if (!typeNamed(device_type)) return `There is no device type "${device_type}".`;
    if (taken.has(serial)) return `A device with the serial number ${serial} exists already.`;
    taken.add(serial);
  }
  return entered.length > 0 ? undefined : "There is no device to add.";
}

serve(paths.addDevices, ({ user, params, body }) =>
  write(user, [params.vendor_id, MANAGE], [], (_, vendor_id) => {
    const entered = (body.devices ?? []) as Entered[];
    const objection = objectionTo(entered);
    if (objection) return objection;
    for (const { serial_no, device_type, description = "" } of entered) {
      addDevice(typeNamed(device_type)!.id, String(serial_no).trim(), String(description), vendor_id);
    }
  }),
);

serve(paths.editDevice, ({ user, params, body }) =>
  write(user, [params.vendor_id, MANAGE], [params.device_id], ([device]) => {
    const objection = objectionTo([body], device);
    if (objection) return objection;
    Object.assign(device!, {
      qr_code: String(body.serial_no).trim(),
      type_id: typeNamed(body.device_type)!.id,
      description: String(body.description ?? ""),
    });
  }),
);

serve(paths.deleteDevices, ({ user, params, body }) =>
  write(
    user,
    [params.vendor_id, "DeviceManagement:Delete"],
    body.device_ids as number[],
    (devices, holder) => {
      const kept = devices.find((device) => !device.is_editable || !isInStockOf(holder, device));
      if (kept) return `The device ${kept.qr_code} can't be deleted.`;
      devices.forEach(removeDevice);
    },
  ),
);

const idsOf = (entries: unknown) => (entries as { id: number }[]).map(({ id }) => id);

serve(paths.assignDevices, ({ user, params, body }) =>
  write(user, [params.vendor_id, "DeviceManagement:Assign"], idsOf(body.device_ids), (devices, holder) => {
    const customer = customerFor(user, Number(body.customer_id));
    const application_id = Number(body.application_id);
    if (!customer) return "Please choose one of your customers.";
    if (!applications.some(({ id }) => id === application_id)) return "Please choose an application.";
    // The platform owner's thing pages name the customer, whoever has the device in stock.
    const taken = devices.find(
      (device) => !isInStockOf(holder === customer.id ? device.vendor_id : holder, device),
    );
    if (taken) return `The device ${taken.qr_code} is assigned already.`;
    const intoStock = customer.is_vendor && customer.id !== holder;
    for (const device of devices) {
      device.vendor_id = customer.is_vendor ? customer.id : customer.vendor_id;
      device.client_id = intoStock ? 0 : customer.id;
      device.application_id = application_id;
      if (body.convert_device_to_things && !intoStock) {
        addThing(
          { name: device.qr_code, application_id, configurations: [{ source_id: device.id }] },
          customer,
        );
      }
    }
  }),
);

serve(paths.unassignDevices, ({ user, params, body }) =>
  write(user, [params.vendor_id, "DeviceManagement:Assign"], idsOf(body.devices), (devices, holder) => {
    const free = devices.find((device) => isInStockOf(holder, device));
    if (free) return `The device ${free.qr_code} is not assigned.`;
    for (const device of devices) {
      fitDevice(device, []);
      Object.assign(device, { vendor_id: holder, client_id: 0, application_id: undefined });
    }
  }),
);

serve(paths.updateDeviceStatus, ({ user, params, body }) =>
  write(
    user,
    [params.vendor_id, "DeviceManagement:DeviceDeactivate"],
    body.device_ids as number[],
    (devices) => {
      for (const device of devices) device.is_blocked = body.is_blocked === true;
    },
  ),
);

serve(paths.updateDeviceSimDetails, ({ user, params, body }) =>
  write(user, [params.client_id, MANAGE], [params.device_id], ([device]) => {
    const sims = (body.sim_details ?? []) as SimDetail[];
    const slots = sims.map(({ sim_slot }) => sim_slot);
    if (new Set(slots).size < slots.length || slots.some((slot) => slot !== 1 && slot !== 2)) {
      return "Each SIM needs a slot of its own, 1 or 2.";
    }
    device!.sim_details = sims;
  }),
);

serve(paths.deviceLinkStatus, ({ user, params }) => {
  const device = deviceFor(user, params.device_id);
  return device ? { status: "success", is_linked: device.thing_ids.length > 0 } : refused;
});
