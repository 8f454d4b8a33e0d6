import { AntInputNumber } from "@/kit/controls/AntInputNumber";
import { InstantPicker } from "@/kit/dates/InstantPicker";
import { notifyUser } from "@/kit/feedback/notify-user";
import type { Job } from "@/kit/feedback/Sending";
import { CheckedField } from "@/kit/forms/CheckedField";
import type { Edited } from "@/kit/forms/Editing";
import { FormDrawer } from "@/kit/forms/FormDrawer";
import { RecordDrawer } from "@/kit/forms/RecordDrawer";
import { Facts } from "@/kit/text/Facts";
import { type Catalogue, partyOf, typeNameOf } from "./catalogue";
import type { Row } from "./fields";
import { addDevices, getStored } from "./list";

interface Props {
  client_id: number;
  row: Row;
  catalogue: Catalogue;
  onDone(): void;
  onClose(): void;
}

interface Draft {
  billed: string;
  count: number | null;
  time?: number;
}

const frame = { title: "Add Devices", width: 400 };

/** The number is added to those that are billed by then: after a lost answer it would be so twice. */
const draftOf = (stored?: Row): Draft => ({ billed: String(stored?.max_things ?? "-"), count: null });

function DevicesForm({ row, catalogue, edited, ...drawer }: Props & { edited: Edited<Row, Draft> }) {
  const { draft, change, save } = edited;
  const { billed, count, time } = draft;
  const addDevicesToSubscription: Job = async (endIfLeft) => {
    const entities = { count: Number(count), time: Number(time) };
    const outcome = await save(() => addDevices(row, entities), endIfLeft);
    if (outcome.kind === "done")
      notifyUser("success", outcome.reply.message || "Devices added successfully.");
    return outcome;
  };
  return (
    <FormDrawer
      {...frame}
      {...drawer}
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
          ["Billed Things", billed],
        ]}
      />
      <CheckedField
        label="Number of Devices *"
        value={count}
        error={count === null && "Please enter a number"}
      >
        <AntInputNumber
          min={1}
          precision={0}
          inputMode="numeric"
          value={count}
          onChange={(typed) => change({ count: typed })}
        />
      </CheckedField>
      <CheckedField label="Billed From *" value={time} error={time === undefined && "Please select a date"}>
        <InstantPicker format="DD MMM YYYY" value={time} onChange={(day) => change({ time: day })} />
      </CheckedField>
    </FormDrawer>
  );
}

export const AddDevicesDrawer = (props: Props) => (
  <RecordDrawer
    {...frame}
    ask={() => getStored("subscription", props.client_id, props.row)}
    draftOf={draftOf}
    together={({ billed, count }) => ({ "Billed Things": billed, "Number of Devices": String(count) })}
    onClose={props.onClose}
  >
    {(edited) => <DevicesForm {...props} edited={edited} />}
  </RecordDrawer>
);
