import { Component } from "react";
import ApartmentOutlined from "@ant-design/icons/ApartmentOutlined";
import TabletOutlined from "@ant-design/icons/TabletOutlined";
import { DeviceDebug, type DevicePageProps, queryWithTab, readSelectedRange, tabOfAddress } from "@/devices";
import { AntDrawer } from "@/kit/controls/AntDrawer";
import { AntTabs } from "@/kit/controls/AntTabs";
import { AccessDenied } from "@/kit/feedback/Asked";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { deviceCodes } from "./availability";
import { type DebuggedThing, thingDebugPath } from "./paths";
import { ThingAvailability } from "./ThingAvailability";
import "./thing-debug.css";

interface Props {
  page: DevicePageProps;
  thingDetails: DebuggedThing;
  is_rental_asset?: boolean;
}

interface State {
  refusal?: { thing_id: number; message: string };
}

function Title({ thing: { thing_name, type_name, devices } }: { thing: DebuggedThing }) {
  const count = `${devices.length}${devices.length === 1 ? " Device Connected " : " Devices Connected "}`;
  return (
    <span className="thing-debug-title">
      <span>
        <ApartmentOutlined aria-hidden /> {thing_name}
        {type_name && ` (${type_name})`}
      </span>
      <small>
        <TabletOutlined aria-hidden /> {devices.length > 0 ? count : "No Device Connected"}
        <b>{deviceCodes(devices)}</b>
      </small>
    </span>
  );
}

class Body extends Component<Props, State> {
  override state: State = {};

  override componentDidMount() {
    if (!readSelectedRange(this.props.page.location.search)) this.handleDeviceSelect(this.selectedDevice);
  }

  /** The address names it; else it is the first. */
  private get selectedDevice() {
    const {
      page,
      thingDetails: { devices },
    } = this.props;
    return (devices.find(({ id }) => id === Number(page.match.params["device_id"])) ?? devices[0])?.id;
  }

  private readonly handleDeviceSelect = (device_id: number | string | undefined) => {
    const { page, thingDetails, is_rental_asset } = this.props;
    const { search } = page.location;
    const path = thingDebugPath(page, thingDetails.thing_id, Number(device_id ?? 0), is_rental_asset);
    page.history.replace(
      path + (is_rental_asset ? search : queryWithTab(search, tabOfAddress(page, search))),
    );
  };

  override render() {
    const { page, thingDetails, is_rental_asset } = this.props;
    if (thingDetails.devices.length === 0) return <NoDataComponent text="No device" />;
    const { refusal } = this.state;
    if (refusal?.thing_id === thingDetails.thing_id) return <AccessDenied message={refusal.message} />;
    const tabs = thingDetails.devices.map(({ id, qr_code }) => ({
      key: String(id),
      label: `Device - ${qr_code ?? id}`,
      children: (
        <DeviceDebug
          page={page}
          deviceDetails={{ device_id: id, device_qr_code: qr_code }}
          is_rental_asset={is_rental_asset}
        />
      ),
    }));
    return (
      <>
        {/* All devices follow the address's tab: hidden ones would load what nobody sees. */}
        <AntTabs
          type="card"
          destroyOnHidden
          activeKey={String(this.selectedDevice)}
          items={tabs}
          onChange={this.handleDeviceSelect}
        />
        <ThingAvailability
          key={thingDetails.thing_id}
          thing={thingDetails}
          is_rental_asset={is_rental_asset}
          firstDay={readSelectedRange(page.location.search)?.[1]}
          onRefused={(message) => this.setState({ refusal: { thing_id: thingDetails.thing_id, message } })}
        />
      </>
    );
  }
}

interface DrawerProps extends Omit<Props, "thingDetails"> {
  /** Absent while the list that holds it is on its way. */
  thingDetails?: DebuggedThing;
  closeDebug(): void;
}

/** A drawer over a list of things: the debug view of each of a thing's devices, and how much data arrived. */
export const ThingDebug = ({ thingDetails, closeDebug, ...props }: DrawerProps) => (
  <AntDrawer
    visible
    id="debug_drawer"
    className="thing-debug"
    title={thingDetails ? <Title thing={thingDetails} /> : "Thing Debug"}
    size={props.page.is_application_filter && !props.is_rental_asset ? "100vw" : "min(1240px, 100vw)"}
    maskClosable={false}
    onClose={closeDebug}
  >
    {thingDetails ? <Body {...props} thingDetails={thingDetails} /> : <SkeletonRows />}
  </AntDrawer>
);
