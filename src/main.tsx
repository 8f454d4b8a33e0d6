import { StrictMode } from "react";
import { createRoot } from "react-dom/client";
import { createHashRouter, RouterProvider } from "react-router";
import { App } from "./app/App";
import { routerBaseName } from "./app/base-name";
import { t } from "./app/texts/t";
import { withRouter } from "./app/withRouter";
import "./kit/theme/theme.css";

const Root = withRouter(App);
const router = createHashRouter([{ path: "*", element: <Root t={t} /> }], { basename: routerBaseName() });

createRoot(document.querySelector("#root")!).render(
  <StrictMode>
    <RouterProvider router={router} />
  </StrictMode>,
);
