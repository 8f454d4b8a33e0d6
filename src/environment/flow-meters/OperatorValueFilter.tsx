import CloseOutlined from "@ant-design/icons/CloseOutlined";
import { AntSelect } from "@/kit/controls/AntSelect";
import { NumberInput } from "@/kit/controls/NumberInput";
import { comparisons, type Operator } from "./figures";

const operators = Object.keys(comparisons).map((value) => ({ value, label: value }));

interface Props {
  beforeValue: Operator;
  inputValue: string;
  placeholder: string;
  closable: boolean;
  operatorWithInputChange(operator: Operator, value: string): void;
  clearFilter(): void;
}

/** A number, and how to compare with it. */
export function OperatorValueFilter(props: Props) {
  const { beforeValue, inputValue, placeholder, closable, operatorWithInputChange, clearFilter } = props;
  return (
    <div id="operator_with_input">
      <AntSelect
        aria-label={`How to compare ${placeholder}`}
        options={operators}
        value={beforeValue}
        onChange={(operator: Operator) => operatorWithInputChange(operator, inputValue)}
      />
      <NumberInput
        aria-label={placeholder}
        placeholder={placeholder}
        value={inputValue}
        onChange={(text) => operatorWithInputChange(beforeValue, text)}
      />
      {closable && (
        <button
          type="button"
          className="klvr-icon-button"
          aria-label="Clear the filter"
          onClick={clearFilter}
        >
          <CloseOutlined />
        </button>
      )}
    </div>
  );
}
