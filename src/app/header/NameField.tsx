import { useState } from "react";
import { AntButton } from "@/kit/controls/AntButton";
import { AntInput } from "@/kit/controls/AntInput";
import { ProfileRow } from "./ProfileRow";

interface Props {
  name: string;
  /** Tells whether the name has been saved. */
  onSave(name: string): Promise<boolean>;
}

export function NameField({ name, onSave }: Props) {
  const [typed, setTyped] = useState<string>();
  const [isSaving, setIsSaving] = useState(false);

  if (typed === undefined) return <ProfileRow label="Name" value={name} onEdit={() => setTyped(name)} />;

  const save = async () => {
    if (isSaving || !typed.trim()) return;
    setIsSaving(true);
    if (await onSave(typed.trim())) setTyped(undefined);
    setIsSaving(false);
  };
  return (
    <ProfileRow label="Name" fieldId="profile-name">
      <AntInput
        id="profile-name"
        autoComplete="name"
        value={typed}
        onChange={(event) => setTyped(event.target.value)}
        onPressEnter={save}
      />
      <div className="profile-actions">
        <AntButton onClick={() => setTyped(undefined)}>Cancel</AntButton>
        <AntButton type="primary" loading={isSaving} disabled={!typed.trim()} onClick={save}>
          Save
        </AntButton>
      </div>
    </ProfileRow>
  );
}
