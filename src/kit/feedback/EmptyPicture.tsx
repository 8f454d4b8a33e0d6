import type { ReactNode } from "react";
import "./EmptyPicture.css";

/** An icon as the picture of an empty place. */
export const EmptyPicture = ({ children }: { children: ReactNode }) => (
  <span className="klvr-empty-picture" aria-hidden="true">
    {children}
  </span>
);
