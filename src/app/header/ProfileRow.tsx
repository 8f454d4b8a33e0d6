import { useEffect, type ReactNode } from "react";
import { AntButton } from "@/kit/controls/AntButton";
import { AntTag } from "@/kit/controls/AntTag";

interface Props {
  label: string;
  value?: string;
  /** Nothing for what needs no verification. */
  isVerified?: boolean;
  onEdit?: () => void;
  /** For what the platform has, but nobody has confirmed. */
  onVerify?: () => void;
  fieldId?: string;
  /** In place of the value while it is changed. */
  children?: ReactNode;
}

export function ProfileRow({ label, value, isVerified, onEdit, onVerify, fieldId, children }: Props) {
  // Whoever presses "Edit" wants to type.
  useEffect(() => {
    if (fieldId) document.getElementById(fieldId)?.focus();
  }, [fieldId]);
  return (
    <div className="profile-row">
      <div className="profile-label">
        <label htmlFor={fieldId}>{label}</label>
        {isVerified && <AntTag color="success">Verified</AntTag>}
      </div>
      {children ?? (
        <div className="profile-value">
          <span>{value || "–"}</span>
          {value && isVerified === false && (
            <AntButton type="link" onClick={onVerify}>
              Verify Now
            </AntButton>
          )}
          <AntButton type="text" aria-label={`Edit ${label}`} onClick={onEdit}>
            Edit
          </AntButton>
        </div>
      )}
    </div>
  );
}
