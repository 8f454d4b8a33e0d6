import { type ComponentProps, lazy } from "react";
import { LazyPart } from "../feedback/LazyPart";

const Loaded = lazy(async () => ({ default: (await import("./ReportController")).ReportController }));

/** The report renderer, loaded when the first report is shown: it brings charts and tables. */
export const ReportController = (props: ComponentProps<typeof Loaded>) => (
  <LazyPart name="The report">
    <Loaded {...props} />
  </LazyPart>
);
