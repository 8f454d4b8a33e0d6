import { useState } from "react";
import CalendarOutlined from "@ant-design/icons/CalendarOutlined";
import { updateThingSubscriptionDate } from "@/data/endpoints/things";
import { outcomeOf } from "@/data/requests/outcome";
import { InstantPicker } from "@/kit/dates/InstantPicker";
import { ActionDialog } from "@/kit/dialogs/ActionDialog";
import { subscriptionDay } from "../shared/subscription-day";
import type { Details, ThingIds } from "./load";

interface Props extends Pick<Details, "record"> {
  ids: ThingIds;
  /** In whose days the date is meant. */
  zone: string;
  onChanged(subscription_start_time: number): void;
}

/** Shown only while it is open, so that it begins with the stored date each time. */
function SubscriptionDialog({ record, ids, zone, onChanged, onClose }: Props & { onClose(): void }) {
  // Until another day is chosen it follows the record, which may be loaded anew behind the dialog.
  const [subscribed_on = record.subscription_start_time || undefined, setDate] = useState<number>();
  const changeSubscriptionDate = () => {
    const { customer_id, application_id, id } = ids;
    return outcomeOf(
      updateThingSubscriptionDate(
        { client_id: customer_id, application_id, thing_id: id },
        { subscription_start_time: subscribed_on! },
      ),
    );
  };
  return (
    <ActionDialog
      icon={<CalendarOutlined />}
      title="Subscription Settings"
      about={record.name ?? String(ids.id)}
      okText="Save"
      cancelText="Close"
      okDisabled={!subscribed_on || subscribed_on === record.subscription_start_time}
      submit={changeSubscriptionDate}
      doneText="Thing subscription date updated"
      onDone={() => onChanged(subscribed_on!)}
      onClose={onClose}
    >
      <div className="thing-subscription">
        <label htmlFor="subscribed_on">Subscribed on</label>
        <InstantPicker
          id="subscribed_on"
          placeholder="Select Date"
          format="DD MMM YYYY"
          showNow={false}
          zone={zone}
          value={subscribed_on}
          onChange={setDate}
        />
        <h3>Logs</h3>
        <p>First data received at {subscriptionDay(record.first_data_recieved, zone)}</p>
      </div>
    </ActionDialog>
  );
}

/** The day on which a thing's subscription began, and the way to set it. */
export function SubscriptionDate(props: Props) {
  const [isOpen, setOpen] = useState(false);
  return (
    <>
      <button type="button" className="klvr-button-link" onClick={() => setOpen(true)}>
        {subscriptionDay(props.record.subscription_start_time, props.zone)}{" "}
        <CalendarOutlined aria-label="Change" />
      </button>
      {isOpen && <SubscriptionDialog {...props} onClose={() => setOpen(false)} />}
    </>
  );
}
