import { useState } from "react";
import CheckCircleFilled from "@ant-design/icons/CheckCircleFilled";
import CloseCircleFilled from "@ant-design/icons/CloseCircleFilled";
import SendOutlined from "@ant-design/icons/SendOutlined";
import { numberNameOf, type ContactKind } from "@/data/contacts";
import { resendUserInvitation } from "@/data/endpoints/users";
import { outcomeOf } from "@/data/requests/outcome";
import { AntSpin } from "@/kit/controls/AntSpin";
import { onFirstPress } from "@/kit/controls/first-press";
import { tellOutcome } from "@/kit/feedback/notify-user";
import type { CellProps } from "./list-view";

interface Props extends CellProps {
  kind: ContactKind;
  /** "list": an invitation is offered only to somebody who has confirmed nothing. */
  mark?: "list" | "details";
}

function Mark({ row: { id, name, user }, view: { client_id }, kind, mark }: Props) {
  const [isSending, setSending] = useState(false);
  const title = kind === "email" ? "Email" : numberNameOf(client_id);
  const resendLink = async () => {
    setSending(true);
    const outcome = await outcomeOf(resendUserInvitation({ client_id, user_id: id }, { channel: kind }));
    setSending(false);
    tellOutcome(outcome, `Invitation sent successfully: ${name}`);
  };
  if (isSending) return <AntSpin size="small" className="user-mark" />;
  if (kind === "email" ? user.email_verified : user.mobile_verified) {
    return (
      <span className="user-mark is-verified" title={title}>
        <CheckCircleFilled aria-hidden /> Verified
      </span>
    );
  }
  if (mark === "list" && (user.email_verified || user.mobile_verified)) {
    return (
      <span className="user-mark is-unverified" title={title}>
        <CloseCircleFilled aria-hidden /> Unverified
      </span>
    );
  }
  return (
    <button
      type="button"
      className="klvr-button-link user-mark"
      title={title}
      onClick={onFirstPress(resendLink)}
    >
      <SendOutlined aria-hidden /> Resend Verification
    </button>
  );
}

/** A user's address or number, and whether it is confirmed. */
export function ContactLine(props: Props) {
  const value = props.kind === "email" ? props.row.email_id : props.row.phone;
  if (!value) return props.mark === "details" && "-";
  return (
    <div className="user-contact">
      <span>{value}</span>
      {props.mark && <Mark {...props} />}
    </div>
  );
}
