import type { StepsProps } from "antd";

export type AntStepsItemProps = Omit<NonNullable<StepsProps["items"]>[number], "key">;

/** One step of `AntSteps`, which reads it: alone it draws nothing. */
export const AntStepsItem = (_props: AntStepsItemProps) => null;
