import FilterFilled from "@ant-design/icons/FilterFilled";
import FilterOutlined from "@ant-design/icons/FilterOutlined";
import { AntCheckbox } from "@/kit/controls/AntCheckbox";
import { AntPopover } from "@/kit/controls/AntPopover";

interface Props {
  label: string;
  boxes: readonly { text: string; checked: boolean; onChange(checked: boolean): void }[];
  /** Something is left out of the list. */
  isNarrowing: boolean;
}

/** A filter icon that opens tick boxes. */
export const CheckMenu = ({ label, boxes, isNarrowing }: Props) => (
  <AntPopover
    trigger="click"
    placement="bottomRight"
    content={
      <div className="alert-check-menu">
        {boxes.map(({ text, checked, onChange }) => (
          <AntCheckbox
            key={text}
            text={text}
            checked={checked}
            onChange={({ target }) => onChange(target.checked)}
          />
        ))}
      </div>
    }
  >
    <button type="button" className="klvr-icon-button klvr-icon-button-framed" aria-label={label}>
      {isNarrowing ? <FilterFilled aria-hidden /> : <FilterOutlined aria-hidden />}
    </button>
  </AntPopover>
);
