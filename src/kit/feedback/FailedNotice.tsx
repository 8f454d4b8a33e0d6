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

const isTyping = () => Boolean(document.activeElement?.matches("input, textarea"));

/** The failed state of a page or of one part of it. It tries again by itself once the network is back. */
export function FailedNotice({ message, failure, onRetry, isLine, children }: Props) {
  const retry = failure?.kind === "refused" ? undefined : onRetry;
  return (
    <div className={classes("klvr-failed-notice", isLine && "as-line")} role="alert">
      <p>{message === undefined ? failure.message : withReason(message, failure)}</p>
      {retry && (
        <>
          <Button onClick={retry}>Try again</Button>
          {/* Below a line there may be a form, which some pages draw anew with its choices. */}
          <NetworkReturn onReturn={() => !(isLine && isTyping()) && retry()} />
        </>
      )}
      {children}
    </div>
  );
}
