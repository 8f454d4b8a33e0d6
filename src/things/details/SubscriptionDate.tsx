import { useState } from "react";
import CalendarOutlined from "@ant-design/icons/CalendarOutlined";
import { updateThingSubscriptionDate } from "@/data/endpoints/things";
import { outcomeOf } from "@/data/requests/outcome";
import { dayText } from "@/data/time";
import { InstantPicker } from "@/kit/dates/InstantPicker";
import { AntPasswordModal } from "@/kit/dialogs/AntPasswordModal";
import { tellOutcome } from "@/kit/feedback/notify-user";
import type { Details, ThingIds } from "./load";

interface Props extends Pick<Details, "record"> {
  ids: ThingIds;
  onChanged(subscription_start_time: number): void;
}

/** The day on which a thing's subscription began, and the dialog that sets it. */
export function SubscriptionDate({ record, ids, onChanged }: Props) {
  const [isOpen, setOpen] = useState(false);
  const [isBusy, setBusy] = useState(false);
  const [subscribed_on, setDate] = useState(record.subscription_start_time || undefined);
  const close = () => setOpen(false);
  const changeSubscriptionDate = async (subscription_start_time: number) => {
    setBusy(true);
    const { customer_id, application_id, id } = ids;
    const outcome = await outcomeOf(
      updateThingSubscriptionDate(
        { client_id: customer_id, application_id, thing_id: id },
        { subscription_start_time },
      ),
    );
    setBusy(false);
    if (!tellOutcome(outcome, "Thing subscription date updated")) return;
    close();
    onChanged(subscription_start_time);
  };
  return (
    <>
      <button type="button" className="klvr-button-link" onClick={() => setOpen(true)}>
        {dayText(record.subscription_start_time)} <CalendarOutlined aria-label="Change" />
      </button>
      <AntPasswordModal
        isVisible={isOpen}
        icon={<CalendarOutlined />}
        title="Subscription Settings"
        customBody={
          <div className="thing-subscription">
            <label htmlFor="subscribed_on">Subscribed on</label>
            <InstantPicker
              id="subscribed_on"
              placeholder="Select Date"
              format="DD MMM YYYY"
              showNow={false}
              value={subscribed_on}
              onChange={setDate}
            />
            <h3>Logs</h3>
            <p>First data received at {dayText(record.first_data_recieved)}</p>
          </div>
        }
        okTitle="Save"
        okDisabled={!subscribed_on}
        closeLoading={isBusy}
        onOk={() => changeSubscriptionDate(subscribed_on!)}
        onCancel={close}
        onClose={close}
      />
    </>
  );
}
