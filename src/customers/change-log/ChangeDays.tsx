import type { ChangeLogEntry } from "@/data/records";
import { formatTime } from "@/data/time";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { lookOf } from "./activities";
import { daysOfChanges, piecesOf, type ShownEntry } from "./entries";

function Change({ entry }: { entry: ShownEntry }) {
  const { colour, Icon } = lookOf(entry.activity);
  return (
    <li>
      <time>{formatTime(entry.req_timestamp, "hh:mm A")}</time>
      <div className="change-log-box" style={{ background: colour }}>
        {Icon && <Icon aria-hidden />}
        <p>
          {piecesOf(entry.display_message).map((piece, place) =>
            // oxlint-disable-next-line react/no-array-index-key -- the pieces of one text never move
            place % 2 ? <strong key={place}>{piece}</strong> : piece,
          )}
        </p>
      </div>
    </li>
  );
}

/** A timeline for each day. */
export function ChangeDays({ entries }: { entries?: ChangeLogEntry[] }) {
  const days = daysOfChanges(entries);
  if (days.length === 0) return <NoDataComponent text="No change logs to show" />;
  return days.map(([heading, changes]) => (
    <section key={heading} className="change-log-day">
      <h3>{heading}</h3>
      <ol>
        {changes.map((entry, place) => (
          // oxlint-disable-next-line react/no-array-index-key -- entries have no id
          <Change key={place} entry={entry} />
        ))}
      </ol>
    </section>
  ));
}
