// oxlint-disable-next-line eslint/no-restricted-imports -- here its texts are read by `plainNumber`
import { InputNumber, type InputNumberProps } from "antd";
import { plainNumber, useNumbersOnly } from "./typed-number";

interface Props extends InputNumberProps<number> {
  /** It may hold a factor as well as a count: "1,200" is refused. */
  isAnything?: boolean;
}

export function AntInputNumber({ value, onChange, onFocus, onBlur, onKeyDown, isAnything, ...input }: Props) {
  const { precision, min = -Infinity, max = Infinity } = input;
  const reading = {
    comma: isAnything ? undefined : ("thousands" as const),
    // The control itself would round what is typed, or bring it into the range, without a word.
    takes(plain: string) {
      const number = Number(plain);
      const isOffered = number >= Number(min) && number <= Number(max);
      return number === value || (isOffered && !(precision === 0 && plain.includes(".")));
    },
  };
  const numbersOnly = useNumbersOnly({ value: value ?? null, onChange, onFocus, onBlur, onKeyDown }, reading);
  return (
    <InputNumber<number>
      {...input}
      {...numbersOnly}
      value={value}
      // To the control, nothing is an empty field; without a number it would keep the last digits that made one.
      parser={(typed = "") => {
        const plain = plainNumber(typed, reading);
        return (plain === undefined ? "" : Number(plain)) as number;
      }}
      onChange={onChange}
    />
  );
}
