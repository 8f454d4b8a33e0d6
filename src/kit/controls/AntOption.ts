import type { ReactNode } from "react";

export interface AntOptionProps {
  value?: string | number | null;
  title?: string;
  disabled?: boolean;
  className?: string;
  children?: ReactNode;
}

/** One choice of `AntSelect`, which reads it: alone it draws nothing. */
export const AntOption = (_props: AntOptionProps) => null;
