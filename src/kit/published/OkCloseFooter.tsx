import CloseOutlined from "@ant-design/icons/CloseOutlined";
import { AntButton } from "@/kit/controls/AntButton";
import { classes } from "@/kit/controls/classes";
import "./OkCloseFooter.css";

interface Props {
  onClose?: () => void;
  onOk?: () => void;
  okText?: string;
  okLoading?: boolean;
  okDisabled?: boolean;
  showPrevious?: boolean;
  onPrevious?: () => void;
  previousText?: string;
  /** At the bottom of its container. */
  absolute?: boolean;
  /** Only the buttons, on the right. */
  onlyBtn?: boolean;
}

/** The foot of a form or a drawer on a phone. */
export function OkCloseFooter({ okText = "Ok", previousText = "Previous", ...props }: Props) {
  const { absolute, onlyBtn, showPrevious } = props;
  return (
    <footer
      className={classes(
        "kelvra-ok-close-footer",
        absolute && "ok-close-footer-abs",
        onlyBtn && "ok-close-footer-only-btn",
      )}
    >
      {!onlyBtn && (
        <button type="button" className="kelvra-ok-close-btn" aria-label="Close" onClick={props.onClose}>
          <CloseOutlined />
        </button>
      )}
      {showPrevious && (
        <AntButton type="primary" onClick={props.onPrevious}>
          {previousText}
        </AntButton>
      )}
      <AntButton type="primary" loading={props.okLoading} disabled={props.okDisabled} onClick={props.onOk}>
        {okText}
      </AntButton>
    </footer>
  );
}
