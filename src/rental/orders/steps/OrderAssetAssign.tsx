import { Component } from "react";
import type { InventoryItem, RentalBillQuote, RentalOrder } from "@/data/records";
import { minuteText } from "@/data/time";
import { AntAlert } from "@/kit/controls/AntAlert";
import { Input } from "@/kit/controls/plain";
import { type Answer, Asking } from "@/kit/feedback/Asking";
import { Field } from "@/kit/forms/Field";
import { FormDrawer } from "@/kit/forms/FormDrawer";
import { Facts } from "@/kit/text/Facts";
import { formatRideDuration, loadQuote, quotedPeriodOf } from "../../ride/quote";
import { drawerWidth, MissingNotice, ThingsSelect } from "../forms/fields";
import { ItemRows } from "../forms/ItemRows";
import { fetchItems, itemRowsOf, offeredItems } from "../forms/items";
import { placeOrder } from "../forms/save";
import { assignedThingsOf, fetchFreeThings } from "../forms/things";
import type { OrdersHost } from "../host";
import { formatAmount } from "../rules";
import { type Assignment, checkedAssignment } from "./assignment";

interface Props {
  host: OrdersHost;
  order: RentalOrder;
  onSaved(): void;
  onClose(): void;
}

interface SummaryProps {
  order: RentalOrder;
  quote: Answer<RentalBillQuote>;
  isAsked: boolean;
}

function Summary({ order, quote, isAsked }: SummaryProps) {
  const time = (at?: number) => minuteText(at, "NA");
  const bill = quote.data;
  const withoutBill = isAsked && !quote.hasCome && !quote.hasFailed ? "Loading..." : "NA";
  return (
    <>
      <Facts
        facts={[
          ["Customer", order.customer_name || "NA"],
          ["Start date & time", time(order.start_date)],
          ["End date & time", time(order.end_date)],
          ["Product", order.assets?.[0]?.group_name || "NA"],
          ["Duration", bill ? formatRideDuration(bill.total_hour) : withoutBill],
          ["Hourly Rate", bill ? formatAmount(bill.hourly_rate, "Rs") : withoutBill],
          ["Total Cost", bill ? formatAmount(bill.grand_total_bill, "Rs") : withoutBill],
        ]}
      />
      <MissingNotice what="The bill" answer={quote} />
    </>
  );
}

/** Gives a booking the things of its product, and what goes with them. */
export class OrderAssetAssign extends Component<Props, Assignment> {
  override state: Assignment = {
    custom_order_id: this.props.order.custom_order_id ?? "",
    things: assignedThingsOf(this.props.order),
    items: itemRowsOf(this.props.order),
  };

  private drawer(stock: Answer<InventoryItem[]>) {
    const { host, order, onSaved, onClose } = this.props;
    const { custom_order_id, things, items } = this.state;
    const period = quotedPeriodOf(order);
    const saveDisabled = !period || !order.customer_id;
    const offered = offeredItems(stock.data, order);
    const fetchThingsData = () =>
      fetchFreeThings(host.vendor, {
        from_time: period!.start_time,
        upto_time: period!.end_time,
        group_id: period!.id,
        customer_id: order.customer_id,
      });
    return (
      <FormDrawer
        closable
        title="Add Asset"
        width={drawerWidth()}
        okText="Save"
        okDisabled={saveDisabled}
        submit={() => placeOrder(host.vendor, checkedAssignment(this.state, order, offered), order)}
        doneText="Asset assigned successfully!"
        onDone={onSaved}
        onClose={onClose}
      >
        <div className="order-fields">
          {saveDisabled && (
            <AntAlert
              showIcon
              type="warning"
              title="Cannot add asset. The details of this order is incomplete."
            />
          )}
          <Asking waits={!period} ask={() => loadQuote(period!)}>
            {(quote) => <Summary order={order} quote={quote} isAsked={Boolean(period)} />}
          </Asking>
          <Field label="Order Id:">
            <Input
              autoComplete="off"
              placeholder="Enter Order ID"
              value={custom_order_id}
              onChange={({ target }) => this.setState({ custom_order_id: target.value })}
              onBlur={() =>
                this.setState({ custom_order_id: custom_order_id || (order.custom_order_id ?? "") })
              }
            />
          </Field>
          <Asking waits={saveDisabled} ask={fetchThingsData}>
            {(answer) => (
              <Field label="Add Things *">
                <ThingsSelect
                  placeholder="Select things"
                  disabled={saveDisabled}
                  answer={answer}
                  value={things}
                  onChange={(chosen) => this.setState({ things: chosen })}
                />
              </Field>
            )}
          </Asking>
          <ItemRows
            rows={items}
            offered={offered}
            answer={stock}
            onChange={(rows) => this.setState({ items: rows })}
          />
        </div>
      </FormDrawer>
    );
  }

  override render() {
    return (
      <Asking ask={() => fetchItems(this.props.host.vendor.vendor_id)}>
        {(stock) => this.drawer(stock)}
      </Asking>
    );
  }
}
