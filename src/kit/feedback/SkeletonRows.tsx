import { Skeleton } from "antd";
import { SlowNotice } from "./SlowNotice";

interface Props {
  /** Placeholders; one when not given. */
  count?: number;
  /** Lines in each. */
  rows?: number;
}

/** Stands in place of a list or a panel while its data loads. */
export const SkeletonRows = ({ count = 1, rows }: Props) => (
  <div aria-busy="true">
    <SlowNotice />
    {Array.from({ length: count }, (_, index) => (
      <Skeleton key={index} active paragraph={{ rows: rows || 4 }} />
    ))}
  </div>
);
