import { useRef } from "react";
import CloseOutlined from "@ant-design/icons/CloseOutlined";
import PlusOutlined from "@ant-design/icons/PlusOutlined";
import { AntPopover } from "@/kit/controls/AntPopover";
import "./AddPopover.css";

interface Props {
  visible?: boolean;
  /** Opens and closes the list; the page keeps whether it is open. */
  toggleAdd?: () => void;
  quickText?: string;
  quickClick?: () => void;
  normalText?: string;
  normalClick?: () => void;
  /** A second quick way, only with a text of its own. */
  quick2Text?: string;
  quick2Click?: () => void;
}

/** The round button of a list on a phone, with the ways to add something to it. */
export function AddPopover({ visible, toggleAdd, ...ways }: Props) {
  const button = useRef<HTMLButtonElement>(null);
  const rows = useRef<HTMLDivElement>(null);
  const rowOf = (className: string, text: string, onClick?: () => void) => (
    <button
      type="button"
      className={className}
      onClick={() => {
        toggleAdd?.();
        onClick?.();
      }}
    >
      {text}
    </button>
  );
  return (
    <AntPopover
      visible={visible}
      trigger="click"
      onOpenChange={toggleAdd}
      // The rows stand at the end of the page, far from the button for a keyboard.
      afterOpenChange={(isOpen) => {
        if (isOpen) rows.current?.querySelector("button")?.focus();
        else if (rows.current?.contains(document.activeElement)) button.current?.focus();
      }}
      placement="topRight"
      arrow={false}
      overlayClassName="kelvra-add-popover"
      content={
        <div className="kelvra-add-rows" ref={rows}>
          {ways.quick2Text && rowOf("quick-add-row", ways.quick2Text, ways.quick2Click)}
          {rowOf("quick-add-row", ways.quickText || "Quick Add", ways.quickClick)}
          {rowOf("normal-add-row", ways.normalText || "Detailed Addition", ways.normalClick)}
        </div>
      }
    >
      <button
        type="button"
        ref={button}
        className="open-pop-list-btn"
        aria-label={visible ? "Close" : "Add"}
        aria-expanded={Boolean(visible)}
      >
        {visible ? <CloseOutlined /> : <PlusOutlined />}
      </button>
    </AntPopover>
  );
}
