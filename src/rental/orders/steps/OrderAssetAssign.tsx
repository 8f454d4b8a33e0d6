import type { InventoryItem, RentalBillQuote, RentalOrder } from "@/data/records";
import { minuteText } from "@/data/time";
import { AntAlert } from "@/kit/controls/AntAlert";
import { Input } from "@/kit/controls/plain";
import { type Answer, Asking } from "@/kit/feedback/Asking";
import { Field } from "@/kit/forms/Field";
import { FormDrawer } from "@/kit/forms/FormDrawer";
import { RecordDrawer } from "@/kit/forms/RecordDrawer";
import { Facts } from "@/kit/text/Facts";
import { formatRideDuration, loadQuote, quotedPeriodOf } from "../../ride/quote";
import { frameOf, MissingNotice, ThingsSelect } from "../forms/fields";
import { ItemRows } from "../forms/ItemRows";
import { fetchItems, offeredItems } from "../forms/items";
import { savingRide } from "../forms/save";
import { fetchFreeThings } from "../forms/things";
import type { EditedOrderProps, OrderFormProps } from "../host";
import { formatAmount } from "../rules";
import { assignedIn, type Assignment, assignmentOf, checkedAssignment, problemsOf } from "./assignment";

interface FormProps extends EditedOrderProps<Assignment> {
  stock: Answer<InventoryItem[]>;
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

function AssignmentForm(props: FormProps) {
  const { host, edited, stock } = props;
  const { draft, change } = edited;
  const { custom_order_id, things, items } = draft;
  const order = edited.stored!;
  const period = quotedPeriodOf(order);
  const saveDisabled = !period || !order.customer_id;
  const offered = offeredItems(stock.data, order);
  const check = (whole: Assignment, now = order) =>
    checkedAssignment(whole, now, offeredItems(stock.data, now));
  const fetchThingsData = () =>
    fetchFreeThings(host.vendor, {
      from_time: period!.start_time,
      upto_time: period!.end_time,
      group_id: period!.id,
      customer_id: order.customer_id,
    });
  return (
    <FormDrawer
      {...frameOf(props)}
      title="Add Asset"
      okText="Save"
      okDisabled={saveDisabled}
      problems={problemsOf(draft, offered)}
      submit={savingRide(host.vendor, edited, check)}
      doneText="Asset assigned successfully!"
      onDone={props.onSaved}
    >
      <div className="order-fields">
        {saveDisabled && (
          <AntAlert
            showIcon
            type="warning"
            title="Cannot add asset. The details of this order is incomplete."
          />
        )}
        <Asking question={period} waits={!period} ask={() => loadQuote(period!)}>
          {(quote) => <Summary order={order} quote={quote} isAsked={Boolean(period)} />}
        </Asking>
        <Field label="Order Id:">
          <Input
            autoComplete="off"
            placeholder="Enter Order ID"
            value={custom_order_id}
            onChange={({ target }) => change({ custom_order_id: target.value })}
            onBlur={() => change({ custom_order_id: custom_order_id || (order.custom_order_id ?? "") })}
          />
        </Field>
        <Asking question={period} waits={saveDisabled} ask={fetchThingsData}>
          {(answer) => (
            <Field label="Add Things *" name="things">
              <ThingsSelect
                placeholder="Select things"
                disabled={saveDisabled}
                answer={answer}
                value={things}
                onChange={(chosen) => change({ things: chosen })}
              />
            </Field>
          )}
        </Asking>
        <ItemRows
          rows={items}
          offered={offered}
          answer={stock}
          onChange={(rows) => change({ items: rows })}
        />
      </div>
    </FormDrawer>
  );
}

/** Gives a booking the things of its product, and what goes with them. */
export const OrderAssetAssign = (props: OrderFormProps) => (
  <RecordDrawer
    {...frameOf(props)}
    title="Add Asset"
    ask={props.ask}
    draftOf={assignmentOf}
    together={assignedIn}
  >
    {(edited) => (
      <Asking ask={() => fetchItems(props.host.vendor.vendor_id)}>
        {(stock) => <AssignmentForm {...props} edited={edited} stock={stock} />}
      </Asking>
    )}
  </RecordDrawer>
);
