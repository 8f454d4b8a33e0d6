import { Component, type ReactNode } from "react";
import DownloadOutlined from "@ant-design/icons/DownloadOutlined";
import UnorderedListOutlined from "@ant-design/icons/UnorderedListOutlined";
import { remember } from "@/data/remember";
import { AntButton } from "@/kit/controls/AntButton";
import { ReportDownload } from "@/reports";
import { BillCalculationExample } from "../BillCalculationExample";
import type { OrdersHost } from "../host";
import { PeopleNotice } from "../PeopleNotice";
import { ManualRunhourPanel } from "../readings/ManualRunhourPanel";
import { accessAvailable } from "../rules";
import { TestDriveTripReport } from "../trips/TestDriveTripReport";
import type { OrderActionName } from "./actions";
import { BillingCycles } from "./BillingCycles";
import { BillingDetailsModal } from "./BillingDetailsModal";
import type { ShownOrder } from "./figures";
import { createHeaderData, type HeaderData } from "./header";
import { OrderActionDialog } from "./OrderActionDialog";
import { OrderActionsMenu } from "./OrderActionsMenu";
import { FigureTiles, OrderFigures, OrderItems } from "./OrderFigures";
import { OrderHeader } from "./OrderHeader";
import { RentalNotesList } from "./RentalNotesList";
import { orderReportFile } from "./report";
import { ThingChoice } from "./ThingChoice";
import { ThingConsumption } from "./ThingConsumption";
import { createThingsData, type OrderThing } from "./things";

interface Props {
  host: OrdersHost;
  shown: ShownOrder;
  /** Why a store order has no price. */
  priceNotice?: ReactNode;
  onActed(action: OrderActionName): void;
  /** The order may be another by now: a reading has changed the bill, or an action was refused. */
  onRead(): void;
  onFeedback(): void;
  floatToggle(): void;
}

interface State {
  thing_id?: number;
  /** The thing whose cycles are shown in place of the order's. */
  filtered_id?: number;
  action?: OrderActionName;
  dialog?: "prices" | "example" | "notes";
}

/** One loaded order. */
export class OrderView extends Component<Props, State> {
  override state: State = {};
  private readonly thingsOf = remember(createThingsData);

  private readonly close = () => this.setState({ action: undefined, dialog: undefined });

  private buttons({ start_order, close_order, cancel_disabled }: HeaderData) {
    const { shown, onFeedback, floatToggle } = this.props;
    const { order, vendor } = shown;
    const isUnderWay = order.rent_status === "ongoing" || order.rent_status === "completed";
    return (
      <>
        {start_order && (
          <AntButton type="primary" onClick={() => this.setState({ action: "start" })}>
            Start
          </AntButton>
        )}
        {vendor.isTestDrive && (
          <AntButton onClick={() => this.setState({ dialog: "notes" })}>Notes</AntButton>
        )}
        {vendor.rentalConfig.feedback && isUnderWay && accessAvailable(vendor, "edit") && (
          <AntButton onClick={onFeedback}>Feedback</AntButton>
        )}
        {!vendor.isTestDrive && !vendor.isRentalStore && (
          <AntButton onClick={() => this.setState({ dialog: "prices" })}>Billing Details</AntButton>
        )}
        <span className="order-icon-buttons">
          <AntButton
            aria-label="Other orders"
            title="Other orders"
            icon={<UnorderedListOutlined />}
            onClick={floatToggle}
          />
          <ReportDownload formats={["pdf"]} prepare={() => orderReportFile(shown, this.state.filtered_id)}>
            {(download, isBusy) => (
              <AntButton
                aria-label="Download"
                title="Download"
                icon={<DownloadOutlined />}
                loading={isBusy}
                onClick={download}
              />
            )}
          </ReportDownload>
          {(close_order === 1 || !cancel_disabled) && (
            <OrderActionsMenu
              closeDisabled={close_order !== 1}
              cancelDisabled={cancel_disabled}
              onSelect={(action) => this.setState({ action })}
            />
          )}
        </span>
      </>
    );
  }

  private thingBody(thing: OrderThing) {
    const { host, shown, onRead } = this.props;
    const { order, vendor } = shown;
    const { page } = host;
    if (vendor.isTestDrive) {
      return (
        <TestDriveTripReport
          key={`${thing.id} ${order.rent_status}`}
          page={page}
          order={order}
          thingId={thing.id}
        />
      );
    }
    const ids = { client_id: page.client_id, application_id: page.application_id };
    return (
      <>
        {thing.isManual ? (
          <ManualRunhourPanel key={thing.id} vendor={vendor} order={order} thing={thing} onSaved={onRead} />
        ) : (
          <FigureTiles figures={thing.summary} />
        )}
        <ThingConsumption ids={ids} order={order} thing={thing} />
      </>
    );
  }

  private dialogs() {
    const { host, shown, onActed } = this.props;
    const { action, dialog } = this.state;
    const { vendor, order, people, currency } = shown;
    if (action)
      return (
        <OrderActionDialog host={host} action={action} shown={shown} onDone={onActed} onClose={this.close} />
      );
    if (dialog === "example") return <BillCalculationExample currency={currency} onClose={this.close} />;
    if (dialog === "prices") {
      const onExample = () => this.setState({ dialog: "example" });
      return <BillingDetailsModal shown={shown} onExample={onExample} onClose={this.close} />;
    }
    return (
      dialog === "notes" && (
        <RentalNotesList
          vendor={vendor}
          order_id={order.order_id}
          allUsersList={people.allUsersList}
          onClose={this.close}
        />
      )
    );
  }

  override render() {
    const { host, shown, priceNotice } = this.props;
    const { order, vendor, people, currency } = shown;
    const header = createHeaderData(order, vendor, people);
    const things = this.thingsOf(order);
    const thing = things.find(({ id }) => id === this.state.thing_id) ?? things.at(0);
    return (
      <>
        <OrderHeader shown={shown} header={header} listPath={host.links.listPath}>
          {this.buttons(header)}
        </OrderHeader>
        {vendor.isTestDrive && <PeopleNotice host={host} />}
        {priceNotice}
        <OrderFigures shown={shown} header={header} />
        {order.billing_cycle !== "one_time" && !vendor.isTestDrive && (
          <BillingCycles
            order={order}
            currency={currency}
            things={things}
            filtered_id={this.state.filtered_id}
            onFilter={(filtered_id) => this.setState({ filtered_id })}
          />
        )}
        <section className="klvr-card order-section">
          <h2>{vendor.isTestDrive ? "Trips" : "Things Summary"}</h2>
          {thing ? (
            <>
              <ThingChoice
                host={host}
                order={order}
                things={things}
                thing_id={thing.id}
                onThingSelect={(thing_id) => this.setState({ thing_id })}
              />
              {this.thingBody(thing)}
            </>
          ) : (
            <p className="order-empty">No asset is assigned to this order.</p>
          )}
        </section>
        <OrderItems order={order} />
        {this.dialogs()}
      </>
    );
  }
}
