import Icon, { type IconComponentProps } from "@ant-design/icons/es/components/Icon";
import { DotsVertical } from "./DotsVertical";
import { optimizable } from "./optimizable";

interface Props {
  svgComponent?: IconComponentProps["component"];
  /** Pixels. */
  size?: number;
}

/** An icon from a drawing of one's own. */
export const SvgIcon = optimizable(({ svgComponent = DotsVertical, size = 10 }: Props) => (
  <Icon aria-hidden className="svg-icon" component={svgComponent} style={{ fontSize: size }} />
));
