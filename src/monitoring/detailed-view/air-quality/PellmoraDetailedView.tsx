import type { TrendViewProps } from "../sub-view";

/** Stands in until the view is built. */
export const PellmoraDetailedView = ({ thing }: TrendViewProps) => <p>{thing.name}</p>;
