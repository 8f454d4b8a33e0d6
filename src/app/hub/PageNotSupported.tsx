import type { ReactNode } from "react";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";

interface Props {
  message?: string;
  /** A way on, below the message. */
  children?: ReactNode;
}

/** Stands in place of a page that the hub can't show, and says why. */
export const PageNotSupported = ({ message = "Page not supported !", children }: Props) => (
  <NoDataComponent text={message} height="60vh">
    {children}
  </NoDataComponent>
);
