import { withReason, type Failure } from "@/data/requests/outcome";
import { NetworkReturn } from "@/kit/feedback/NetworkReturn";

interface Props {
  /** What failed, in the user's words. */
  message: string;
  failure: Failure;
  onRetry(): void;
}

/** One figure is missing from a section that has all its others. */
export const Missing = ({ message, failure, onRetry }: Props) => (
  <p className="generator-missing" role="alert">
    {withReason(message, failure)}{" "}
    {failure.kind !== "refused" && (
      <>
        <button type="button" className="klvr-button-link" onClick={onRetry}>
          Try again
        </button>
        <NetworkReturn onReturn={onRetry} />
      </>
    )}
  </p>
);
