import { AntCheckbox } from "@/kit/controls/AntCheckbox";
import "./parameter-boxes.css";

export interface ParameterBoxesProps {
  options: { value: string; label: string }[];
  chosen: string[];
  onChange(chosen: string[]): void;
}

export const SelectAll = ({ options, chosen, onChange, text }: ParameterBoxesProps & { text: string }) => (
  <AntCheckbox
    className="parameter-boxes-all"
    text={text}
    checked={chosen.length === options.length}
    indeterminate={chosen.length > 0 && chosen.length < options.length}
    onChange={({ target }) => onChange(target.checked ? options.map(({ value }) => value) : [])}
  />
);

/** Some of the options; what is chosen of the others stays. */
export const ParameterBoxes = ({ options, chosen, onChange }: ParameterBoxesProps) => (
  <div className="parameter-boxes">
    {options.map(({ value, label }) => (
      <AntCheckbox
        key={value}
        text={label}
        checked={chosen.includes(value)}
        onChange={({ target }) =>
          onChange(target.checked ? [...chosen, value] : chosen.filter((key) => key !== value))
        }
      />
    ))}
  </div>
);
