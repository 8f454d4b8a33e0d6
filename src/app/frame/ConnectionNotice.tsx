import { useEffect, useState, useSyncExternalStore } from "react";
import DisconnectOutlined from "@ant-design/icons/DisconnectOutlined";
import { isConnectionLost, onOutage } from "@/data/socket";

/** A connection that comes back sooner is not worth a word. */
const WORTH_TELLING = 3000;

/** Tells people that what they see may not be live any more. */
export function ConnectionNotice() {
  const isLost = useSyncExternalStore(onOutage, isConnectionLost);
  const [isShown, setIsShown] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setIsShown(isLost), isLost ? WORTH_TELLING : 0);
    return () => clearTimeout(timer);
  }, [isLost]);

  return (
    <output>
      {isShown && (
        <span className="frame-notice">
          <DisconnectOutlined /> No connection. Values may be out of date.
        </span>
      )}
    </output>
  );
}
