import { Component } from "react";
import CarOutlined from "@ant-design/icons/CarOutlined";
import CheckOutlined from "@ant-design/icons/CheckOutlined";
import StopOutlined from "@ant-design/icons/StopOutlined";
import { updateRentalOrder } from "@/data/endpoints/rental";
import { outcomeOf } from "@/data/requests/outcome";
import { emptyOtp } from "@/kit/controls/OtpDigitBoxes";
import { ActionDialog } from "@/kit/dialogs/ActionDialog";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { notifyUser } from "@/kit/feedback/notify-user";
import type { Job } from "@/kit/feedback/Sending";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { ownPosition } from "@/kit/maps/own-position";
import type { OrdersHost } from "../host";
import { PeopleNotice } from "../PeopleNotice";
import { orderIdsOf, orderText } from "../rules";
import { actionBodyOf, needsCode, orderActions, type OrderActionName } from "./actions";
import type { ShownOrder } from "./figures";
import { OtpBoxesInput } from "./OtpBoxesInput";

interface Props {
  host: OrdersHost;
  action: OrderActionName;
  shown: ShownOrder;
  onDone(action: OrderActionName): void;
  onClose(): void;
}

const icons = { start: <CarOutlined />, close: <CheckOutlined />, cancel: <StopOutlined /> };

/** Asks before an order is started, closed or cancelled, and sends that. A typed code ends with it. */
export class OrderActionDialog extends Component<Props, { startOtp: string[] }> {
  override state = { startOtp: emptyOtp };
  private deviceLocation?: { lat: number; long: number };

  override componentDidMount() {
    if (this.props.shown.vendor.isTestDrive) void this.getDeviceLocation();
  }

  /** When only its time has passed ("delayed"), an order can be started or cancelled as before. */
  override componentDidUpdate({ shown }: Props) {
    const { rent_status } = this.props.shown.order;
    if (rent_status !== shown.order.rent_status && rent_status !== "delayed") this.props.onClose();
  }

  /** No action waits for it: without a position it goes without. */
  private async getDeviceLocation() {
    const position = await ownPosition().catch(() => undefined);
    this.deviceLocation = position && { lat: position.lat, long: position.lng };
  }

  private readonly closeOrder: Job = async () => {
    const { action, shown } = this.props;
    const { order, vendor } = shown;
    const { startOtp } = this.state;
    if (needsCode(action, order, vendor) && startOtp.includes("")) {
      return void notifyUser("error", "Please enter otp!", "toast");
    }
    const ids = { ...orderIdsOf(vendor), client_id: Number(order.customer_id), order_id: order.order_id };
    return outcomeOf(updateRentalOrder(ids, actionBodyOf(action, startOtp, this.deviceLocation)));
  };

  private body() {
    const { host, action, shown } = this.props;
    const { order, vendor, people } = shown;
    if (!needsCode(action, order, vendor)) {
      return <p className="order-action-question">Are you sure you want to {action} this order?</p>;
    }
    const mobile_no = people.customerMobileMap[order.customer_id ?? 0];
    if (!mobile_no && host.peopleFailure) return <PeopleNotice host={host} />;
    if (!mobile_no && !host.hasPeople) return <SkeletonRows rows={2} />;
    if (!mobile_no)
      return (
        <FailedNotice
          message="No OTP can be sent: the customer's mobile number is not known."
          onRetry={host.loadPeople}
        />
      );
    return (
      <OtpBoxesInput
        mobile_no={mobile_no}
        otp={this.state.startOtp}
        setOtp={(startOtp) => this.setState({ startOtp })}
      />
    );
  }

  override render() {
    const { action, shown, onDone, onClose } = this.props;
    return (
      <ActionDialog
        className="fixed-width order-action"
        icon={icons[action]}
        title={orderActions[action].title}
        about={orderText(shown.order)}
        cancelText="Back"
        okText={`Yes, ${action}`}
        submit={this.closeOrder}
        doneText={`${orderText(shown.order)}: ${orderActions[action].done}`}
        onDone={() => onDone(action)}
        onClose={onClose}
      >
        {this.body()}
      </ActionDialog>
    );
  }
}
