import { useState } from "react";
import EditOutlined from "@ant-design/icons/EditOutlined";
import { AntButton } from "@/kit/controls/AntButton";
import { classes } from "@/kit/controls/classes";
import { InstantPicker } from "@/kit/dates/InstantPicker";
import { DialogFrame } from "@/kit/dialogs/DialogFrame";
import { DAY_PATTERN } from "../details/figures";
import { orderZone } from "../rules";
import {
  firstDayOffered,
  getPrevReading,
  isBeforeStart,
  isDayRefused,
  type ManualRunhours,
  type Meter,
  timeOfDay,
} from "./readings";
import { RunhourEntry, type Entry } from "./RunhourEntry";

export interface FormProps {
  meter: Meter;
  runhours: ManualRunhours;
  onSaved(): void;
}

export const SaveOrCancel = ({ entry, onCancel }: { entry: Entry; onCancel(): void }) => (
  <>
    <AntButton type="link" loading={entry.isBusy} onClick={entry.save}>
      Save
    </AntButton>
    <AntButton type="link" disabled={entry.isHeld} onClick={onCancel}>
      Cancel
    </AntButton>
  </>
);

/** The meter at the start of the order: entered once, and corrected in place. */
export function StartReading({ meter, runhours, onSaved }: FormProps) {
  const [isEditing, setEditing] = useState(false);
  const { start_runhour, start_runhour_id: id, start_default_runhour } = runhours;
  const place = { time: Number(meter.order.start_date), is_start: true };
  const isEarly = isBeforeStart(meter.order);
  if (start_runhour === undefined) {
    const label = "Enter starting Runhour";
    return (
      <RunhourEntry
        key="new"
        {...{ meter, place, label, onSaved }}
        initial={start_default_runhour}
        doneText="Runhour added"
      >
        {({ input, isBusy, save }) => (
          <div className="runhour-line">
            <span>{label}</span>
            {input}
            <AntButton type="primary" loading={isBusy} disabled={isEarly} onClick={save}>
              Save
            </AntButton>
          </div>
        )}
      </RunhourEntry>
    );
  }
  const label = "Runhour at the start of Order";
  return (
    <div className={classes("runhour-line", isEditing && "editing")}>
      {/* The dash stays with the words: before the number it would read as a minus. */}
      <span>{label}&nbsp;-</span>
      {isEditing ? (
        <RunhourEntry
          meter={meter}
          place={{ ...place, id }}
          label={label}
          initial={start_runhour}
          doneText="Start runhour edited"
          onSaved={() => {
            setEditing(false);
            onSaved();
          }}
        >
          {(entry) => (
            <span>
              {entry.input}
              <SaveOrCancel entry={entry} onCancel={() => setEditing(false)} />
            </span>
          )}
        </RunhourEntry>
      ) : (
        <strong>{start_runhour} Hrs</strong>
      )}
      {!isEditing && !isEarly && (
        <AntButton
          type="text"
          aria-label="Edit the start runhour"
          icon={<EditOutlined />}
          onClick={() => setEditing(true)}
        />
      )}
    </div>
  );
}

/** A further reading. With `onClose` it is the phone's dialog, which a good save closes. */
export function RunhourEntryForm({ meter, runhours, onSaved, onClose }: FormProps & { onClose?(): void }) {
  const { order } = meter;
  const [time, setTime] = useState(() => firstDayOffered(order));
  const label = onClose ? "Runhour reading at end" : "Runhour reading at End";
  const previous = <small>{getPrevReading(runhours, order)}</small>;
  const fields = ({ input, isBusy, save }: Entry) => (
    <div className="runhour-fields">
      <div>
        <span>Date</span>
        <InstantPicker
          aria-label="Date"
          placeholder="Select date"
          format={DAY_PATTERN}
          zone={orderZone()}
          showNow={false}
          allowClear={false}
          value={time}
          disabledDate={(at) => isDayRefused(order, at)}
          onChange={(at) => at && setTime(timeOfDay(order, at))}
        />
      </div>
      {onClose && previous}
      <div>
        <span>{label}</span>
        {input}
      </div>
      {!onClose && (
        <>
          <AntButton type="primary" loading={isBusy} disabled={!time} onClick={save}>
            Save
          </AntButton>
          {previous}
        </>
      )}
    </div>
  );
  const saved = () => {
    onClose?.();
    onSaved();
  };
  return (
    <RunhourEntry
      meter={meter}
      place={time ? { time } : undefined}
      label={label}
      doneText="Runhour added"
      onSaved={saved}
    >
      {(entry) =>
        onClose ? (
          <DialogFrame
            title="Add Data"
            okText="Save"
            okDisabled={!time}
            onOk={entry.save}
            onClose={onClose}
            isBusy={entry.isBusy}
            isHeld={entry.isHeld}
          >
            {fields(entry)}
          </DialogFrame>
        ) : (
          <section>
            <h3>Add Data</h3>
            {fields(entry)}
          </section>
        )
      }
    </RunhourEntry>
  );
}
