import Icon, { type IconComponentProps } from "@ant-design/icons/es/components/Icon";
import { kitControl } from "@/kit/controls/kit-control";
import { DotsVertical } from "./DotsVertical";

interface Props {
  svgComponent?: IconComponentProps["component"];
  /** Pixels. */
  size?: number;
}

/** An icon from a drawing of one's own. */
export const SvgIcon = kitControl(({ svgComponent = DotsVertical, size = 10 }: Props) => (
  <Icon aria-hidden className="svg-icon" component={svgComponent} style={{ fontSize: size }} />
));
