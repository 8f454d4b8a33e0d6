import { type ReactNode, useRef, useState } from "react";
import { Button } from "antd";
import { type Failure, withReason } from "@/data/requests/outcome";
import { classes } from "../controls/classes";
import { askFirst } from "./ask-first";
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
  /** The button shows that it is at work until what this returns has ended. */
  onRetry?: () => unknown;
  /**
   * The same without a sign of it, once the network is back. In place of what failed `onRetry` does; a line tries
   * nothing by itself without this, since some pages draw a form anew with what they load.
   */
  onReturn?: () => void;
  /** Trying again loads the whole application anew. What lacks only a part of its page never does so by itself. */
  reloads?: "page" | "part";
  /** One line above what is shown without the part that failed. */
  isLine?: boolean;
  /** Another way on. */
  children?: ReactNode;
};

const inSight = (selector: string) =>
  [...document.querySelectorAll(selector)].filter((element) => element.getClientRects().length > 0);

const reload = () => globalThis.location.reload();

/** Whether a form stands there, or lies over the notice. */
function mayCostEntries(notice: Element | null) {
  const onTop = inSight('[role="dialog"]').at(-1);
  return inSight(".ant-form-item").length > 0 || (onTop !== undefined && !onTop.contains(notice));
}

/** The failed state of a page or of one part of it. */
export function FailedNotice({ message, failure, onRetry, onReturn, reloads, isLine, children }: Props) {
  const notice = useRef<HTMLDivElement>(null);
  const retry = failure?.kind === "refused" ? undefined : reloads ? reload : onRetry;
  const byItself = onReturn ?? (isLine || reloads === "part" ? undefined : retry);
  const costsEntries = () => mayCostEntries(notice.current);
  const [isTrying, setIsTrying] = useState(false);
  const tryAgain = async () => {
    setIsTrying(true);
    await Promise.resolve(retry?.()).finally(() => setIsTrying(false));
  };
  const press = () => {
    if (!reloads || !costsEntries()) return void tryAgain();
    askFirst({
      title: "Load the application anew?",
      about: null,
      content: "What has been entered and not saved is lost.",
      okText: "Yes",
      cancelText: "No",
      isDangerous: true,
      onOk: reload,
    });
  };
  return (
    <div ref={notice} className={classes("klvr-failed-notice", isLine && "as-line")} role="alert">
      <p>{message === undefined ? failure.message : withReason(message, failure)}</p>
      {retry && (
        <>
          <Button aria-label="Try again" loading={isTrying} onClick={press}>
            Try again
          </Button>
          {byItself && <NetworkReturn onReturn={byItself} waits={reloads && costsEntries} />}
        </>
      )}
      {children}
    </div>
  );
}
