import { useEffect, useRef, useState } from "react";
import DeleteOutlined from "@ant-design/icons/DeleteOutlined";
import PlusOutlined from "@ant-design/icons/PlusOutlined";
import type { AlertRule } from "@/data/records";
import { AntButton } from "@/kit/controls/AntButton";
import { AntInput } from "@/kit/controls/AntInput";
import { AntSwitch } from "@/kit/controls/AntSwitch";
import { askFirst } from "@/kit/feedback/ask-first";
import { showsCondition } from "../records/condition";
import { displayName, type RuleTemplateItem } from "../records/rules";
import { ActiveTag } from "../rules/parts";
import type { RowWork } from "../rules/RuleTemplateRow";
import { addNewAlert, type Chain, deleteRule, isSaved, MOST_PRE_ALERTS, renameGroup, setDue } from "./chain";
import { MaintenanceExpressionEditor } from "./MaintenanceExpressionEditor";
import "./maintenance.css";

interface Props {
  thing_name: string;
  rule: RuleTemplateItem;
  isDisabled: boolean;
  /** There is room for adding and deleting. */
  isWide: boolean;
  work?: RowWork;
  onEdit(step: (chain: Chain) => Chain): void;
  onSwitch(isOn: boolean): void;
  /** Missing while the group can't be deleted. */
  onDelete?(endIfLeft: () => void): Promise<unknown>;
}

/** One maintenance step with its pre-alerts. */
export function MaintenanceRuleRow({ thing_name, rule, isDisabled, isWide, work, onEdit, ...on }: Props) {
  const [typedName, setTypedName] = useState<string>();
  const root = useRef<HTMLDivElement>(null);
  const isNew = !isSaved(rule);
  useEffect(() => {
    if (isNew) root.current?.scrollIntoView({ behavior: "smooth", block: "center" });
  }, [isNew]);

  const { pre_rules = [] } = rule;
  const name = displayName(rule);
  const disabled = isDisabled || work !== undefined;
  const line = (one: AlertRule, number?: number) => (
    <MaintenanceExpressionEditor
      key={one.id}
      rule={one}
      name={name}
      number={number}
      disabled={disabled}
      onChange={(due) => onEdit((chain) => setDue(chain, one.id, due))}
      onRemove={number ? () => onEdit((chain) => deleteRule(chain, one)) : undefined}
    />
  );

  const askToDelete = () =>
    askFirst({
      icon: <DeleteOutlined />,
      title: "Confirmation",
      about: thing_name,
      content: (
        <p>
          Are you sure to delete the rule - <i>{name}</i> ?
        </p>
      ),
      okText: "Delete",
      isDangerous: true,
      onOk: (endIfLeft) => on.onDelete?.(endIfLeft),
    });

  return (
    <div ref={root} className="rule-row maintenance-row">
      <div className="rule-row-head">
        <AntInput
          className="maintenance-name"
          aria-label="Maintenance name"
          value={typedName ?? name}
          disabled={disabled}
          onChange={({ target: { value } }) => {
            setTypedName(value);
            onEdit((chain) => renameGroup(chain, rule, value));
          }}
          onBlur={() => setTypedName(undefined)}
        />
        <ActiveTag isActive={rule.is_active} />
        {!isNew && isWide && (
          <AntButton
            type="text"
            danger
            aria-label={`Delete ${name}`}
            icon={<DeleteOutlined />}
            loading={work === "delete"}
            disabled={disabled || !on.onDelete}
            onClick={askToDelete}
          />
        )}
        {!isNew && (
          <AntSwitch
            aria-label={name}
            checked={Boolean(rule.is_active)}
            loading={work === "switch"}
            disabled={disabled}
            onChange={(isOn) => on.onSwitch(isOn)}
          />
        )}
      </div>
      {showsCondition(rule) && (
        <>
          {line(rule)}
          {pre_rules.map((one, index) => line(one, index + 1))}
          {isWide && !disabled && pre_rules.length < MOST_PRE_ALERTS && (
            <button
              type="button"
              className="klvr-button-link"
              onClick={() => onEdit((chain) => addNewAlert(chain, rule.id))}
            >
              <PlusOutlined aria-hidden /> Add new pre alert
            </button>
          )}
        </>
      )}
    </div>
  );
}
