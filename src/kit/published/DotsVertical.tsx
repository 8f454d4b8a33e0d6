import type { Ref, SVGProps } from "react";

interface Props extends SVGProps<SVGSVGElement> {
  title?: string;
  ref?: Ref<SVGSVGElement>;
}

/** Three dots above each other. */
export const DotsVertical = ({ title, ...svg }: Props) => (
  <svg viewBox="0 0 300 512" width="1em" height="1em" fill="currentColor" {...svg}>
    {title && <title>{title}</title>}
    {[51, 204, 357].map((y) => (
      <circle key={y} cx="204" cy={y} r="51" />
    ))}
  </svg>
);
