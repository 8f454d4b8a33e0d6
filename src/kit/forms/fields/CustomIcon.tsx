import { createElement } from "react";
import type { AntdIconProps } from "@ant-design/icons/es/components/AntdIcon";
import CloseCircleOutlined from "@ant-design/icons/CloseCircleOutlined";
import CloseOutlined from "@ant-design/icons/CloseOutlined";
import MinusCircleOutlined from "@ant-design/icons/MinusCircleOutlined";
import MinusOutlined from "@ant-design/icons/MinusOutlined";
import WarningOutlined from "@ant-design/icons/WarningOutlined";

const icons = new Map([
  ["MinusOutlined", MinusOutlined],
  ["MinusCircleOutlined", MinusCircleOutlined],
  ["CloseOutlined", CloseOutlined],
  ["CloseCircleOutlined", CloseCircleOutlined],
]);

export interface CustomIconProps extends AntdIconProps {
  type?: string;
}

/** The icons that form descriptions name; any other name is a warning sign. */
export const CustomIcon = ({ type = "", ...settings }: CustomIconProps) =>
  createElement(icons.get(type) ?? WarningOutlined, settings);
