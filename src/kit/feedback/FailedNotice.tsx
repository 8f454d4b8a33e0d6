import { Button } from "antd";
import { classes } from "../controls/classes";
import "./FailedNotice.css";

interface Props {
  /** What failed, in the user's words. */
  message: string;
  onRetry?: () => void;
  /** One line above what is shown without the part that failed. */
  isLine?: boolean;
}

/** The failed state of a page or of one part of it. */
export function FailedNotice({ message, onRetry, isLine }: Props) {
  return (
    <div className={classes("klvr-failed-notice", isLine && "as-line")} role="alert">
      <p>{message}</p>
      {onRetry && <Button onClick={onRetry}>Try again</Button>}
    </div>
  );
}
