import type { Failure } from "@/data/requests/outcome";
import { FailedNotice } from "@/kit/feedback/FailedNotice";

/** Each part that lacks something says so in its place; this asks for all of them once more. */
export const CardFailure = ({ failure, onRetry }: { failure?: Failure; onRetry?(): void }) =>
  failure ? (
    <FailedNotice
      isLine
      message="Some details could not be loaded."
      failure={failure}
      onRetry={onRetry}
      onReturn={onRetry}
    />
  ) : null;
