// oxlint-disable-next-line eslint/no-restricted-imports -- the kit's own reads texts in place of the caller's `parser`
import { InputNumber } from "antd";
import { optimizable } from "./optimizable";

export const AntInputNumber = optimizable(InputNumber<number>);
