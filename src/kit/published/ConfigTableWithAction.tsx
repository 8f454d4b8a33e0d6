import { AntButton } from "@/kit/controls/AntButton";
import { KitIcon } from "@/kit/icons/KitIcon";
import { ConfiguredTable, type ConfigTableProps, type TableConfig } from "@/kit/tables/ConfiguredTable";

interface ActionButton {
  show_action_button?: boolean;
  show_action_link?: boolean;
  text?: string;
  primary?: boolean;
  disabled?: boolean;
  icon_type?: string;
}

interface Props<Row extends object> extends ConfigTableProps<Row> {
  actionButton?: ActionButton;
  actionOnClick?: () => void;
  /** In place of the one in `config_data`. */
  scroll?: TableConfig["scroll"];
}

function Action({ actionButton = {}, actionOnClick }: Pick<Props<object>, "actionButton" | "actionOnClick">) {
  const { show_action_button, show_action_link, text, primary, disabled, icon_type } = actionButton;
  const onClick = () => actionOnClick?.();
  if (show_action_button) {
    return (
      <AntButton
        className="normal-button"
        type={primary ? "primary" : "default"}
        disabled={disabled}
        onClick={onClick}
      >
        {text}
      </AntButton>
    );
  }
  return (
    show_action_link && (
      <button type="button" className="klvr-button-link link-button" onClick={onClick}>
        <KitIcon type={icon_type} className="link-icon" /> {text}
      </button>
    )
  );
}

/** A `ConfigTable` below an action; its head stays in view. */
export const ConfigTableWithAction = <Row extends object>({
  actionButton,
  actionOnClick,
  config_data,
  scroll = config_data?.scroll,
  ...table
}: Props<Row>) => (
  <div>
    <Action actionButton={actionButton} actionOnClick={actionOnClick} />
    <ConfiguredTable sticky={Boolean(scroll)} {...table} config_data={{ ...config_data, scroll }} />
  </div>
);
