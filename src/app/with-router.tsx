import type { ComponentType } from "react";
import { parsePath, useLocation, useNavigate } from "react-router";
import type { RouteProps } from "@/data/access";

export type RouterProps = Pick<RouteProps, "location" | "history">;

/** Gives a screen class the page address and the ways to change it. */
export function withRouter<P extends RouterProps>(Screen: ComponentType<P>) {
  return function Routed(props: Omit<P, keyof RouterProps>) {
    const location = useLocation();
    const navigate = useNavigate();
    const history: RouteProps["history"] = {
      get location() {
        const { search = "" } = parsePath(globalThis.location.hash.slice(1));
        return { search };
      },
      push: (path) => void navigate(path),
      replace: (path) => void navigate(path, { replace: true }),
      goBack: () => void navigate(-1),
    };
    return <Screen {...({ ...props, location, history } as unknown as P)} />;
  };
}
