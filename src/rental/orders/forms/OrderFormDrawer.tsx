import { Component } from "react";
import type { InventoryItem, RentalBillQuote, RentalOrder } from "@/data/records";
import { isPhone } from "@/data/screen";
import { Checkbox } from "@/kit/controls/plain";
import { AntSteps } from "@/kit/controls/AntSteps";
import { type Answer, Asking } from "@/kit/feedback/Asking";
import { Answered } from "@/kit/feedback/Asked";
import { FormDrawer } from "@/kit/forms/FormDrawer";
import { RecordDrawer } from "@/kit/forms/RecordDrawer";
import { PriceStructure } from "../../ride/PriceStructure";
import { loadQuote } from "../../ride/quote";
import { BillCalculationExample } from "../BillCalculationExample";
import type { EditedOrderProps, OrderFormProps } from "../host";
import { PeopleNotice } from "../PeopleNotice";
import { calculateExpectedBill, currencyOf, formatAmount } from "../rules";
import { BillingFields } from "./BillingFields";
import { frameOf } from "./fields";
import { ItemRows } from "./ItemRows";
import { fetchItems, offeredItems } from "./items";
import {
  agreedIn,
  bodyOf,
  bookedPrices,
  checkedOrder,
  draftOf,
  type DraftSetting,
  endIn,
  hasDates,
  LAST_STEP,
  type OrderDraft,
  problemsOf,
  productIn,
  quotedPrice,
} from "./order-draft";
import { orderTextsOf, savingOrder } from "./save";
import { TermsFields } from "./TermsFields";
import { fetchFreeThings, type FreeThingsQuestion, type OfferedThing } from "./things";

interface State {
  current_step: number;
  showsExample?: boolean;
}

interface Answers {
  things: Answer<OfferedThing[]>;
  stock: Answer<InventoryItem[]>;
  quote: Answer<RentalBillQuote>;
}

const steps = [{ title: "Order" }, { title: "Items" }, { title: "Billing" }];

/** A phone takes it in three steps. */
class OrderForm extends Component<EditedOrderProps<OrderDraft>, State> {
  override state: State = { current_step: 0 };
  /** Turning the phone doesn't change the form under the user's hands. */
  private readonly showSteps = isPhone();

  private readonly toggleBillExample = () =>
    this.setState(({ showsExample }) => ({ showsExample: !showsExample }));

  private thingsQuestion(): FreeThingsQuestion | undefined {
    const { draft, stored } = this.props.edited;
    if (!hasDates(draft)) return undefined;
    return {
      from_time: draft.start_date!,
      upto_time: endIn(draft),
      order_id: stored?.order_id,
      customer_id: draft.customer_id,
      available_things: this.props.host.vendor.isRentalStore || undefined,
    };
  }

  /** Another thing or window is another question, and has no answer yet: no former price outlives it. */
  private quoteQuestion() {
    const { draft } = this.props.edited;
    const { start_date: start_time, end_date: end_time } = draft;
    const id = this.props.host.vendor.isRentalStore && productIn(draft);
    return id && start_time && end_time ? { id, start_time, end_time } : undefined;
  }

  private readonly goOn = async () =>
    void this.setState(({ current_step }) => ({ current_step: current_step + 1 }));

  private billing(setting: DraftSetting, quote: Answers["quote"]) {
    const { draft, change } = this.props.edited;
    const currency = currencyOf(this.props.host.page);
    if (!setting.isRentalStore) {
      return (
        <BillingFields
          order={setting.order}
          draft={draft}
          currency={currency}
          expectedBill={calculateExpectedBill(bodyOf(draft, setting), currency)}
          onExample={this.toggleBillExample}
          onChange={change}
        />
      );
    }
    const booked = bookedPrices(draft, setting.order);
    const hasOtherPrice =
      booked && (quote.hasFailed || quote.hasCome) && booked.one_time !== quotedPrice(quote.data);
    return (
      <>
        <Answered answer={quote} waiting={this.quoteQuestion() ? undefined : <PriceStructure />}>
          {(billDetails) => <PriceStructure billDetails={billDetails} />}
        </Answered>
        {hasOtherPrice && (
          <p>
            This ride was booked at {formatAmount(booked.one_time, "Rs")}. That stays its price, unless its
            product or its hours are changed.
          </p>
        )}
        {!setting.order && (
          <Checkbox
            checked={draft.payment_received}
            onChange={({ target }) => change({ payment_received: target.checked })}
          >
            Payment received
          </Checkbox>
        )}
      </>
    );
  }

  private drawer({ things, stock, quote }: Answers) {
    const { host, ask, onSaved, edited } = this.props;
    const { draft, stored: order, change } = edited;
    const { current_step, showsExample } = this.state;
    const settingOf = (now?: RentalOrder): DraftSetting => ({
      isRentalStore: host.vendor.isRentalStore,
      order: now,
      offered: offeredItems(stock.data, now),
      free: things.data,
      quote: quote.data,
    });
    const setting = settingOf(order);
    const save = savingOrder(host.vendor, edited, (whole, now) => checkedOrder(whole, settingOf(now)));
    const shows = (step: number) => !this.showSteps || step === current_step;
    return (
      <FormDrawer
        {...frameOf(this.props)}
        {...orderTextsOf(order)}
        {...(!shows(LAST_STEP) && { okText: "Continue" })}
        stepsBehind={current_step}
        onPrevious={() => this.setState({ current_step: current_step - 1 })}
        problems={problemsOf(draft, setting, this.showSteps ? current_step : LAST_STEP)}
        submit={shows(LAST_STEP) ? save : this.goOn}
        onDone={onSaved}
        onLost={ask ? undefined : () => onSaved(true)}
      >
        <div className="order-fields">
          {this.showSteps && (
            <AntSteps size="small" responsive={false} items={steps} current={current_step} />
          )}
          {shows(0) && !order && <PeopleNotice host={host} />}
          {shows(0) && (
            <TermsFields host={host} order={order} draft={draft} things={things} onChange={change} />
          )}
          {shows(1) && (
            <ItemRows
              rows={draft.items}
              offered={setting.offered}
              answer={stock}
              onChange={(items) => change({ items })}
            />
          )}
          {shows(LAST_STEP) && this.billing(setting, quote)}
        </div>
        {showsExample && (
          <BillCalculationExample currency={currencyOf(host.page)} onClose={this.toggleBillExample} />
        )}
      </FormDrawer>
    );
  }

  override render() {
    const { vendor } = this.props.host;
    const free = this.thingsQuestion();
    const period = this.quoteQuestion();
    return (
      <Asking ask={() => fetchItems(vendor.vendor_id)}>
        {(stock) => (
          <Asking question={free} waits={!free} ask={() => fetchFreeThings(vendor, free!)}>
            {(things) => (
              <Asking question={period} waits={!period} ask={() => loadQuote(period!)}>
                {(quote) => this.drawer({ things, stock, quote })}
              </Asking>
            )}
          </Asking>
        )}
      </Asking>
    );
  }
}

/** Adds or edits an order by the day, or the store's by the hour. */
export function OrderFormDrawer(props: OrderFormProps) {
  const { vendor } = props.host;
  return (
    <RecordDrawer
      {...frameOf(props)}
      title="Edit order"
      ask={props.ask}
      draftOf={(order?: RentalOrder) => draftOf(order, vendor.isRentalStore)}
      together={(draft) => agreedIn(draft, vendor)}
    >
      {(edited) => <OrderForm {...props} edited={edited} />}
    </RecordDrawer>
  );
}
