import { Input } from "antd";

export interface TextBox {
  type?: string;
  placeholder?: string;
}

export interface TextBoxGroupProps {
  text_array?: TextBox[];
  /** One text per box. */
  text_value?: string[];
  /** For screen readers; a box with a placeholder is called by that. */
  label?: string;
  disabled?: boolean;
  onChangeFunction?: (value: string, index: number) => void;
}

export const TextBoxGroup = ({
  text_array = [],
  text_value,
  label,
  disabled,
  onChangeFunction,
}: TextBoxGroupProps) => (
  <div className="">
    {text_array.map(({ type, placeholder }, index) => (
      <Input
        // Boxes are told apart by their place alone, as are their values.
        // oxlint-disable-next-line react/no-array-index-key
        key={index}
        className="text-box"
        type={type || "text"}
        placeholder={placeholder ?? ""}
        aria-label={placeholder || label}
        value={text_value?.[index] || ""}
        disabled={disabled}
        onChange={(event) => onChangeFunction?.(event.target.value, index)}
      />
    ))}
  </div>
);
