import { addSubscriptionDevices } from "@/data/endpoints/subscriptions";
import { outcomeOf } from "@/data/requests/outcome";
import { AntInputNumber } from "@/kit/controls/AntInputNumber";
import { InstantPicker } from "@/kit/dates/InstantPicker";
import { notifyUser } from "@/kit/feedback/notify-user";
import { FormDrawer, type FormValues } from "@/kit/forms/FormDrawer";
import { FormField } from "@/kit/forms/legacy/FormField";
import type { Row } from "./fields";

interface Props {
  row: Row;
  onDone(): void;
  onClose(): void;
}

export function AddDevicesDrawer({ row, ...drawer }: Props) {
  async function addDevicesToSubscription({ count, time }: FormValues) {
    const entities = { count: Number(count), time: Number(time) };
    const outcome = await outcomeOf(
      addSubscriptionDevices({ owner_id: row.owner_id!, subscription_id: row.id }, entities),
    );
    if (outcome.kind === "done")
      notifyUser("success", outcome.reply.message || "Devices added successfully.");
    return outcome;
  }
  return (
    <FormDrawer {...drawer} title="Add Devices" width={400} okText="Add" submit={addDevicesToSubscription}>
      <FormField
        id="count"
        label="Number of Devices *"
        rules={[{ required: true, message: "Please enter a number" }]}
      >
        <AntInputNumber min={1} precision={0} inputMode="numeric" />
      </FormField>
      <FormField
        id="time"
        label="Billed From *"
        rules={[{ required: true, message: "Please select a date" }]}
      >
        <InstantPicker format="DD MMM YYYY" />
      </FormField>
    </FormDrawer>
  );
}
