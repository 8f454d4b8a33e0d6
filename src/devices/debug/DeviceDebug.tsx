import { Component, type ReactNode } from "react";
import { type PageProps, viewerOf } from "@/data/access";
import { getDeviceDebugDetails } from "@/data/endpoints/device-diagnostics";
import { replyOf } from "@/data/requests/outcome";
import { now } from "@/data/time";
import { AntTabs } from "@/kit/controls/AntTabs";
import { NewDay } from "@/kit/dates/NewDay";
import { AnsweredOrRefused } from "@/kit/feedback/Asked";
import { Asking } from "@/kit/feedback/Asking";
import { DEVICE_ZONE } from "../shared/states";
import { DeviceErrorTab } from "./DeviceErrorTab";
import { DeviceSection } from "./DeviceSection";
import { NetworkDetailsTab } from "./NetworkDetailsTab";
import { OfflineLogsTab } from "./OfflineLogsTab";
import { OfflineTrendTab } from "./OfflineTrendTab";
import { RawLogTab } from "./RawLogTab";
import { type DebugTab, queryWithTab, tabOfAddress, tabsFor, tabTitles } from "./tabs";
import { type FirstWindows, firstWindows, readSelectedRange } from "./windows";
import "./debug.css";

interface Props {
  page: PageProps;
  deviceDetails: { device_id: number | string; device_qr_code?: string };
  is_rental_asset?: boolean;
}

interface State {
  selected_tab: DebugTab;
  /** How often each tab has been entered. */
  visits: Partial<Record<DebugTab, number>>;
}

const entering = (tab: DebugTab, { visits }: State): State => ({
  selected_tab: tab,
  visits: { ...visits, [tab]: (visits[tab] ?? 0) + 1 },
});

/** Why a device is silent: its state, and five tabs that each load a window of their own. */
export class DeviceDebug extends Component<Props, State> {
  override state: State = { selected_tab: "offline_trend", visits: {} };

  /** The address names the tab, except for a rental asset. */
  static getDerivedStateFromProps({ page, is_rental_asset }: Props, state: State) {
    const tab = is_rental_asset ? state.selected_tab : tabOfAddress(page, page.location.search);
    return tab === state.selected_tab ? null : entering(tab, state);
  }

  private readonly retriveDeviceDebug = async () => {
    const { page, deviceDetails, is_rental_asset } = this.props;
    const isOwnAccount = is_rental_asset || viewerOf(page).side !== "customer";
    const account = isOwnAccount ? page.client_id : (page.vendor_id ?? 0);
    const at = now();
    const details = await replyOf(
      getDeviceDebugDetails(
        { client_id: account, device_id: deviceDetails.device_id },
        {
          from_time: at - 300,
          upto_time: at,
          page_no: 1,
          results_per_page: 10,
          debug_type: "all",
          filter_type: "total_error",
          rental: is_rental_asset,
        },
      ),
    );
    const { device_is_online, device_last_data_received_time } = details;
    return { details, windows: firstWindows(Boolean(device_is_online), device_last_data_received_time) };
  };

  private readonly tabChange = (key: string) => {
    const { page, is_rental_asset } = this.props;
    const tab = key as DebugTab;
    if (is_rental_asset) this.setState((state) => entering(tab, state));
    else page.history.replace(page.location.pathname + queryWithTab(page.location.search, tab));
  };

  private tabs({ trend, months, raw, areDated }: FirstWindows, device_qr_code: string | undefined) {
    const { page, deviceDetails, is_rental_asset = false } = this.props;
    const device = {
      device_id: Number(deviceDetails.device_id),
      device_qr_code,
      clientId: page.client_id,
      is_rental_asset,
    };
    const propsOf = (tab: DebugTab, firstWindow = months) => ({
      device,
      firstWindow,
      isDated: areDated,
      visit: this.state.visits[tab] ?? 0,
    });
    const bodies: Record<DebugTab, ReactNode> = {
      offline_trend: <OfflineTrendTab {...propsOf("offline_trend", trend)} />,
      network_details: <NetworkDetailsTab {...propsOf("network_details")} />,
      device_error: (
        <DeviceErrorTab {...propsOf("device_error")} filesWindow={readSelectedRange(page.location.search)} />
      ),
      raw_log: <RawLogTab {...propsOf("raw_log", raw)} />,
      offline_logs: <OfflineLogsTab {...propsOf("offline_logs")} />,
    };
    return tabsFor(page).map((key) => ({ key, label: tabTitles[key], children: bodies[key] }));
  }

  override render() {
    const { deviceDetails, is_rental_asset } = this.props;
    return (
      <div className="device-debug">
        <Asking question={deviceDetails.device_id} ask={this.retriveDeviceDebug}>
          {(answer) => (
            <AnsweredOrRefused answer={answer}>
              {({ details, windows }) => (
                <>
                  <NewDay zone={DEVICE_ZONE} onBegin={answer.retry} />
                  <DeviceSection details={details} withTemplate={!is_rental_asset} />
                  <div className="klvr-card debug-tabs">
                    <AntTabs
                      activeKey={this.state.selected_tab}
                      items={this.tabs(windows, details.device_qr_code || deviceDetails.device_qr_code)}
                      onChange={this.tabChange}
                    />
                  </div>
                </>
              )}
            </AnsweredOrRefused>
          )}
        </Asking>
      </div>
    );
  }
}
