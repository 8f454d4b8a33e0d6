import MoreOutlined from "@ant-design/icons/MoreOutlined";
import { Dropdown, type MenuProps } from "antd";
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
export const MoreMenu = ({ label, items, onChoose, disabled, isFramed }: Props) => (
  <Dropdown
    trigger={["click"]}
    placement="bottomRight"
    disabled={disabled}
    menu={{ items, onClick: ({ key }) => onChoose?.(key) }}
  >
    <button
      type="button"
      className={classes("klvr-icon-button", isFramed ? "klvr-icon-button-framed" : "klvr-icon-button-quiet")}
      aria-label={label}
      title={disabled ? label : undefined}
      disabled={disabled}
    >
      <MoreOutlined aria-hidden />
    </button>
  </Dropdown>
);
