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

/** The router is at a new address before the screen is. Without `search` only another page counts. */
export const hasLeft = (
  { state: { historyAction, location }, basename = "/" }: DataRouter,
  pathname: string,
  search = location.search,
) =>
  historyAction !== "REPLACE" &&
  ((location.pathname.slice(basename.replace(/\/$/, "").length) || "/") !== pathname ||
    location.search !== search);

/** Gives a screen class the page address and the ways to change it. */
export function withRouter<P extends RouterProps>(
  Screen: ComponentType<P>,
  isLeft?: (pathname: string, search?: string) => boolean,
) {
  return function Routed(props: Omit<P, keyof RouterProps>) {
    const location = useLocation();
    const navigate = useNavigate();
    const shown = useRef(location);
    // Before the pages hear that they are mounted.
    useInsertionEffect(() => {
      shown.current = location;
    });
    const history: RouteProps["history"] = {
      get location() {
        const { search = "" } = parsePath(globalThis.location.hash.slice(1));
        return { search };
      },
      push: (path) => void navigate(path),
      replace(path) {
        // A page whose code came late is still mounted, and must not rename the address that the user has gone to.
        if (!isLeft?.(shown.current.pathname)) void navigate(path, { replace: true });
      },
      name(path) {
        const { pathname, search, state } = shown.current;
        const present = pathname + search;
        // What has been chosen since then counts more than what the page has begun with.
        if (path === present || isLeft?.(pathname, search)) return;
        const { openedAt, address } = (state ?? {}) as Named;
        const named: Named = { openedAt: address === present ? openedAt : present, address: path };
        void navigate(path, { replace: true, state: named });
      },
      returnTo(path) {
        if (!returnTo(path)) history.replace(path);
      },
      goBack: () => void navigate(-1),
    };
    return <Screen {...({ ...props, location, history } as unknown as P)} />;
  };
}
