import { Component } from "react";
import type { RentalBillQuote, RentalOrder } from "@/data/records";
import { type Failure, settled } from "@/data/requests/outcome";
import { RENEWAL } from "@/data/time";
import { AfterLostAnswer } from "@/kit/feedback/AfterLostAnswer";
import { Answered } from "@/kit/feedback/Asked";
import { Asking, type Answer } from "@/kit/feedback/Asking";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { Loading } from "@/kit/feedback/Loading";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { loadQuote, quotedPeriodOf } from "../../ride/quote";
import type { OrdersHost } from "../host";
import { findOrder } from "../request";
import { currencyOf, plainCurrency } from "../rules";
import type { OrderActionName } from "./actions";
import { BackToList } from "./OrderHeader";
import { OrderView } from "./OrderView";
import { RentalFeedback } from "./RentalFeedback";
import { RentalOrdersDrawer } from "./RentalOrdersDrawer";
import "./details.css";

interface Props {
  host: OrdersHost;
  order_id: number;
}

interface State {
  /** That of the address, until another is chosen in the side list. */
  order_id: number;
  /** After an action the order is loaded anew; after a reading it stays in sight meanwhile. */
  actions: number;
  readings: number;
  floatVisible?: boolean;
  showFeedback?: boolean;
}

interface Loaded {
  order?: RentalOrder;
  billDetails?: RentalBillQuote;
  /** Why a store order has no price. */
  priceFailure?: Failure;
}

export class RentalOrderDetails extends Component<Props, State> {
  override state: State = { order_id: this.props.order_id, actions: 0, readings: 0 };

  override componentDidUpdate({ order_id }: Props) {
    if (order_id !== this.props.order_id) this.onFloatClick(this.props.order_id);
  }

  private readonly getRentalOrders = async (): Promise<Loaded> => {
    const { host } = this.props;
    const order = await host.loadOrder(this.state.order_id);
    const period = order && host.vendor.isRentalStore && quotedPeriodOf(order);
    if (!period) return { order };
    const quote = await settled(loadQuote(period));
    return quote.kind === "done" ? { order, billDetails: quote.reply } : { order, priceFailure: quote };
  };

  private readonly onActed = (action: OrderActionName) => {
    const { onChanged, vendor } = this.props.host;
    onChanged();
    const showFeedback = action === "close" && vendor.rentalConfig.feedback;
    this.setState(({ actions }) => ({ actions: actions + 1, showFeedback }));
  };

  private readonly onRead = () => {
    this.props.host.onChanged();
    this.setState(({ readings }) => ({ readings: readings + 1 }));
  };

  private readonly floatToggle = () => this.setState(({ floatVisible }) => ({ floatVisible: !floatVisible }));

  private readonly onFloatClick = (order_id: number) =>
    this.setState({ order_id, floatVisible: false, showFeedback: false });

  private body(answer: Answer<Loaded>) {
    const { host } = this.props;
    const { page, vendor, people, links } = host;
    const currency = plainCurrency(currencyOf(page));
    const isMissing = answer.hasFailed || (answer.hasCome && !answer.data?.order);
    return (
      <>
        {isMissing && <BackToList listPath={links.listPath} />}
        <Answered answer={answer} waiting={<Loading show_logo={page.loading_logo} />}>
          {({ order, billDetails, priceFailure }) =>
            order ? (
              <OrderView
                host={host}
                shown={{ order, vendor, people, currency, billDetails }}
                onActed={this.onActed}
                onRead={this.onRead}
                onFeedback={() => this.setState({ showFeedback: true })}
                floatToggle={this.floatToggle}
                priceNotice={
                  priceFailure && (
                    <FailedNotice
                      isLine
                      message="The price could not be loaded."
                      failure={priceFailure}
                      onRetry={answer.retry}
                      onReturn={answer.renew}
                    />
                  )
                }
              />
            ) : (
              <NoDataComponent text="This order could not be found." />
            )
          }
        </Answered>
      </>
    );
  }

  override render() {
    const { host } = this.props;
    const { order_id, actions, readings, floatVisible, showFeedback } = this.state;
    return (
      <div id="order_details">
        <AfterLostAnswer load={this.onRead} />
        <Asking
          key={`${order_id} ${actions}`}
          question={[readings, findOrder(host.list, order_id)]}
          keepsAnswer
          every={RENEWAL}
          ask={this.getRentalOrders}
        >
          {(answer) => this.body(answer)}
        </Asking>
        <RentalOrdersDrawer
          host={host}
          order_id={order_id}
          floatVisible={floatVisible}
          onFloatClick={this.onFloatClick}
          onFloatClose={this.floatToggle}
        />
        {showFeedback && (
          <RentalFeedback
            client_id={host.vendor.vendor_id}
            orderId={order_id}
            allUsersList={host.people.allUsersList}
            onClose={() => this.setState({ showFeedback: false })}
          />
        )}
      </div>
    );
  }
}
