import { useRef } from "react";
import MoreOutlined from "@ant-design/icons/MoreOutlined";
import type { MenuProps } from "antd";
import { AntDropdown } from "@/kit/controls/AntDropdown";
import { classes } from "@/kit/controls/classes";

interface Props {
  /** Says whose menu it is: "Actions for Pump 3". */
  label: string;
  items: MenuProps["items"];
  /** For items that have no `onClick` of their own. */
  onChoose?(key: string): void;
  /** Greyed; the label then says why, also as a tooltip. */
  disabled?: boolean;
  /** Where it stands among buttons. */
  isFramed?: boolean;
}

/** The three dots of a row, a card or a heading. */
export function MoreMenu({ label, items, onChoose, disabled, isFramed }: Props) {
  const dots = useRef<HTMLButtonElement>(null);
  return (
    <AntDropdown
      trigger={["click"]}
      placement="bottomRight"
      disabled={disabled}
      // The arrow keys reach the entries only from within.
      // oxlint-disable-next-line jsx-a11y/no-autofocus
      autoFocus
      // Escape would leave the focus nowhere.
      onOpenChange={(isOpen) => !isOpen && dots.current?.focus({ preventScroll: true })}
      menu={{ items, onClick: ({ key }) => onChoose?.(key) }}
    >
      <button
        ref={dots}
        type="button"
        className={classes(
          "klvr-icon-button",
          isFramed ? "klvr-icon-button-framed" : "klvr-icon-button-quiet",
        )}
        aria-label={label}
        title={disabled ? label : undefined}
        disabled={disabled}
      >
        <MoreOutlined aria-hidden />
      </button>
    </AntDropdown>
  );
}
