import CloseOutlined from "@ant-design/icons/CloseOutlined";
import { classes } from "@/kit/controls/classes";

interface Props {
  /** Says what is closed, where that isn't plain. */
  label?: string;
  className?: string;
  onClick?(): void;
}

/** The cross at the end of a heading. */
export const CloseButton = ({ label = "Close", className, onClick }: Props) => (
  <button
    type="button"
    className={classes("klvr-icon-button klvr-icon-button-quiet", className)}
    aria-label={label}
    onClick={() => onClick?.()}
  >
    <CloseOutlined aria-hidden />
  </button>
);
