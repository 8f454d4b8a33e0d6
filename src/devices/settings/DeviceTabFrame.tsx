import { Component, type ReactNode } from "react";
import { UNABLE_TO_LOAD } from "@/data/requests/services";
import type { DeviceLinkStatus } from "@/data/socket";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { DeviceLink } from "../shared/DeviceLink";
import type { DevicePageProps, DeviceTab } from "../shared/paths";
import { isSameDevice, mergedStatus } from "../shared/sync";
import { type DeviceIdentity, DeviceSettingsHeader } from "./DeviceSettingsHeader";
import { ClosedTab, mayView, TabLayout } from "./TabLayout";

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

interface Props<Stored> {
  page: DevicePageProps;
  source: TabSource<Stored>;
  /** In place of the stored name, while it is being changed. */
  location_name?: string;
  children(stored: Stored, link: DeviceLink, id: string): ReactNode;
}

interface State<Stored> {
  stored?: Stored;
  identity: DeviceIdentity;
  status: DeviceLinkStatus;
  isOverdue: boolean;
}

/** The service has no word for "no such device": it stays silent. */
const PATIENCE = 20_000;

/** The queue's messages don't name their device; who comes from another of its tabs still reads the name. */
let lastNamed: DeviceIdentity = {};

class OpenTab<Stored> extends Component<Props<Stored> & { id: string }, State<Stored>> {
  override state: State<Stored> = { identity: this.firstIdentity(), status: {}, isOverdue: false };
  private link!: DeviceLink;
  private patience?: ReturnType<typeof setTimeout>;

  override componentDidMount() {
    this.connect();
  }

  override componentDidUpdate() {
    lastNamed = this.state.identity;
  }

  override componentWillUnmount() {
    clearTimeout(this.patience);
    this.link.close();
  }

  private firstIdentity(): DeviceIdentity {
    const { source, id } = this.props;
    return source.tab ? { ...(isSameDevice(lastNamed.device_id, id) && lastNamed), device_id: id } : {};
  }

  private connect() {
    const { source, id } = this.props;
    this.link = new DeviceLink({ handshake: source.handshake, onReady: () => ask() });
    const ask = source.open(this.link, id, this.keep);
    if (source.tab) this.link.watch(id);
    this.link.on("update_device_details", (message) => {
      if (!message || !isSameDevice(message.device_id, this.state.identity.device_id)) return;
      this.setState(({ status }) => ({ status: mergedStatus(status, message) }));
    });
    this.patience = setTimeout(() => this.setState({ isOverdue: true }), PATIENCE);
  }

  private readonly keep: Keep<Stored> = (change, about = {}) =>
    this.setState(({ stored, identity, status }) => ({
      stored: change(stored),
      status: mergedStatus(status, about),
      identity: {
        device_id: about.device_id ?? identity.device_id,
        device_qr_code: about.device_qr_code || identity.device_qr_code,
        location_name: about.location_name ?? identity.location_name,
      },
    }));

  private readonly retry = () => {
    this.link.close();
    this.setState({ isOverdue: false });
    this.connect();
  };

  override render() {
    const { page, source, id, location_name, children } = this.props;
    const { stored, identity, status, isOverdue } = this.state;
    const isLoaded = stored !== undefined;
    return (
      <TabLayout>
        <DeviceSettingsHeader
          page={page}
          tab={source.tab}
          {...identity}
          location_name={location_name ?? identity.location_name}
          status={status}
          isLoading={!isLoaded}
          syncSettingsToDevice={
            source.tab && isLoaded ? (state) => this.link.syncSettingsToDevice(id, state) : undefined
          }
        />
        {isLoaded ? (
          children(stored, this.link, id)
        ) : (
          <div className="klvr-card">
            {isOverdue ? <FailedNotice message={UNABLE_TO_LOAD} onRetry={this.retry} /> : <SkeletonRows />}
          </div>
        )}
      </TabLayout>
    );
  }
}

/** What all tabs of a device share: the right to see them, the link, the header, the loader and the failure. */
export function DeviceTabFrame<Stored>(props: Props<Stored>) {
  const { page, source } = props;
  const id = page.match.params[source.tab ? "device_id" : "station_id"] ?? "";
  if (!mayView(page)) return <ClosedTab />;
  if (!/^\d+$/.test(id)) return <ClosedTab message="Invalid Device" />;
  return <OpenTab key={id} {...props} id={id} />;
}
