import { type ReactNode, useId } from "react";
import CloseCircleOutlined from "@ant-design/icons/CloseCircleOutlined";
import DownOutlined from "@ant-design/icons/DownOutlined";
import { Button, Switch } from "antd";
import { AntDropdown } from "@/kit/controls/AntDropdown";
import "./SelectionBar.css";

export interface SelectionAction {
  label: string;
  icon?: ReactNode;
  /** False: it makes no sense for these rows, and is left out. */
  shown?: boolean;
  /** False: this user may not, and it is greyed. */
  allowed?: boolean;
  run?(): void;
  /** A menu in place of `run`. */
  choices?: readonly { label: string; run(): void }[];
}

interface Props {
  count: number;
  /** Follows the count: "Devices Selected". */
  text: string;
  onlySelected: boolean;
  onOnlySelected(isOn: boolean): void;
  onDeselect(): void;
  actions: readonly SelectionAction[];
}

function Action({ label, icon, allowed = true, run, choices }: SelectionAction) {
  const button = (
    <Button icon={icon && <span aria-hidden>{icon}</span>} disabled={!allowed} onClick={() => run?.()}>
      {label}
      {choices && <DownOutlined aria-hidden />}
    </Button>
  );
  if (!choices) return button;
  const items = choices.map(({ label }) => ({ key: label, label }));
  const choose = (key: string) => choices.find(({ label }) => label === key)?.run();
  return (
    <AntDropdown menu={{ items, onClick: ({ key }) => choose(key) }} trigger={["click"]} disabled={!allowed}>
      {button}
    </AntDropdown>
  );
}

/** What can be done with the ticked rows of a list; nothing while none is ticked. */
export function SelectionBar({ count, text, onlySelected, onOnlySelected, onDeselect, actions }: Props) {
  const switchId = useId();
  if (count === 0) return null;
  return (
    <section className="selection-bar" aria-label="Selection">
      <strong>{`${count} ${text}`}</strong>
      <label htmlFor={switchId}>
        <Switch id={switchId} size="small" checked={onlySelected} onChange={(isOn) => onOnlySelected(isOn)} />
        Show Selected Only
      </label>
      <button type="button" className="klvr-button-link" onClick={onDeselect}>
        <CloseCircleOutlined aria-hidden /> Deselect All
      </button>
      <div className="selection-bar-actions">
        {actions.map((action) => action.shown !== false && <Action key={action.label} {...action} />)}
      </div>
    </section>
  );
}
