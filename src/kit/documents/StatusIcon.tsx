import CheckCircleFilled from "@ant-design/icons/CheckCircleFilled";
import ExclamationCircleFilled from "@ant-design/icons/ExclamationCircleFilled";
import { APPROVED, REJECTED } from "@/data/identity-documents";
import "./documents.css";

interface Props {
  visible: boolean;
  is_verified?: number;
  showText?: boolean;
}

/** Whether a document or a contact has been checked. */
export function StatusIcon({ visible, is_verified, showText }: Props) {
  if (!visible) return null;
  const isVerified = is_verified === APPROVED;
  const text = isVerified ? "verified" : is_verified === REJECTED ? "Rejected" : "Unverified";
  const Mark = isVerified ? CheckCircleFilled : ExclamationCircleFilled;
  if (!showText)
    return <Mark className={isVerified ? "review-mark verified" : "review-mark"} aria-label={text} />;
  return (
    <span className={`review-text ${text.toLowerCase()}`}>
      {isVerified && <Mark aria-hidden />} {text}
    </span>
  );
}
