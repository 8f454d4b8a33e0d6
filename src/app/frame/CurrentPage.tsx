import { Fragment } from "react";
import { useHref } from "react-router";
import type { LayoutProps } from "../AppLayout";
import { LoadedPage } from "../LoadedPage";
import { PageNotFound } from "../PageNotFound";
import { matchRoute } from "../routes";
import { PageStart } from "./PageStart";

/** The page that the address names. */
export function CurrentPage({ routes, pageProps, location, history, access }: LayoutProps) {
  const home = useHref("/");
  const found = matchRoute(routes, location.pathname);
  if (!found) {
    return (
      <PageNotFound
        home={home}
        is_white_label={access.is_white_label}
        customizations={access.customizations}
      />
    );
  }
  const props = { ...pageProps, ...found.route.props, location, history, match: found.match };
  return (
    <Fragment key={found.route.key}>
      <PageStart />
      <LoadedPage load={found.route.load} page={props} />
    </Fragment>
  );
}
