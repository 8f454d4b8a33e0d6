import type { Failure } from "@/data/requests/outcome";
import { AccessDenied } from "./Asked";
import { FailedNotice } from "./FailedNotice";

interface Props {
  failure: Failure;
  onRetry(): void;
  /** It stands on the page's ground, not in a card. */
  isAlone?: boolean;
}

/** In place of a list that did not come. Asking again doesn't change a refusal. */
export function LoadFailure({ failure, onRetry, isAlone }: Props) {
  if (failure.kind === "refused") return <AccessDenied message={failure.message} />;
  const notice = <FailedNotice failure={failure} onRetry={onRetry} />;
  return isAlone ? <div className="klvr-card">{notice}</div> : notice;
}
