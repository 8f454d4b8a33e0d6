// oxlint-disable-next-line eslint/no-restricted-imports -- here its texts are read by `plainNumber`
import { InputNumber, type InputNumberProps } from "antd";
import { kitControl } from "./kit-control";
import { plainNumber, useNumbersOnly } from "./typed-number";

/** To the control, nothing is an empty field; without a number it would keep the last digits that made one. */
function parser(typed = "") {
  const plain = plainNumber(typed);
  return (plain === undefined ? "" : Number(plain)) as number;
}

function NumberField({ value, onChange, onFocus, onBlur, ...input }: InputNumberProps<number>) {
  const numbersOnly = useNumbersOnly(value ?? null, onChange);
  return (
    <InputNumber<number>
      {...input}
      value={value}
      parser={parser}
      onChange={onChange}
      onFocus={(event) => {
        numbersOnly.onFocus(event);
        onFocus?.(event);
      }}
      onBlur={(event) => {
        numbersOnly.onBlur(event);
        onBlur?.(event);
      }}
    />
  );
}

export const AntInputNumber = kitControl(NumberField);
