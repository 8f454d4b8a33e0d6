import { AntSwitch } from "@/kit/controls/AntSwitch";
import { showsCondition } from "../records/condition";
import { ActiveTag } from "./parts";
import { type EditorProps, RuleExpressionEditor } from "./RuleExpressionEditor";

/** What a row waits for. */
export type RowWork = "switch" | "save" | "delete";

interface Props extends Omit<EditorProps, "readOnly" | "isSaving"> {
  name: string;
  isLocked: boolean;
  work?: RowWork;
  onSwitch(isOn: boolean): void;
}

export const RuleTemplateRow = ({ name, isLocked, work, onSwitch, ...editor }: Props) => (
  <div className="rule-row">
    <div className="rule-row-head">
      <h3>{name}</h3>
      <ActiveTag isActive={editor.rule.is_active} />
      <AntSwitch
        aria-label={name}
        checked={Boolean(editor.rule.is_active)}
        loading={work === "switch"}
        disabled={isLocked || work !== undefined}
        onChange={(isOn) => onSwitch(isOn)}
      />
    </div>
    {showsCondition(editor.rule) && (
      <RuleExpressionEditor {...editor} readOnly={isLocked || work === "switch"} isSaving={work === "save"} />
    )}
  </div>
);
