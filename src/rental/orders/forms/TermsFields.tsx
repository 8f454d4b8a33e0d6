import type { OrderType, RentalOrder } from "@/data/records";
import { endOf, now, startOf } from "@/data/time";
import { Input, Radio } from "@/kit/controls/plain";
import { InstantPicker } from "@/kit/dates/InstantPicker";
import type { Answer } from "@/kit/feedback/Asking";
import { Field, FieldProblem } from "@/kit/forms/Field";
import { RideWindowFields } from "../../ride/RideWindowFields";
import type { OrdersHost } from "../host";
import { orderZone } from "../rules";
import { CustomerSelect, InfoButton, ThingsSelect } from "./fields";
import {
  endIn,
  hasDates,
  type OrderDraft,
  thingsProblem,
  withEndDay,
  withOrderType,
  withRide,
  withStartDay,
} from "./order-draft";
import type { OfferedThing } from "./things";

interface Props {
  host: OrdersHost;
  order?: RentalOrder;
  draft: OrderDraft;
  things: Answer<readonly OfferedThing[]>;
  onChange(changes: Partial<OrderDraft>): void;
}

const orderTypes = [
  { value: "closed", label: "Close order" },
  { value: "open", label: "Open order" },
];

function Days({ order, draft, onChange }: Props) {
  const { order_type, start_date } = draft;
  const end_date = endIn(draft);
  return (
    <>
      <fieldset className="order-fieldset">
        <legend>Order Type *</legend>
        <div className="order-choice">
          <Radio.Group
            options={orderTypes}
            value={order_type}
            onChange={({ target }) => onChange(withOrderType(draft, target.value as OrderType, order))}
          />
          <InfoButton about="the order types">
            <p>
              <strong>Close order: </strong>It has a fixed time period. This option is recommended if your
              customer is clear about the Start & End date of the order.
            </p>
            <p>
              <strong>Open order:</strong> It doesn't have a fixed time period. You can close the order
              whenever your customer wants to close it. This option is recommended if your customer isn't
              clear about how many days your thing will be on rent.
            </p>
          </InfoButton>
        </div>
      </fieldset>
      <Field label="Start Date *" name="start_date" className="half-always">
        <InstantPicker
          format="DD-MM-YYYY"
          zone={orderZone()}
          showNow={false}
          placeholder="Select start date"
          disabledDate={(day) => end_date !== undefined && endOf("day", day, orderZone()) > end_date}
          value={start_date}
          onChange={(day) => onChange(withStartDay(draft, day, order))}
        />
      </Field>
      <Field
        label={order_type === "open" ? "End Date" : "End Date *"}
        name="end_date"
        className="half-always"
        hint={order && end_date && end_date < now() && "This day is over: saving closes the order."}
      >
        <InstantPicker
          format="DD-MM-YYYY"
          zone={orderZone()}
          showNow={false}
          placeholder="Select end date"
          disabled={order_type === "open"}
          opensAt={start_date}
          disabledDate={(day) => start_date !== undefined && startOf("day", day, orderZone()) < start_date}
          value={end_date}
          onChange={(day) => onChange(withEndDay(draft, day, order))}
        />
      </Field>
    </>
  );
}

/** Who rents what, and for when. */
export function TermsFields(props: Props) {
  const { host, order, draft, things, onChange } = props;
  const { isRentalStore } = host.vendor;
  return (
    <>
      <Field label="Order ID" className="half-wide">
        <Input
          autoComplete="off"
          placeholder="Enter Order ID"
          value={draft.custom_order_id}
          onChange={({ target }) => onChange({ custom_order_id: target.value })}
        />
      </Field>
      <Field label="Customer *" name="customer_id" className="half-wide">
        <CustomerSelect
          people={host.people}
          knownAs={order?.customer_name}
          disabled={Boolean(order)}
          value={draft.customer_id}
          onChange={(customer_id) => onChange({ customer_id })}
        />
      </Field>
      {isRentalStore ? (
        <div className="order-field">
          <RideWindowFields
            booker="vendor"
            value={draft.ride}
            onChange={(ride) => onChange(withRide(draft, ride, order))}
          />
          <FieldProblem name={draft.start_date ? "end_date" : "start_date"} />
        </div>
      ) : (
        <Days {...props} />
      )}
      <Field
        label="Add Things *"
        name="things"
        error={things.data && thingsProblem(draft, { order, free: things.data })}
      >
        <ThingsSelect
          isSingle={isRentalStore}
          disabled={!hasDates(draft)}
          placeholder={hasDates(draft) ? "Select things" : "Select dates first"}
          answer={things}
          value={draft.things}
          onChange={(chosen) => onChange({ things: chosen })}
        />
      </Field>
    </>
  );
}
