import { isEqual } from "es-toolkit";
import type { Device } from "@/data/records";
import { type Failure, settled } from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import { CatchUp } from "@/data/socket";
import { DeviceLink } from "../shared/DeviceLink";
import type { Assignment, DevicePageProps } from "../shared/paths";
import { type Choice, type Clientele, loadClientele, loadDevices } from "./load";
import { type Catalogue, withChange, withDevice } from "./rows";

export interface Stock {
  /** Absent until the list that was asked for has arrived. */
  devices?: readonly Device[];
  /** That of the former list stays until another arrives: the filters stand on it. */
  catalogue?: Catalogue;
  isLoading: boolean;
  failure?: Failure;
  clientele?: Clientele;
  clienteleFailure?: Failure;
}

export const noStock: Stock = { isLoading: true };

type Change = (devices: readonly Device[]) => readonly Device[];

/** Keeps the devices of a list current: by loading them, and by what the device service tells. */
export class DeviceSource {
  readonly link = new DeviceLink({ handshake: "dashboard", onReady: () => this.catchUp() });
  private readonly requests = new RequestSlots();
  private readonly missed = new CatchUp();
  private wasConnected = false;
  private stock = noStock;
  private choice: Choice = {};
  /** What has changed since the list was asked for: its reply may be older. */
  private changedSince: Change[] = [];

  constructor(
    private readonly page: DevicePageProps,
    private readonly assignment: Assignment,
    private readonly onStock: (stock: Stock) => void,
  ) {
    this.link.on("update_location_details_in_dashboard", (change) => {
      if (change) this.change((devices) => withChange(devices, change));
    });
    this.link.on("new_station_added_successfully", (device) => {
      if (device) this.change((devices) => withDevice(devices, device));
    });
  }

  async fetchDeviceList(choice: Choice) {
    // Nobody may take the devices of one account type or application for those of another.
    const isSameList = isEqual(choice, this.choice);
    this.choice = choice;
    this.update({ isLoading: true, failure: undefined, ...(!isSameList && { devices: undefined }) });
    await this.load();
  }

  private readonly load = async () => {
    const isCurrent = this.requests.claim("devices");
    this.changedSince = [];
    const outcome = await settled(loadDevices(this.page, this.assignment, this.choice));
    if (!isCurrent()) return;
    if (outcome.kind === "done") {
      const listed: readonly Device[] = outcome.reply.devices;
      const devices = this.changedSince.reduce((list, change) => change(list), listed);
      this.update({ ...outcome.reply, devices, isLoading: false, failure: undefined });
    } else if (outcome.kind === "failed" && !this.stock.isLoading) {
      // The list was only to be renewed: the old one stands until that works.
      return outcome;
    } else if (outcome.kind === "failed") this.update({ failure: outcome, isLoading: false });
    else this.update({ failure: outcome, isLoading: false, devices: undefined, catalogue: undefined });
    return outcome;
  };

  /** What changed while the connection was lost is not told again. */
  private catchUp() {
    this.missed.stop();
    if (this.wasConnected) void this.missed.ask(this.load, true);
    this.wasConnected = true;
  }

  async getCustomerList() {
    const isCurrent = this.requests.claim("clientele");
    this.update({ clienteleFailure: undefined });
    const outcome = await settled(loadClientele(this.page, this.assignment));
    if (!isCurrent()) return;
    this.update(outcome.kind === "done" ? { clientele: outcome.reply } : { clienteleFailure: outcome });
  }

  /** Before the list is there, the change waits for it. */
  change(changed: Change) {
    this.changedSince.push(changed);
    const devices = this.stock.devices && changed(this.stock.devices);
    if (devices && devices !== this.stock.devices) this.update({ devices });
  }

  close() {
    this.requests.close();
    this.missed.stop();
    this.link.close();
  }

  private update(news: Partial<Stock>) {
    this.stock = { ...this.stock, ...news };
    this.onStock(this.stock);
  }
}
