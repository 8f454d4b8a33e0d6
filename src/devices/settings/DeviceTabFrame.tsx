import { Component, type ReactNode } from "react";
import type { Failure } from "@/data/requests/outcome";
import { UNABLE_TO_LOAD } from "@/data/requests/services";
import type { DeviceLinkStatus } from "@/data/socket";
import { AccessDenied } from "@/kit/feedback/Asked";
import { askFirst } from "@/kit/feedback/ask-first";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { notifyUser } from "@/kit/feedback/notify-user";
import { type Sender, Sending } from "@/kit/feedback/Sending";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { DeviceLink } from "../shared/DeviceLink";
import type { DevicePageProps, DeviceTab } from "../shared/paths";
import { mayChangeDevices, mayViewDevices } from "../shared/rights";
import { isSameDevice, mergedStatus } from "../shared/sync";
import { type DeviceIdentity, DeviceSettingsHeader } from "./DeviceSettingsHeader";
import { ClosedTab, TabLayout } from "./TabLayout";

/** Changes what the tab holds. `about` is what the message said of the device itself. */
export type Keep<Stored> = (
  change: (stored?: Stored) => Stored | undefined,
  about?: DeviceIdentity & DeviceLinkStatus,
) => void;

/** How a tab comes by what is stored of its device. */
export interface TabSource<Stored> {
  /** None for the configuration: it has no place in the bar, and its address names the station. */
  tab?: DeviceTab;
  handshake: "dashboard" | "direct";
  /** Takes the service's messages in. What it returns asks for them, after every handshake. */
  open(link: DeviceLink, id: string, keep: Keep<Stored>): () => void;
}

/** What the body of a tab works with. */
export interface OpenDevice {
  link: DeviceLink;
  /** As the address has it. */
  id: string;
  isReadOnly: boolean;
  /** For the form that stands on the tab itself. */
  sender: Sender;
  /** A question that ends with the page: else it would lie over the next device's. */
  ask(question: Parameters<typeof askFirst>[0]): void;
}

interface Props<Stored> {
  page: DevicePageProps;
  source: TabSource<Stored>;
  /** In place of the stored name, while it is being changed. */
  location_name?: string;
  children(stored: Stored, tab: OpenDevice): ReactNode;
}

interface State<Stored> {
  stored?: Stored;
  identity: DeviceIdentity;
  status: DeviceLinkStatus;
  /** Why nothing is stored yet. */
  failure?: Failure;
}

/** About a device that it doesn't know, the service may just stay silent. */
const PATIENCE = 20_000;

class OpenTab<Stored> extends Component<Props<Stored> & { id: string }, State<Stored>> {
  override state: State<Stored> = {
    identity: this.props.source.tab ? { device_id: this.props.id } : {},
    status: {},
  };
  private link!: DeviceLink;
  private patience?: ReturnType<typeof setTimeout>;
  private question?: { destroy(): void };

  override componentDidMount() {
    this.connect();
  }

  override componentWillUnmount() {
    clearTimeout(this.patience);
    this.link.close();
    this.question?.destroy();
  }

  private readonly ask: OpenDevice["ask"] = (question) => {
    this.question = askFirst(question);
  };

  private connect() {
    const { source, id } = this.props;
    this.link = new DeviceLink({ handshake: source.handshake, onReady: () => ask() });
    const ask = source.open(this.link, id, this.keep);
    if (source.tab) this.link.watch(id);
    this.link.on("update_device_details", (message) => {
      if (!message || !isSameDevice(message.device_id, this.state.identity.device_id)) return;
      this.setState(({ status }) => ({ status: mergedStatus(status, message) }));
    });
    this.link.onRefusal((message) => {
      if (this.state.stored !== undefined) return notifyUser("error", message);
      clearTimeout(this.patience);
      this.setState({ failure: { kind: "refused", message } });
    });
    const failure: Failure = { kind: "failed", message: UNABLE_TO_LOAD };
    this.patience = setTimeout(() => this.setState({ failure }), PATIENCE);
  }

  private readonly keep: Keep<Stored> = (change, about = {}) =>
    this.setState(({ stored, identity, status }) => ({
      stored: change(stored),
      status: mergedStatus(status, about),
      identity: {
        device_id: about.device_id ?? identity.device_id,
        device_qr_code: about.device_qr_code || (identity.device_qr_code ?? about.device_qr_code),
        location_name: about.location_name ?? identity.location_name,
      },
    }));

  private readonly retry = () => {
    this.link.close();
    this.setState({ failure: undefined });
    this.connect();
  };

  private waiting() {
    const { failure } = this.state;
    if (failure?.kind === "refused") return <AccessDenied message={failure.message} />;
    return (
      <div className="klvr-card">
        {failure ? <FailedNotice failure={failure} onRetry={this.retry} /> : <SkeletonRows />}
      </div>
    );
  }

  override render() {
    const { page, source, id, location_name, children } = this.props;
    const { stored, identity, status } = this.state;
    const isReadOnly = !mayChangeDevices(page);
    const isLoaded = stored !== undefined;
    const { link, ask } = this;
    return (
      <TabLayout>
        <DeviceSettingsHeader
          page={page}
          tab={source.tab}
          {...identity}
          location_name={location_name ?? identity.location_name}
          status={status}
          hasSyncState={isLoaded && source.tab !== undefined}
          syncSettingsToDevice={isReadOnly ? undefined : (state) => this.link.syncSettingsToDevice(id, state)}
        />
        {isLoaded && isReadOnly && (
          <p className="device-tab-note">You may view this device, but not change it.</p>
        )}
        {isLoaded ? (
          <Sending>{(sender) => children(stored, { link, id, isReadOnly, sender, ask })}</Sending>
        ) : (
          this.waiting()
        )}
      </TabLayout>
    );
  }
}

/** What all tabs of a device share: the right to see them, the link, the header, the loader and the failure. */
export function DeviceTabFrame<Stored>(props: Props<Stored>) {
  const { page, source } = props;
  const id = page.match.params[source.tab ? "device_id" : "station_id"] ?? "";
  if (!mayViewDevices(page)) return <ClosedTab />;
  if (!/^\d+$/.test(id)) {
    return (
      <TabLayout>
        <div className="klvr-card">
          <FailedNotice message="Invalid Device" />
        </div>
      </TabLayout>
    );
  }
  return <OpenTab key={id} {...props} id={id} />;
}
