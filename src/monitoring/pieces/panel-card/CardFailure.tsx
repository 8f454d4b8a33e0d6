import { FailedNotice } from "@/kit/feedback/FailedNotice";

/** Each part that lacks something says so in its place; this asks for all of them once more. */
export const CardFailure = ({ onRetry }: { onRetry?(): void }) =>
  onRetry ? <FailedNotice isLine message="Some details could not be loaded." onRetry={onRetry} /> : null;
