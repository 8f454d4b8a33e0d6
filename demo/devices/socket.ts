/*
 * Answers the device messages of one account's socket and tells everybody who watches a device
 * about changes. Each watched device has a room; replies go to the asking socket, news to the
 * room. Most handlers go through onDevice, which finds the device, checks the right and then lets
 * the handler change the shared settings or the device record. Work that has to reach the device
 * is posted to the outbox with a callback that records its effect. The function from watchDevices
 * has to be called repeatedly: it runs the deliveries and reports what differs from its previous
 * call.
 */
import { omit, pick } from "es-toolkit";
import type { Server, Socket } from "socket.io";
import type { AccessKey } from "@/data/access";
import type { ReceivedFromDevices, SentToDevices } from "@/data/socket/device-events";
import { applications, customerFor, may } from "../access";
import type { Account } from "../accounts";
import { customersSeenBy } from "../customers";
import { listen } from "../socket-messages";
import { now } from "../world/clock";
import { firmwareOf } from "./firmware";
import { deliver, post, withdraw } from "./outbox";
import type { StoredDevice } from "./seeds";
import { groups, modemsOf, saveDetails, settingsOf, storedDetailsOf, tagIdOf, tags } from "./settings";
import {
  deviceFor,
  deviceOf,
  deviceOfStation,
  isConnected,
  linkStatusOf,
  listedDevice,
  liveFieldsOf,
} from "./store";

/**
 * Sets these rooms apart from others on the server, such as the one socket.io opens for each
 * socket. watchDevices cuts this prefix off to get the id back.
 */
const ROOM = "device ";
const roomOf = (id: number) => `${ROOM}${id}`;

/**
 * The payload travels as one JSON string. Without a payload the event is sent with no argument at
 * all, not with an empty one.
 */
function tell<Name extends keyof ReceivedFromDevices>(
  to: { emit(name: string, ...payload: string[]): unknown },
  name: Name,
  payload?: ReceivedFromDevices[Name],
) {
  to.emit(name, ...(payload ? [JSON.stringify(payload)] : []));
}

const statusOf = (device: StoredDevice) => ({ device_id: device.id, ...linkStatusOf(device) });

const identityOf = (device: StoredDevice) => ({
  ...statusOf(device),
  station_id: device.station_id,
  device_qr_code: device.qr_code,
  location_name: storedDetailsOf(device).location_name,
});

const configurationsOf = (device: StoredDevice) => ({
  ...identityOf(device),
  configurations: settingsOf(device).configurations,
  available_modem_types: modemsOf(device),
});

const calibrationsOf = (device: StoredDevice) => ({
  ...identityOf(device),
  ...settingsOf(device).calibration,
});

/**
 * What the details form needs: the device itself and all choices for its fields. The customers to
 * choose from are those that the user's own customer sees, so the result differs between users and
 * must not go to a whole room.
 */
const detailsOf = (user: Account, device: StoredDevice) => ({
  ...storedDetailsOf(device),
  ...identityOf(device),
  status: linkStatusOf(device).connection_status,
  tag_ids: settingsOf(device).tag_ids,
  all_tags: tags,
  all_groups: groups,
  all_applications: applications,
  all_industries: customersSeenBy(user.client_id).map(({ id, name }) => ({ id, name })),
});

/**
 * One counter for all devices and sockets. The first new message gets 101, clear of the seeded ids
 * 1 and 2.
 */
let lastMessageId = 100;

const NOT_YOURS = "There is no such device, or you are not authorised to see it.";
const NOT_ALLOWED = "You are not authorised to change this device.";

export function serveDevices(io: Server, socket: Socket, user: Account) {
  const watchers = (device: StoredDevice) => io.to(roomOf(device.id));
  const tellStatus = (device: StoredDevice) =>
    tell(watchers(device), "update_device_details", statusOf(device));

  const on = <Name extends keyof SentToDevices>(
    name: Name,
    handle: (message: Partial<NonNullable<SentToDevices[Name]>>) => void,
  ) => listen(socket, name, handle);

  const refuse = (event: keyof SentToDevices, message: string) =>
    tell(socket, "request_refused", { event, message });

  // A right does two things here: it guards the message, and it marks it as one that changes the
  // device, so the watchers get the status afterwards. Reading messages pass undefined and skip
  // both. The status goes out even if the handler itself refuses.
  const onDevice = <Name extends keyof SentToDevices>(
    name: Name,
    right: AccessKey | undefined,
    handle: (device: StoredDevice, message: Partial<NonNullable<SentToDevices[Name]>>) => void,
  ) =>
    on(name, (message) => {
      const device = deviceFor(user, (message as { device_id?: unknown }).device_id);
      // Visibility is checked before the right, so a device of somebody else gets the same answer
      // as one that does not exist.
      if (!device) return refuse(name, NOT_YOURS);
      if (right && !may(user, right)) return refuse(name, NOT_ALLOWED);
      handle(device, message);
      if (right) tellStatus(device);
    });

  // Ids that the user may not see drop out silently, because flatMap flattens the empty array to
  // nothing. Asking for [7, 8] with access to 7 alone gives just device 7.
  const devicesOf = (ids: unknown[] = []) => ids.flatMap((id) => deviceFor(user, id) ?? []);
  const MANAGE = "DeviceManagement:DeviceManagement";
  const COMMAND = "DeviceManagement:CustomCommand";

  socket.on("connect_dashboard_to_socket", () => tell(socket, "dashboard_successfully_connected"));

  on("subscribe_to_devices", ({ device_ids }) => {
    const devices = devicesOf(device_ids);
    // Joining comes first, so later changes reach this socket through the rooms. The current
    // status is then sent to it directly.
    socket.join(devices.map(({ id }) => roomOf(id)));
    tell(socket, "subscribe_to_devices_successful");
    for (const device of devices) tell(socket, "update_device_details", statusOf(device));
  });
  on("unsubscribe_from_devices", ({ device_ids = [] }) => {
    // Number makes "7" and 7 name the same room. Leaving a room that was never joined does
    // nothing.
    for (const id of device_ids) socket.leave(roomOf(Number(id)));
    tell(socket, "unsubscribe_from_devices_successful");
  });

  on("update_device_firmware", ({ firmware_id, device_ids }) => {
    const firmware = firmwareOf(firmware_id);
    const devices = devicesOf(device_ids);
    const no = (message: string) => refuse("update_device_firmware", message);
    // The checks run from the account to the devices to the firmware. Unseen devices are already
    // gone from the list, but one visible device of another type refuses the update for all of
    // them.
    if (!may(user, "FirmwareManagement:FirmwareManagement")) return no(NOT_ALLOWED);
    if (devices.length === 0) return no(NOT_YOURS);
    if (!firmware || devices.some(({ type_id }) => type_id !== firmware.device_type_id)) {
      return no("This firmware is not made for these devices.");
    }
    for (const device of devices) {
      // The version changes when the callback runs, not now. watchDevices then notices it, since
      // the version is among the live fields.
      post(device.id, "firmware", () => (device.firmware_version = firmware.version));
      tellStatus(device);
    }
    tell(socket, "device_firmware_updated");
  });

  // Looked up by station instead of device id, which is why this one can't use onDevice.
  on("get_device_details", ({ station_id }) => {
    const device = deviceOfStation(user, station_id);
    if (device) tell(socket, "update_device_details", detailsOf(user, device));
    else refuse("get_device_details", NOT_YOURS);
  });
  onDevice("save_device_details", MANAGE, (device, { new_tags = [], existing_tags = [], ...details }) => {
    const { id: device_id, station_id } = device;
    const customer_id = Number(details.industry_id);
    // An industry of 0, or none, means back into stock and needs no customer. Any other must be
    // one that the user may see, or a device could be handed to a stranger.
    if (customer_id && !customerFor(user, customer_id)) return refuse("save_device_details", NOT_ALLOWED);
    // The ids are taken from the device found, and overrule whatever the message says.
    saveDetails(device, { ...details, device_id, station_id });
    // New names become ids here. With four tags, existing [3] and a new "Spare" give [3, 5].
    settingsOf(device).tag_ids = [...existing_tags, ...new_tags.map(tagIdOf)];
    tell(socket, "device_details_saved", { station_id });
    // Goes to the other watchers, as socket.to leaves out the sender, who has its own answer. The
    // token is kept out of the broadcast. The name from the list, an array, comes last and so
    // wins.
    tell(socket.to(roomOf(device_id)), "update_location_details_in_dashboard", {
      ...omit(storedDetailsOf(device), ["device_auth_token"]),
      ...pick(listedDevice(device), ["name", "client_id", "application_id"]),
    });
  });

  onDevice("get_device_configurations", undefined, (device) =>
    tell(socket, "update_device_configurations", configurationsOf(device)),
  );
  onDevice("save_device_configurations", MANAGE, (device, { configurations = {} }) => {
    // The whole set is replaced: a field missing from the message is gone afterwards.
    settingsOf(device).configurations = configurations;
    device.device_sync_status = "not_in_sync";
    // Adding the sender's own room lets it get the result even if it isn't watching. A socket in
    // both rooms still gets it once.
    tell(watchers(device).to(socket.id), "update_device_configurations", configurationsOf(device));
  });

  onDevice("get_device_calibrations", undefined, (device) =>
    tell(socket, "update_device_calibrations", calibrationsOf(device)),
  );
  onDevice("save_device_calibrations", MANAGE, (device, { calibrations = {}, data_sending_configs = {} }) => {
    // Both halves are replaced together, so a message that leaves one out empties it.
    settingsOf(device).calibration = { calibrations, data_sending_configs };
    device.device_sync_status = "not_in_sync";
    tell(watchers(device).to(socket.id), "update_device_calibrations", calibrationsOf(device));
  });

  onDevice("sync_settings_to_device", MANAGE, (device) => {
    // The state is set before posting, and the callback has the last word with "in_sync".
    device.device_sync_status = isConnected(device) ? "syncing" : "waiting_to_connect";
    post(device.id, "settings", () => (device.device_sync_status = "in_sync"));
  });
  onDevice("stop_syncing_settings_to_device", MANAGE, (device) => {
    // Withdrawing comes first, so that a sync still waiting can't report success later. One that
    // is already through keeps its "in_sync".
    withdraw(device.id, "settings");
    if (device.device_sync_status !== "in_sync") device.device_sync_status = "not_in_sync";
  });

  onDevice("get_latest_messages_in_device_message_queue", undefined, (device) =>
    tell(socket, "device_message_queue_updated", { messages: settingsOf(device).queue }),
  );
  onDevice("send_custom_message_to_device", COMMAND, (device, { message = "" }) => {
    // A received_at of 0 marks a message that has not arrived. The queue and the callback share
    // this object, so setting the time in the callback also updates the queue.
    const entry = { id: ++lastMessageId, message, sent_at: now(), received_at: 0 };
    const tellEntry = () => tell(watchers(device), "device_message_queue_updated", { messages: [entry] });
    settingsOf(device).queue.push(entry);
    post(device.id, entry.id, () => {
      entry.received_at = now();
      tellEntry();
    });
    tell(socket, "device_message_queued_successfully");
    // Watchers hear of the message twice: now as sent, and from the callback with its time of
    // receipt.
    tellEntry();
  });
  onDevice("delete_message_from_device_message_queue", COMMAND, (device, { message_id = 0 }) => {
    const settings = settingsOf(device);
    // Taken out of both the queue shown and the outbox; otherwise it would vanish from the list
    // and still be delivered.
    settings.queue = settings.queue.filter(({ id }) => id !== message_id);
    withdraw(device.id, message_id);
    tell(socket, "device_message_deleted_successfully");
    tell(watchers(device), "message_deleted_from_device_message_queue", { message_id });
  });
  onDevice("clear_device_message_queue", COMMAND, (device) => {
    // splice(0) empties the queue in place and returns what was in it, so each message can be
    // withdrawn by its id.
    for (const { id } of settingsOf(device).queue.splice(0)) withdraw(device.id, id);
    tell(socket, "device_message_queue_cleared_successfully");
    tell(watchers(device), "device_message_queue_cleared", { device_id: device.id });
  });
}

/** Each call delivers what is due and tells the watchers of a device what has changed since the last. */
export function watchDevices(io: Server): () => void {
  let told = new Map<number, { fields: string; link: string }>();
  return () => {
    // Delivery comes before the comparison, so what the callbacks change is told in the same
    // round. The test holds for a connected device and for one that no longer exists, and fails
    // for one that is offline.
    const served = deliver((id) => {
      const device = deviceOf(id);
      return !device || isConnected(device);
    });
    const before = told;
    // Built anew each round, so a device that nobody watches is forgotten and counts as newly
    // watched when somebody returns.
    told = new Map();
    for (const room of io.sockets.adapter.rooms.keys()) {
      const device = room.startsWith(ROOM) && deviceOf(room.slice(ROOM.length));
      if (!device) continue;
      const fields = liveFieldsOf(device);
      const state = { fields: JSON.stringify(fields), link: JSON.stringify(linkStatusOf(device)) };
      // A newly watched device may have changed since its watcher was told of it.
      const last = before.get(device.id) ?? { ...state, link: "" };
      told.set(device.id, state);
      // A device just served is told of in any case. A newly watched one has an empty link to
      // compare with, so its status goes out, while its live fields wait until they change.
      if (served.includes(device.id) || last.link !== state.link) {
        tell(io.to(room), "update_device_details", statusOf(device));
      }
      if (served.includes(device.id) || last.fields !== state.fields) {
        tell(io.to(room), "update_location_details_in_dashboard", { device_id: device.id, ...fields });
      }
    }
  };
}
