import Icon, { type IconComponentProps } from "@ant-design/icons/es/components/Icon";

interface Props extends IconComponentProps {
  /** On a grid of 24 by 24. */
  path: string;
}

/** A sign of the field, which the control library's icons lack. Without its wide margin it is as large as those. */
export const Sign = ({ path, ...icon }: Props) => (
  <Icon aria-hidden viewBox="1 1 22 22" {...icon}>
    <path d={path} />
  </Icon>
);
