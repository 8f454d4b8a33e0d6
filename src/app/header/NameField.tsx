import { useState } from "react";
import { AntButton } from "@/kit/controls/AntButton";
import { AntInput } from "@/kit/controls/AntInput";
import { HeldFields } from "@/kit/feedback/HeldFields";
import { type Job, Sending } from "@/kit/feedback/Sending";
import { ProfileRow } from "./ProfileRow";

interface Props {
  name: string;
  save(name: string): ReturnType<Job>;
}

export function NameField({ name, save }: Props) {
  const [typed, setTyped] = useState<string>();
  const close = () => setTyped(undefined);

  if (typed === undefined) return <ProfileRow label="Name" value={name} onEdit={() => setTyped(name)} />;

  return (
    <Sending>
      {({ isBusy, isHeld, send }) => {
        const submit = () => {
          const ends = { doneText: "User details updated successfully", onDone: close };
          if (typed.trim()) void send(() => save(typed.trim()), ends);
        };
        return (
          <ProfileRow label="Name" fieldId="profile-name">
            <HeldFields isHeld={isHeld}>
              <AntInput
                id="profile-name"
                autoComplete="name"
                value={typed}
                onChange={(event) => setTyped(event.target.value)}
                onPressEnter={submit}
              />
            </HeldFields>
            <div className="profile-actions">
              <AntButton onClick={close}>Cancel</AntButton>
              <AntButton type="primary" loading={isBusy} disabled={!typed.trim()} onClick={submit}>
                Save
              </AntButton>
            </div>
          </ProfileRow>
        );
      }}
    </Sending>
  );
}
