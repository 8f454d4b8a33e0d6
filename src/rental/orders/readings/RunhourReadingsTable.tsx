import { useState } from "react";
import type { RunhourReading } from "@/data/records";
import { AntButton } from "@/kit/controls/AntButton";
import { orderDayText } from "../details/figures";
import type { Meter } from "./readings";
import { RunhourEntry } from "./RunhourEntry";
import { SaveOrCancel } from "./RunhourEntryForm";

interface Props {
  meter: Meter;
  readings: readonly RunhourReading[];
  onSaved(): void;
}

const READING = "Runhour Reading";

/** The readings of one cycle; one at a time can be corrected. */
export function RunhourReadingsTable({ meter, readings, onSaved }: Props) {
  const [editing, setEditing] = useState<number>();
  // A phone shows the newest reading alone, which may be another one by now.
  const isEditing = readings.some(({ id }) => id === editing);
  const stop = () => setEditing(undefined);
  const saved = () => {
    stop();
    onSaved();
  };
  return (
    <table className="runhour-table">
      <thead>
        <tr>
          {["Date", READING, "Total Runhour", "Edit"].map((title) => (
            <th key={title}>{title}</th>
          ))}
        </tr>
      </thead>
      <tbody>
        {readings.map(({ id, time, runhour_reading, total_runhour }) => (
          <tr key={id} className="editable-row">
            <td>{orderDayText(time)}</td>
            {id === editing ? (
              <RunhourEntry
                meter={meter}
                place={{ id, time, is_start: false }}
                label={READING}
                initial={runhour_reading}
                doneText="Runhour edited"
                missingText={`Please Input ${READING}!`}
                keepsFraction
                onSaved={saved}
              >
                {(entry) => (
                  <>
                    <td>{entry.input}</td>
                    <td>{total_runhour ?? "-"}</td>
                    <td>
                      <SaveOrCancel entry={entry} onCancel={stop} />
                    </td>
                  </>
                )}
              </RunhourEntry>
            ) : (
              <>
                <td>{runhour_reading ?? "-"}</td>
                <td>{total_runhour ?? "-"}</td>
                <td>
                  <AntButton type="link" disabled={isEditing} onClick={() => setEditing(id)}>
                    Edit
                  </AntButton>
                </td>
              </>
            )}
          </tr>
        ))}
      </tbody>
    </table>
  );
}
