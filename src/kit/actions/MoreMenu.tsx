import { useRef } from "react";
import MoreOutlined from "@ant-design/icons/MoreOutlined";
import { Dropdown, type MenuProps } from "antd";
import { classes } from "@/kit/controls/classes";
import { foldedByBack } from "@/kit/controls/folded-by-back";

const FoldedMenu = foldedByBack(Dropdown);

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
  const choose: MenuProps["onClick"] = ({ key, domEvent }) => {
    // The Enter that chose would press the dots, too.
    if (domEvent.type === "keydown") domEvent.preventDefault();
    // The menu goes; what the item opens gives the focus back to where it was.
    dots.current?.focus({ preventScroll: true });
    onChoose?.(key);
  };
  return (
    <FoldedMenu
      trigger={["click"]}
      placement="bottomRight"
      disabled={disabled}
      // The arrow keys reach the entries only from within.
      // oxlint-disable-next-line jsx-a11y/no-autofocus
      autoFocus
      // Escape would leave the focus nowhere.
      onOpenChange={(isOpen) => !isOpen && dots.current?.focus({ preventScroll: true })}
      menu={{ items, onClick: choose }}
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
    </FoldedMenu>
  );
}
