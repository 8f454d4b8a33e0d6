import type { Failure } from "@/data/requests/outcome";
import { type DeviceId, NOT_SENT } from "@/data/socket";
import { DeviceLink } from "@/devices";
import { notifyUser } from "@/kit/feedback/notify-user";

/** A save without an answer may have been made: who finds it so must know that the device still waits for it. */
export const unsynced = (failure: Failure, hasDevice: boolean): Failure =>
  failure.mayBeDone && hasDevice
    ? { ...failure, message: `${failure.message} The device was not synced.` }
    : failure;

/** An editor's line to its devices, which have to take what was saved. */
export class SettingsSync {
  private readonly link = new DeviceLink({ handshake: "none" });
  private saving: Promise<unknown> = Promise.resolve();

  /** Keeps the line open until the save is over: who goes back meanwhile has saved all the same. */
  keepFor<Result>(save: Promise<Result>): Promise<Result> {
    this.saving = save;
    return save;
  }

  start(device_ids: readonly DeviceId[]) {
    const areSent = device_ids.every((device_id) => this.link.send("sync_settings_to_device", { device_id }));
    if (!areSent) notifyUser("warning", `Saved, but the device was not synced. ${NOT_SENT}`);
  }

  close() {
    void this.saving.finally(() => this.link.close());
  }
}
