import { useState } from "react";
import { addSubscriptionDevices } from "@/data/endpoints/subscriptions";
import { outcomeOf } from "@/data/requests/outcome";
import { AntInputNumber } from "@/kit/controls/AntInputNumber";
import { InstantPicker } from "@/kit/dates/InstantPicker";
import { notifyUser } from "@/kit/feedback/notify-user";
import { CheckedField } from "@/kit/forms/CheckedField";
import { FormDrawer } from "@/kit/forms/FormDrawer";
import type { Row } from "./fields";

interface Props {
  row: Row;
  onDone(): void;
  onClose(): void;
}

export function AddDevicesDrawer({ row, ...drawer }: Props) {
  const [count, setCount] = useState<number | null>(null);
  const [time, setTime] = useState<number>();
  async function addDevicesToSubscription() {
    const entities = { count: Number(count), time: Number(time) };
    const outcome = await outcomeOf(
      addSubscriptionDevices({ owner_id: row.owner_id!, subscription_id: row.id }, entities),
    );
    if (outcome.kind === "done")
      notifyUser("success", outcome.reply.message || "Devices added successfully.");
    return outcome;
  }
  return (
    <FormDrawer
      {...drawer}
      title="Add Devices"
      width={400}
      okText="Add"
      isIncomplete={count === null || time === undefined}
      submit={addDevicesToSubscription}
    >
      <CheckedField
        label="Number of Devices *"
        value={count}
        error={count === null && "Please enter a number"}
      >
        <AntInputNumber min={1} precision={0} inputMode="numeric" value={count} onChange={setCount} />
      </CheckedField>
      <CheckedField label="Billed From *" value={time} error={time === undefined && "Please select a date"}>
        <InstantPicker format="DD MMM YYYY" value={time} onChange={setTime} />
      </CheckedField>
    </FormDrawer>
  );
}
