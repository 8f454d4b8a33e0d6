import { type ReactNode, Suspense } from "react";
import { type GuardProps, PartGuard } from "./PartGuard";

interface Props extends GuardProps {
  /** Stands there until the code comes. */
  waiting?: ReactNode;
}

/** A part whose code comes when it is first shown. If that fails, what stands around it stays: it may be a form. */
export const LazyPart = ({ waiting, children, ...guard }: Props) => (
  <PartGuard {...guard}>
    <Suspense fallback={waiting}>{children}</Suspense>
  </PartGuard>
);
