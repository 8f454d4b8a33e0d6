import type { CSSProperties } from "react";
import CloseOutlined from "@ant-design/icons/CloseOutlined";
import { plainText } from "@/kit/text/markup";
import { FormattedText } from "@/kit/text/FormattedText";
import "./Chip.css";

interface Props {
  text: string;
  colour?: string;
  disabled?: boolean;
  onClose: () => void;
}

/** A chosen value that can be taken away again. */
export const Chip = ({ text, colour, disabled, onClose }: Props) => (
  <span className="klvr-chip" style={colour ? ({ "--chipColour": colour } as CSSProperties) : undefined}>
    <span>
      <FormattedText text={text} />
    </span>
    <button type="button" aria-label={`Remove ${plainText(text)}`} disabled={disabled} onClick={onClose}>
      <CloseOutlined />
    </button>
  </span>
);
