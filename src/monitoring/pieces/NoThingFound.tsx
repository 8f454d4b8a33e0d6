import type { Thing } from "@/data/records";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";

interface Props {
  /** What else there is to see. */
  others: readonly Thing[];
  onChoose(thing_id: number): void;
}

/** For an address that names a thing which isn't there any more: an old bookmark shouldn't end here. */
export const NoThingFound = ({ others: [other], onChoose }: Props) => (
  <div className="no-thing-found">
    <NoDataComponent page_name="thing" text="No Thing Found" />
    {other && (
      <button type="button" className="klvr-button" onClick={() => onChoose(other.id)}>
        Show {other.name}
      </button>
    )}
  </div>
);
