import { type ComponentProps, lazy, Suspense } from "react";

const Loaded = lazy(async () => ({ default: (await import("./ReportController")).ReportController }));

/** The report renderer, loaded when the first report is shown: it brings charts and tables. */
export const ReportController = (props: ComponentProps<typeof Loaded>) => (
  <Suspense>
    <Loaded {...props} />
  </Suspense>
);
