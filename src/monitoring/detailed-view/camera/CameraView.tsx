import type { SubViewProps } from "../sub-view";

/** Stands in until the view is built: stream or still picture, and the control pad. */
export const CameraView = ({ thing }: SubViewProps) => <p>{thing.name}</p>;
