import { type ComponentType, useInsertionEffect, useRef } from "react";
import { type DataRouter, parsePath, useLocation, useNavigate } from "react-router";
import type { RouteProps } from "@/data/access";
import { returnTo } from "@/kit/controls/covers";

/** Goes with an address that its page has given itself. */
export interface Named {
  /** The one at which the page was opened. */
  openedAt?: string;
  /** The one that it was given. Where another stands by now, somebody has chosen it. */
  address?: string;
}

export type RouterProps = Pick<RouteProps, "location" | "history">;

/** The router is at a new address before the screen is. */
export const hasLeft = ({ state, basename = "/" }: DataRouter, pathname: string) =>
  state.historyAction !== "REPLACE" &&
  (state.location.pathname.slice(basename.replace(/\/$/, "").length) || "/") !== pathname;

/** Gives a screen class the page address and the ways to change it. */
export function withRouter<P extends RouterProps>(
  Screen: ComponentType<P>,
  isLeft?: (pathname: string) => boolean,
) {
  return function Routed(props: Omit<P, keyof RouterProps>) {
    const location = useLocation();
    const navigate = useNavigate();
    const shown = useRef(location.pathname);
    // Before the pages hear that they are mounted.
    useInsertionEffect(() => {
      shown.current = location.pathname;
    });
    const rename = (path: string, state?: Named) => {
      // A page whose code came late is still mounted, and must not rename the address that the user has gone to.
      if (!isLeft?.(shown.current)) void navigate(path, { replace: true, state });
    };
    const history: RouteProps["history"] = {
      get location() {
        const { search = "" } = parsePath(globalThis.location.hash.slice(1));
        return { search };
      },
      push: (path) => void navigate(path),
      replace: (path) => rename(path),
      name(path) {
        const present = location.pathname + location.search;
        const { openedAt, address } = (location.state ?? {}) as Named;
        if (path !== present)
          rename(path, { openedAt: address === present ? openedAt : present, address: path });
      },
      returnTo(path) {
        if (!returnTo(path)) history.replace(path);
      },
      goBack: () => void navigate(-1),
    };
    return <Screen {...({ ...props, location, history } as unknown as P)} />;
  };
}
