import { Button } from "antd";
import "./FailedNotice.css";

interface Props {
  /** What failed, in the user's words. */
  message: string;
  onRetry?: () => void;
}

/** The failed state of a page or of one part of it. */
export function FailedNotice({ message, onRetry }: Props) {
  return (
    <div className="klvr-failed-notice" role="alert">
      <p>{message}</p>
      {onRetry && <Button onClick={onRetry}>Try again</Button>}
    </div>
  );
}
