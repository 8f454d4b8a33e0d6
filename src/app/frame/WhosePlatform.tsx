import { useState } from "react";
import CloseOutlined from "@ant-design/icons/CloseOutlined";
import { clientSlugOf } from "../base-name";
import type { AccessState } from "../access/state";

/** The sign-in decides whose platform opens, also where the address names the entry of another customer. */
export function WhosePlatform({ client_id, client_name }: Pick<AccessState, "client_id" | "client_name">) {
  const [isRead, setIsRead] = useState(false);
  const addressed = Number(clientSlugOf(globalThis.location.pathname));
  if (isRead || !addressed || addressed === Number(client_id)) return null;
  return (
    <section className="frame-notice" aria-label="Platform">
      <span>{`This is the platform of ${client_name}, not that of the customer in the address.`}</span>
      <button type="button" className="klvr-button" aria-label="Close" onClick={() => setIsRead(true)}>
        <CloseOutlined />
      </button>
    </section>
  );
}
