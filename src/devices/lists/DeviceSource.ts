import type { Device } from "@/data/records";
import { type Failure, settled } from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import { DeviceLink } from "../shared/DeviceLink";
import type { Assignment, DevicePageProps } from "../shared/paths";
import { type Choice, type Clientele, loadClientele, loadDevices } from "./load";
import { type Catalogue, withChange, withDevice } from "./rows";

export interface Stock {
  devices: readonly Device[];
  /** Absent until a list has arrived. */
  catalogue?: Catalogue;
  isLoading: boolean;
  failure?: Failure;
  clientele?: Clientele;
  clienteleFailure?: Failure;
}

export const noStock: Stock = { devices: [], isLoading: true };

/** Keeps the devices of a list current: by loading them, and by what the device service tells. */
export class DeviceSource {
  readonly link = new DeviceLink({ handshake: "dashboard" });
  private readonly requests = new RequestSlots();
  private stock = noStock;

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
    const isCurrent = this.requests.claim("devices");
    this.update({ isLoading: true, failure: undefined });
    const outcome = await settled(loadDevices(this.page, this.assignment, choice));
    if (!isCurrent()) return;
    if (outcome.kind === "done") this.update({ ...outcome.reply, isLoading: false });
    else if (outcome.kind === "failed") this.update({ failure: outcome, isLoading: false });
    else this.update({ failure: outcome, isLoading: false, devices: [], catalogue: undefined });
  }

  async getCustomerList() {
    const isCurrent = this.requests.claim("clientele");
    this.update({ clienteleFailure: undefined });
    const outcome = await settled(loadClientele(this.page, this.assignment));
    if (!isCurrent()) return;
    this.update(outcome.kind === "done" ? { clientele: outcome.reply } : { clienteleFailure: outcome });
  }

  /** Before the list is there, nothing can change in it. */
  change(changed: (devices: readonly Device[]) => readonly Device[]) {
    const devices = this.stock.catalogue && changed(this.stock.devices);
    if (devices && devices !== this.stock.devices) this.update({ devices });
  }

  close() {
    this.requests.close();
    this.link.close();
  }

  private update(news: Partial<Stock>) {
    this.stock = { ...this.stock, ...news };
    this.onStock(this.stock);
  }
}
