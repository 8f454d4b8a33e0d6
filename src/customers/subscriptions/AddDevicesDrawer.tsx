import { useState } from "react";
import { addSubscriptionDevices } from "@/data/endpoints/subscriptions";
import { outcomeOf } from "@/data/requests/outcome";
import { AntInputNumber } from "@/kit/controls/AntInputNumber";
import { InstantPicker } from "@/kit/dates/InstantPicker";
import { notifyUser } from "@/kit/feedback/notify-user";
import { CheckedField } from "@/kit/forms/CheckedField";
import { FormDrawer } from "@/kit/forms/FormDrawer";
import { Facts } from "@/kit/text/Facts";
import { type Catalogue, partyOf, typeNameOf } from "./catalogue";
import type { Row } from "./fields";

interface Props {
  row: Row;
  catalogue: Catalogue;
  onDone(): void;
  onClose(): void;
}

export function AddDevicesDrawer({ row, catalogue, ...drawer }: Props) {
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
      {/* The list behind may have moved between looking and pressing. */}
      <Facts
        facts={[
          ["Owner", partyOf(catalogue, row.owner_id)],
          ["End Customer", partyOf(catalogue, row.end_customer_id)],
          ["Thing Type", typeNameOf(catalogue, row)],
        ]}
      />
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
