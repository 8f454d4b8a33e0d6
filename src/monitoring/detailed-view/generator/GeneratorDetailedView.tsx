import type { SubViewProps } from "../sub-view";

/** Stands in until the generator view is built. */
export const GeneratorDetailedView = ({ thing }: SubViewProps) => <p>{thing.name}</p>;
