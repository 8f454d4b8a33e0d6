import type { ReactNode } from "react";
import { Button } from "antd";
import { type Failure, withReason } from "@/data/requests/outcome";
import { classes } from "../controls/classes";
import { NetworkReturn } from "./NetworkReturn";
import "./FailedNotice.css";

interface Told {
  /** What failed, in the user's words. */
  message: string;
  /** Why: the platform's words follow the message, and what was refused isn't asked for again. */
  failure?: Failure;
}

/** The failure speaks for itself. */
interface Untold {
  message?: undefined;
  failure: Failure;
}

type Props = (Told | Untold) & {
  onRetry?: () => void;
  /** One line above what is shown without the part that failed. */
  isLine?: boolean;
  /** Another way on. */
  children?: ReactNode;
};

/**
 * The failed state of a page or of one part of it. In place of that, it tries again by itself once the network
 * is back. A line leaves this to the user: below it there may be a form, which some pages draw anew.
 */
export function FailedNotice({ message, failure, onRetry, isLine, children }: Props) {
  const retry = failure?.kind === "refused" ? undefined : onRetry;
  return (
    <div className={classes("klvr-failed-notice", isLine && "as-line")} role="alert">
      <p>{message === undefined ? failure.message : withReason(message, failure)}</p>
      {retry && (
        <>
          <Button onClick={retry}>Try again</Button>
          {!isLine && <NetworkReturn onReturn={retry} />}
        </>
      )}
      {children}
    </div>
  );
}
