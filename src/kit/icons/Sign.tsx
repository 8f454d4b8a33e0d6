import type { SVGProps } from "react";
import Icon, { type IconComponentProps } from "@ant-design/icons/es/components/Icon";

interface Props extends IconComponentProps {
  /** On a grid of 24 by 24. */
  path: string;
}

/** Some signs, such as the oil can, fill the margin of the grid, too: they aren't cut. */
const Drawing = (svg: SVGProps<SVGSVGElement>) => <svg {...svg} overflow="visible" />;

/** A sign of the field, which the control library's icons lack. Without its wide margin it is as large as those. */
export const Sign = ({ path, ...icon }: Props) => (
  <Icon aria-hidden component={Drawing} viewBox="1 1 22 22" {...icon}>
    <path d={path} />
  </Icon>
);
