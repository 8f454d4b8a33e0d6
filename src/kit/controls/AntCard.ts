import { Card, type CardProps } from "antd";
import { kitControl } from "./kit-control";

export const AntCard = kitControl(Card, ({ bordered, ...rest }: CardProps) => ({
  variant: bordered ? ("outlined" as const) : undefined,
  ...rest,
}));
