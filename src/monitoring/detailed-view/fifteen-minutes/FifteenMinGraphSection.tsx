import type { QuarterHourProps } from "../sub-view";

/** Stands in until the section is built. */
export const FifteenMinGraphSection = ({ thing }: QuarterHourProps) => <p>{thing.name}</p>;
