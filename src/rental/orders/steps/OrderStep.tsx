import { Component, lazy } from "react";
import type { RentalOrder } from "@/data/records";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { type Answer, Asking } from "@/kit/feedback/Asking";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { LazyDrawer } from "@/kit/feedback/LazyDrawer";
import { OrderForm } from "../forms/OrderForm";
import type { OrdersHost } from "../host";
import { getPageLink, getTestDriveLink, isCustomerApproved, NO_LINK, Step } from "../rules";
import { type StepName, stepRefusal } from "./guard";

const OrderDocumentsApproval = lazy(async () => ({
  default: (await import("./OrderDocumentsApproval")).OrderDocumentsApproval,
}));
const OrderAssetAssign = lazy(async () => ({
  default: (await import("./OrderAssetAssign")).OrderAssetAssign,
}));

interface Props {
  host: OrdersHost;
  step: StepName;
  order_id: number;
}

const NOT_FOUND = "This order could not be found.";

const Notice = ({ message }: { message: string }) => (
  <div className="order-step-notice">
    <FailedNotice isLine message={message} />
  </div>
);

/** What an order's address opens over the list, and the way on from there. It serves one address. */
export class OrderStep extends Component<Props, { renewals: number }> {
  override state = { renewals: 0 };
  /** As it was read last. */
  private order?: RentalOrder;
  private isSaved = false;

  /** A step that is left doesn't come back with "Back". */
  private leave(nextPageLink = NO_LINK) {
    const { page, links } = this.props.host;
    page.history.returnTo(nextPageLink === NO_LINK ? links.listPath : nextPageLink);
  }

  private readonly onSaved = () => {
    this.isSaved = true;
    this.props.host.onChanged();
  };

  private readonly onOutdated = () => {
    this.props.host.onChanged();
    this.setState(({ renewals }) => ({ renewals: renewals + 1 }));
  };

  private readonly leaveDocuments = (order?: RentalOrder) =>
    this.leave(order && getPageLink(order, this.props.host.links, Step.documents));

  private readonly onOrder = (order?: RentalOrder) => {
    if (this.state.renewals > 0 && order && isCustomerApproved(order)) this.leaveDocuments(order);
  };

  private documents({ hasCome, data: order, failure, retry }: Answer<RentalOrder | undefined>) {
    if (hasCome && !order) return <Notice message={NOT_FOUND} />;
    const onClose = () => this.leaveDocuments(order);
    return (
      <OrderDocumentsApproval
        host={this.props.host}
        order={order}
        notice={
          failure && (
            <FailedNotice message="The order could not be loaded." failure={failure} onRetry={retry} />
          )
        }
        onOutdated={this.onOutdated}
        onClose={onClose}
      />
    );
  }

  /** For the form, and again right before it saves: the order may have ended meanwhile. */
  private readonly ask = async () => {
    const { host, step, order_id } = this.props;
    const order = await host.askOrder(order_id);
    const refusal = order ? stepRefusal(step, host.vendor, order) : NOT_FOUND;
    if (!order || refusal) throw new RequestFailure("failed", refusal!);
    return (this.order = order);
  };

  private readonly leaveForm = () => {
    const { vendor, links } = this.props.host;
    if (!this.isSaved || !this.order) return this.leave();
    if (this.props.step === "asset-assign") return this.leave(getPageLink(this.order, links, Step.asset));
    this.leave(vendor.isTestDrive ? getTestDriveLink(this.order, links, Step.edit) : undefined);
  };

  override render() {
    const { host, step, order_id } = this.props;
    const refusal = stepRefusal(step, host.vendor);
    if (refusal) return <Notice message={refusal} />;
    if (step === "doc-verification") {
      return (
        <Asking question={this.state.renewals} ask={() => host.askOrder(order_id)} onAnswer={this.onOrder}>
          {(answer) => (
            <LazyDrawer name="The form" onClose={() => this.leave()}>
              {this.documents(answer)}
            </LazyDrawer>
          )}
        </Asking>
      );
    }
    const form = { host, ask: this.ask, onSaved: this.onSaved, onClose: this.leaveForm };
    if (step === "edit") return <OrderForm {...form} />;
    return (
      <LazyDrawer name="The form" onClose={this.leaveForm}>
        <OrderAssetAssign {...form} />
      </LazyDrawer>
    );
  }
}
