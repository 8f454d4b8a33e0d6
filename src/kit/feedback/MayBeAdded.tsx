import { NewWindowLink } from "@/kit/controls/NewWindowLink";
import { FailedNotice } from "./FailedNotice";

interface Props {
  /** Why the last change may have been made all the same, as `Sending` says it. */
  doubt?: string;
  listPath: string;
}

/** The button can be pressed all down the form, and so from far above the notice. */
const bringIntoSight = (notice: Element | null) => notice?.scrollIntoView({ block: "center" });

/** Stands beside the button of a form that fills a page, until the next attempt: who presses again unaware would add twice. */
export const MayBeAdded = ({ doubt, listPath }: Props) =>
  doubt && (
    <div ref={bringIntoSight}>
      <FailedNotice isLine message={doubt}>
        {/* If nothing was added, the form is needed again. */}
        <NewWindowLink className="klvr-button" to={listPath}>
          See the list
        </NewWindowLink>
      </FailedNotice>
    </div>
  );
