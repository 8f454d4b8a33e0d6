import { Component } from "react";
import type { InventoryItem, RentalBillQuote } from "@/data/records";
import type { Outcome } from "@/data/requests/outcome";
import { isPhone } from "@/data/screen";
import { Checkbox } from "@/kit/controls/plain";
import { AntSteps } from "@/kit/controls/AntSteps";
import { type Answer, Asking } from "@/kit/feedback/Asking";
import { Answered } from "@/kit/feedback/Asked";
import { FormDrawer } from "@/kit/forms/FormDrawer";
import { PriceStructure } from "../../ride/PriceStructure";
import { loadQuote } from "../../ride/quote";
import { BillCalculationExample } from "../BillCalculationExample";
import type { OrderFormProps } from "../host";
import { PeopleNotice } from "../PeopleNotice";
import { calculateExpectedBill, currencyOf, formatAmount } from "../rules";
import { BillingFields } from "./BillingFields";
import { drawerWidth } from "./fields";
import { ItemRows } from "./ItemRows";
import { fetchItems, offeredItems } from "./items";
import {
  bodyOf,
  bookedPrices,
  checkedOrder,
  draftOf,
  type DraftSetting,
  hasDates,
  LAST_STEP,
  type OrderDraft,
  quotedPrice,
  validateFields,
} from "./order-draft";
import { orderTextsOf, placeOrder } from "./save";
import { TermsFields } from "./TermsFields";
import { fetchFreeThings, type FreeThingsQuestion, type OfferedThing } from "./things";

interface State {
  draft: OrderDraft;
  current_step: number;
  showsExample?: boolean;
}

interface Answers {
  things: Answer<OfferedThing[]>;
  stock: Answer<InventoryItem[]>;
  quote: Answer<RentalBillQuote>;
}

const steps = [{ title: "Order" }, { title: "Items" }, { title: "Billing" }];

/** Adds or edits an order by the day, or the store's by the hour. A phone takes it in three steps. */
export class OrderFormDrawer extends Component<OrderFormProps, State> {
  override state: State = {
    draft: draftOf(this.props.order, this.props.host.vendor.isRentalStore),
    current_step: 0,
  };
  /** Turning the phone doesn't change the form under the user's hands. */
  private readonly showSteps = isPhone();

  private readonly change = (draft: OrderDraft) => this.setState({ draft });
  private readonly toggleBillExample = () =>
    this.setState(({ showsExample }) => ({ showsExample: !showsExample }));

  private thingsQuestion(): FreeThingsQuestion | undefined {
    const { draft } = this.state;
    if (!hasDates(draft)) return undefined;
    return {
      from_time: draft.start_date!,
      upto_time: draft.order_type === "closed" ? draft.end_date : undefined,
      order_id: this.props.order?.order_id,
      customer_id: draft.customer_id,
      available_things: this.props.host.vendor.isRentalStore || undefined,
    };
  }

  /** Another thing or window is another question, and has no answer yet: no former price outlives it. */
  private quoteQuestion() {
    const { things, start_date: start_time, end_date: end_time } = this.state.draft;
    const id = this.props.host.vendor.isRentalStore && things[0]?.group_id;
    return id && start_time && end_time ? { id, start_time, end_time } : undefined;
  }

  private async submit(setting: DraftSetting): Promise<Outcome<unknown> | undefined> {
    const { host, order } = this.props;
    const { draft, current_step } = this.state;
    if (!this.showSteps || current_step === LAST_STEP)
      return placeOrder(host.vendor, checkedOrder(draft, setting), order);
    const message = validateFields(draft, setting, current_step);
    if (message) return { kind: "failed", message };
    this.setState({ current_step: current_step + 1 });
    return undefined;
  }

  private billing(setting: DraftSetting, quote: Answers["quote"]) {
    const { draft } = this.state;
    const currency = currencyOf(this.props.host.page);
    if (!setting.isRentalStore) {
      return (
        <BillingFields
          order={setting.order}
          draft={draft}
          currency={currency}
          expectedBill={calculateExpectedBill(bodyOf(draft, setting), currency)}
          onExample={this.toggleBillExample}
          onChange={this.change}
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
            onChange={({ target }) => this.change({ ...draft, payment_received: target.checked })}
          >
            Payment received
          </Checkbox>
        )}
      </>
    );
  }

  private drawer({ things, stock, quote }: Answers) {
    const { host, order, onSaved, onClose } = this.props;
    const { draft, current_step, showsExample } = this.state;
    const offered = offeredItems(stock.data, order);
    const { isRentalStore } = host.vendor;
    const setting = { isRentalStore, order, offered, free: things.data, quote: quote.data };
    const shows = (step: number) => !this.showSteps || step === current_step;
    return (
      <FormDrawer
        closable
        width={drawerWidth()}
        {...orderTextsOf(order)}
        {...(!shows(LAST_STEP) && { okText: "Continue" })}
        stepsBehind={current_step}
        onPrevious={() => this.setState({ current_step: current_step - 1 })}
        submit={() => this.submit(setting)}
        onDone={() => onSaved(false)}
        onLost={order ? undefined : () => onSaved(false)}
        onClose={onClose}
      >
        <div className="order-fields">
          {this.showSteps && (
            <AntSteps size="small" responsive={false} items={steps} current={current_step} />
          )}
          {shows(0) && !order && <PeopleNotice host={host} />}
          {shows(0) && (
            <TermsFields host={host} order={order} draft={draft} things={things} onChange={this.change} />
          )}
          {shows(1) && (
            <ItemRows
              rows={draft.items}
              offered={offered}
              answer={stock}
              onChange={(items) => this.change({ ...draft, items })}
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
