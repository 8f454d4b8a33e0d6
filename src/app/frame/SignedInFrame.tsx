import { Suspense } from "react";
import { ThemeProvider } from "@/kit/theme/ThemeProvider";
import { PartGuard } from "@/kit/feedback/PartGuard";
import type { LayoutProps } from "../AppLayout";
import { Loader } from "../Loader";
import { PageNotFound } from "../PageNotFound";
import { matchRoute, pageComponent } from "../routes";

interface Props extends LayoutProps {
  setLogoutState(): void;
}

/** The page that the address names. */
function CurrentPage({ routes, pageProps, location, history, access }: Props) {
  const found = matchRoute(routes, location.pathname);
  if (!found) {
    return <PageNotFound home="#/" is_white_label={access.is_white_label} customizations={access.customizations} />;
  }
  const Page = pageComponent(found.route.load);
  return (
    <PartGuard name="The page" key={found.route.key}>
      <Suspense fallback={<Loader />}>
        <Page {...pageProps} {...found.route.props} location={location} history={history} match={found.match} />
      </Suspense>
    </PartGuard>
  );
}

export default function SignedInFrame(props: Props) {
  return (
    <ThemeProvider>
      <CurrentPage {...props} />
    </ThemeProvider>
  );
}
