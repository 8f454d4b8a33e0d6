import type { Failure } from "@/data/requests/outcome";
import { AccessDenied } from "@/kit/feedback/Asked";
import { FailedNotice } from "@/kit/feedback/FailedNotice";

/** In place of a list that did not come. Asking again doesn't change a refusal. */
export const LoadFailure = ({ failure, onRetry }: { failure: Failure; onRetry(): void }) =>
  failure.kind === "refused" ? (
    <AccessDenied message={failure.message} />
  ) : (
    <FailedNotice message={failure.message} onRetry={onRetry} />
  );
