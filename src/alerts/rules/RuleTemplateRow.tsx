import type { AlertRule, RuleData } from "@/data/records";
import { AntSwitch } from "@/kit/controls/AntSwitch";
import { showsCondition } from "../records/condition";
import { ActiveTag } from "./parts";
import { RuleExpressionEditor } from "./RuleExpressionEditor";

/** What a row waits for. */
export type RowWork = "switch" | "save" | "delete";

interface Props {
  rule: AlertRule;
  name: string;
  isPomoRule?: boolean;
  isLocked: boolean;
  work?: RowWork;
  onSwitch(isOn: boolean): void;
  onSave(data: RuleData): Promise<boolean>;
}

export const RuleTemplateRow = ({ rule, name, isPomoRule, isLocked, work, onSwitch, onSave }: Props) => (
  <div className="rule-row">
    <div className="rule-row-head">
      <h3>{name}</h3>
      <ActiveTag isActive={rule.is_active} />
      <AntSwitch
        aria-label={name}
        checked={Boolean(rule.is_active)}
        loading={work === "switch"}
        disabled={isLocked || work !== undefined}
        onChange={(isOn) => onSwitch(isOn)}
      />
    </div>
    {showsCondition(rule) && (
      <RuleExpressionEditor
        rule={rule}
        isPomoRule={isPomoRule}
        readOnly={isLocked || work === "switch"}
        isSaving={work === "save"}
        onSave={onSave}
      />
    )}
  </div>
);
