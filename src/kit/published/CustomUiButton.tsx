import type { ReactNode } from "react";
import PlusOutlined from "@ant-design/icons/PlusOutlined";
import type { DropdownProps } from "antd";
import { classes } from "@/kit/controls/classes";
import { AntDropdown } from "./AntDropdown";
import { optimizable } from "./optimizable";
import "./CustomUiButton.css";

interface Props {
  /** Names the action for those who can't see its icon. */
  button_text?: string;
  custom_icon?: ReactNode;
  onCustomUiButtonClick?: () => void;
  is_disabled?: boolean;
  /** Several actions: the icon opens `overlay`. */
  isMultiple?: boolean;
  overlay?: ReactNode;
  placement?: DropdownProps["placement"];
}

function ActionButton({ button_text, custom_icon = <PlusOutlined />, is_disabled, ...props }: Props) {
  const { onCustomUiButtonClick, isMultiple, overlay, placement = "bottomLeft" } = props;
  const opensMenu = isMultiple && !is_disabled;
  const button = (
    <button
      type="button"
      className="btn-inner-container"
      aria-label={button_text || "More actions"}
      title={button_text}
      disabled={is_disabled}
      onClick={opensMenu ? undefined : onCustomUiButtonClick}
    >
      <span className="new-custom-button">{custom_icon}</span>
    </button>
  );
  return (
    <div
      className={classes(
        "btn-outer-container",
        opensMenu && "add-btn-multi",
        is_disabled && "btn-outer-container-disable",
      )}
    >
      {opensMenu ? (
        <AntDropdown
          overlay={overlay}
          overlayClassName="custom-ui-btn-dropdown"
          placement={placement}
          trigger={["click"]}
        >
          {button}
        </AntDropdown>
      ) : (
        button
      )}
    </div>
  );
}

/** The round button of a page's main action, at the upper right of its place. */
export const CustomUiButton = optimizable(ActionButton);
