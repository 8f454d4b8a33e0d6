import { type ReactNode, useRef } from "react";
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

const inSight = (selector: string) =>
  [...document.querySelectorAll(selector)].filter((element) => element.getClientRects().length > 0);

/** Some pages draw a form anew with what they load: one that stands there, or lies over the notice. */
function mayCostEntries(notice: Element | null) {
  const onTop = inSight('[role="dialog"]').at(-1);
  return inSight(".ant-form-item").length > 0 || (onTop !== undefined && !onTop.contains(notice));
}

/**
 * The failed state of a page or of one part of it. It tries again by itself once the network is back; a line
 * above what is shown waits until no form is open.
 */
export function FailedNotice({ message, failure, onRetry, isLine, children }: Props) {
  const notice = useRef<HTMLDivElement>(null);
  const retry = failure?.kind === "refused" ? undefined : onRetry;
  const waits = isLine ? () => mayCostEntries(notice.current) : undefined;
  return (
    <div ref={notice} className={classes("klvr-failed-notice", isLine && "as-line")} role="alert">
      <p>{message === undefined ? failure.message : withReason(message, failure)}</p>
      {retry && (
        <>
          <Button onClick={retry}>Try again</Button>
          <NetworkReturn onReturn={retry} waits={waits} />
        </>
      )}
      {children}
    </div>
  );
}
