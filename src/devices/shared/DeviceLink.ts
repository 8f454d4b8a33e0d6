import { isEqual } from "es-toolkit";
import type { Failure, Outcome } from "@/data/requests/outcome";
import { settings } from "@/data/settings";
import {
  type DeviceId,
  NOT_ANSWERED,
  NOT_SENT,
  openNamespaceSocket,
  type ReceivedFromDevices as Received,
  type SentToDevices as Sent,
  session,
} from "@/data/socket";
import { PATIENCE } from "@/kit/feedback/use-is-slow";
import { type DeviceSyncState, isPushing } from "./sync";

/** Sooner than a form says that no answer has come yet: how it has ended is enough. */
const ANSWER_WITHIN = PATIENCE - 1000;

export interface DeviceLinkOptions {
  /** "dashboard" introduces itself first; "direct" is ready once its device is subscribed; "none" at once. */
  handshake: "dashboard" | "direct" | "none";
  /** After every handshake, also that of a reconnection: the moment to ask for data. */
  onReady?(): void;
}

/** Of a question that comes right before a change: without its answer the change isn't sent. */
export const unsent = (failure: Failure): Failure =>
  failure.kind === "failed" ? { ...failure, message: NOT_SENT } : failure;

/** A page's own connection to the device-management service. Its subscriptions outlast reconnections. */
export class DeviceLink {
  private readonly socket = openNamespaceSocket<Received>(settings.IOT_PLATFORM_SOCKET_BASEPATH, "", session);
  private maySubscribe = false;
  private watched?: DeviceId;
  private inSight: DeviceId[] = [];
  private subscribed: DeviceId[] = [];
  private readonly waiting = new Map<ReturnType<typeof setTimeout>, keyof Sent>();

  constructor({ handshake, onReady }: DeviceLinkOptions) {
    const begin = () => {
      if (handshake !== "direct") onReady?.();
      this.maySubscribe = true;
      this.subscribeWatched();
      if (this.inSight.length > 0) this.changeWindow();
    };
    this.socket.on("connect", () => {
      this.maySubscribe = false;
      if (handshake === "dashboard") this.socket.emit("connect_dashboard_to_socket");
      else begin();
    });
    if (handshake === "dashboard") this.on("dashboard_successfully_connected", begin);
    if (handshake === "direct") this.on("subscribe_to_devices_successful", () => onReady?.());
    this.on("unsubscribe_from_devices_successful", () => {
      if (this.subscribed.length > 0) this.send("subscribe_to_devices", { device_ids: this.subscribed });
    });
  }

  /** A payload that can't be read arrives as `undefined`. Returns what detaches the handler. */
  on<Name extends keyof Received>(name: Name, handler: (message: Received[Name] | undefined) => void) {
    return this.socket.on(name, handler);
  }

  /** Tells whether it went out: nothing is kept for later. */
  send<Name extends keyof Sent>(name: Name, payload: Sent[Name]): boolean {
    return this.socket.emit(name, payload);
  }

  /**
   * Sends, and waits for the message that answers it. A refusal is a failure, and so is
   * silence. Once the link is closed, no outcome comes.
   */
  ask<Name extends keyof Sent, Answer extends keyof Received>(
    name: Name,
    payload: Sent[Name],
    answer: Answer,
    isOwn: (message: Received[Answer] | undefined) => boolean = () => true,
  ): Promise<Outcome<Received[Answer] | undefined>> {
    return new Promise((resolve) => {
      const end = (outcome: Outcome<Received[Answer] | undefined>) => {
        detach();
        detachRefusal();
        clearTimeout(timer);
        this.waiting.delete(timer);
        resolve(outcome);
      };
      const detach = this.on(answer, (reply) => isOwn(reply) && end({ kind: "done", reply }));
      const detachRefusal = this.on("request_refused", (refusal) => {
        if (refusal?.event === name) end({ kind: "refused", message: refusal.message });
      });
      const timer = setTimeout(() => {
        end({ kind: "failed", message: NOT_ANSWERED });
        // The message may still wait in a dead line, and must not reach a machine minutes later.
        this.socket.renew();
      }, ANSWER_WITHIN);
      this.waiting.set(timer, name);
      if (!this.send(name, payload)) end({ kind: "failed", message: NOT_SENT });
    });
  }

  /** The service's objection to something that was only sent; who asks gets it as the outcome. */
  onRefusal(tell: (message: string, event: keyof Sent) => void): void {
    this.on("request_refused", (refusal) => {
      if (refusal && ![...this.waiting.values()].includes(refusal.event))
        tell(refusal.message, refusal.event);
    });
  }

  /** For the page of one device. */
  watch(device_id: DeviceId): void {
    if (String(device_id) === String(this.watched)) return;
    this.watched = device_id;
    this.subscribeWatched();
  }

  /** For a list: these devices are in sight now, and no others. */
  follow(device_ids: readonly DeviceId[]): void {
    if (isEqual(device_ids, this.inSight)) return;
    this.inSight = [...device_ids];
    if (this.maySubscribe) this.changeWindow();
  }

  /** Starts the push of the stored settings, or stops a running one. The new state comes as a message. */
  syncSettingsToDevice(device_id: DeviceId, state: DeviceSyncState): boolean {
    return this.send(isPushing(state) ? "stop_syncing_settings_to_device" : "sync_settings_to_device", {
      device_id,
    });
  }

  close(): void {
    this.maySubscribe = false;
    for (const timer of this.waiting.keys()) clearTimeout(timer);
    this.socket.close();
  }

  private subscribeWatched() {
    if (!this.maySubscribe || this.watched === undefined) return;
    this.send("subscribe_to_devices", { device_ids: [this.watched] });
  }

  /** The subscription follows the answer, with the devices that are in sight by then. */
  private changeWindow() {
    const device_ids = this.subscribed;
    this.subscribed = this.inSight;
    this.send("unsubscribe_from_devices", { device_ids });
  }
}
