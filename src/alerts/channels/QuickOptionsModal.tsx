import { useState } from "react";
import { isEmptyObject } from "es-toolkit";
import { updateUserAlertRules } from "@/data/endpoints/alerts";
import type { Thing } from "@/data/records";
import type { ClientApplication } from "@/data/requests/endpoint";
import { AntRadioGroup } from "@/kit/controls/AntRadioGroup";
import { QuickOptionsFrame } from "../QuickOptionsFrame";
import { ALL_RULES } from "../records/rules";
import { replyToChange } from "../reply-to-change";
import type { Channel } from "./entries";

interface Props {
  of: ClientApplication;
  things: readonly Thing[];
  channels: Channel[];
  onClose(): void;
}

const ways = [
  { value: true, label: "Activate" },
  { value: false, label: "Deactivate" },
];

/** Sets channels for all users and things; one without a choice stays as each user has it. */
export function QuickOptionsModal({ of, things, channels, onClose }: Props) {
  const [flags, setFlags] = useState<Partial<Record<`is_${Channel["key"]}`, boolean>>>({});
  const everything = { ...of, user_id: "all", entity: "things", entity_id: "all" } as const;
  const entry = { id: ALL_RULES, is_assigned: true, ...flags };
  const isChosen: boolean = !isEmptyObject(flags);
  const apply = () =>
    isChosen ? replyToChange(updateUserAlertRules(everything, { alert_rules: [entry] })) : undefined;
  return (
    <QuickOptionsFrame {...{ things, apply, onClose }} nothingChosen="Please select an option.">
      <div className="alert-quick-line">
        <strong>Alerts for all Users for assigned Things</strong>
        {isChosen && (
          <button type="button" className="klvr-button-link" onClick={() => setFlags({})}>
            Reset
          </button>
        )}
      </div>
      {channels.map(({ key, forAll }) => (
        <div key={key} className="alert-quick-channel">
          {forAll}
          <AntRadioGroup
            name={key}
            aria-label={forAll}
            options={ways}
            value={flags[`is_${key}`]}
            onChange={({ target }) => setFlags({ ...flags, [`is_${key}`]: target.value as boolean })}
          />
        </div>
      ))}
    </QuickOptionsFrame>
  );
}
