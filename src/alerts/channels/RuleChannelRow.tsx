import type { UserAlertRule } from "@/data/records";
import { AntSwitch } from "@/kit/controls/AntSwitch";
import type { RuleTemplateItem } from "../records/rules";
import { type Channel, isFixed, isOn } from "./entries";
import type { ChannelScope } from "./scopes";

interface Props {
  scope: ChannelScope;
  rule: RuleTemplateItem;
  record?: UserAlertRule;
  /** The channel whose change is on its way. The others wait: each change sends all four. */
  busy?: Channel["key"];
  /** The record may be out of date: a bulk change is on its way, or the records are asked for again. */
  waits: boolean;
  onSwitch(channel: Channel, isOn: boolean): void;
}

export function RuleChannelRow({ scope, rule, record, busy, waits, onSwitch }: Props) {
  const name = scope.nameOf(rule);
  return (
    <div className="channel-row">
      <h3>{name}</h3>
      <div className="channel-switches">
        {scope.channels.map((channel) => {
          const { key, label } = channel;
          // An empty place keeps the other switches in their columns.
          if (scope.hides(rule, record, key)) return <span key={key} />;
          return (
            <label key={key} className={isOn(record, key) ? "active-alert" : "inactive-alert"}>
              {label}
              <AntSwitch
                aria-label={`${label} for ${name}`}
                checked={isOn(record, key)}
                loading={busy === key}
                disabled={!scope.mayEdit || isFixed(record, key) || busy !== undefined || waits}
                onChange={(value) => onSwitch(channel, value)}
              />
            </label>
          );
        })}
      </div>
    </div>
  );
}
