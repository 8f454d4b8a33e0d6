import { createElement, Suspense } from "react";
import type { PageProps } from "@/data/access";
import { PartGuard } from "@/kit/feedback/PartGuard";
import { Loader } from "./Loader";
import { pageComponent, type PageLoader } from "./routes";

interface Props {
  load: PageLoader;
  page: PageProps;
}

/** A page whose code did not come, perhaps because there is a newer version, comes with all the rest. */
const reload = () => globalThis.location.reload();

/** A page of the application; its code comes when it is first shown. */
export const LoadedPage = ({ load, page }: Props) => (
  <PartGuard name="The page" onRetry={reload}>
    <Suspense fallback={<Loader />}>{createElement(pageComponent(load), page)}</Suspense>
  </PartGuard>
);
