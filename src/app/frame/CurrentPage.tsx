import { createElement, Suspense } from "react";
import { PartGuard } from "@/kit/feedback/PartGuard";
import type { LayoutProps } from "../AppLayout";
import { Loader } from "../Loader";
import { PageNotFound } from "../PageNotFound";
import { matchRoute, pageComponent } from "../routes";

/** The page that the address names. */
export function CurrentPage({ routes, pageProps, location, history, access }: LayoutProps) {
  const found = matchRoute(routes, location.pathname);
  if (!found) {
    return (
      <PageNotFound home="#/" is_white_label={access.is_white_label} customizations={access.customizations} />
    );
  }
  const props = { ...pageProps, ...found.route.props, location, history, match: found.match };
  return (
    <PartGuard name="The page" key={found.route.key}>
      <Suspense fallback={<Loader />}>{createElement(pageComponent(found.route.load), props)}</Suspense>
    </PartGuard>
  );
}
