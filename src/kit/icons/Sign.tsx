import Icon, { type IconComponentProps } from "@ant-design/icons/es/components/Icon";

interface Props extends IconComponentProps {
  /** On a grid of 24 by 24. */
  path: string;
}

/** A sign of the field, which the control library's icons lack, in a line of text like those. */
export const Sign = ({ path, ...icon }: Props) => (
  <Icon aria-hidden viewBox="0 0 24 24" {...icon}>
    <path d={path} />
  </Icon>
);
