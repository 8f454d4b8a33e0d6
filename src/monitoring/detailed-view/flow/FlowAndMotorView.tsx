import type { SubViewProps } from "../sub-view";

/** Stands in until the view is built. */
export const FlowAndMotorView = ({ thing }: SubViewProps) => <p>{thing.name}</p>;
