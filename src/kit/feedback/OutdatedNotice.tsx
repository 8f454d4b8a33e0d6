import type { Failure } from "@/data/requests/outcome";
import { FailedNotice } from "./FailedNotice";

interface Props {
  /** Of the last attempt; without one there is nothing to say. */
  failure?: Failure;
  onRetry(): unknown;
}

/** Above figures that stay, since newer ones could not be had. */
export const OutdatedNotice = ({ failure, onRetry }: Props) =>
  failure && (
    <FailedNotice
      isLine
      message="These figures could not be refreshed."
      failure={failure}
      onRetry={onRetry}
      onReturn={onRetry}
    />
  );
