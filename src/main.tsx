import { StrictMode } from "react";
import { createRoot } from "react-dom/client";
import { createHashRouter, RouterProvider } from "react-router";
import { App } from "./app/App";
import { routerBaseName } from "./app/base-name";
import { MessageBox } from "./app/MessageBox";
import { t } from "./app/texts/t";
import { hasLeft, withRouter } from "@/app/with-router";
import { UNABLE_TO_LOAD } from "@/data/requests/services";
import { followRouter, watchBack } from "@/kit/controls/covers";
import { heedFirstPress } from "@/kit/controls/first-press";
import { heedPulls } from "@/kit/controls/pulls";
import "./kit/theme/theme.css";

// An address typed into the open window lacks the entry's name, too. This has to hear of it before the router.
globalThis.addEventListener("popstate", () => void routerBaseName());
const Root = withRouter(App, (...shown): boolean => hasLeft(router, ...shown));
// The code of the next screen may not come: without a connection, or when there is a newer version.
const failure = <MessageBox message={UNABLE_TO_LOAD} onRetry={() => globalThis.location.reload()} />;
watchBack();
heedFirstPress();
heedPulls();
const router = createHashRouter([{ path: "*", element: <Root t={t} />, errorElement: failure }], {
  basename: routerBaseName(),
});
router.subscribe(followRouter);
// The shell sends uncaught errors to the crash log; one caught here belongs there too.
const report = (error: unknown) => globalThis.reportError?.(error);

createRoot(document.querySelector("#root")!).render(
  <StrictMode>
    <RouterProvider router={router} onError={report} />
  </StrictMode>,
);
