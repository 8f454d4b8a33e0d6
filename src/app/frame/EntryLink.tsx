import { Link, type LinkProps, useLocation } from "react-router";
import type { Named } from "../with-router";

interface Props extends LinkProps {
  isCurrent: boolean;
}

/**
 * Leads to the page of an entry. Where that is open, and only the page itself has given it its address, a press is
 * no step: Back would lead to the same page.
 */
export function EntryLink({ isCurrent, ...props }: Props) {
  const { pathname, search, state } = useLocation();
  const { openedAt, address } = (state ?? {}) as Named;
  // What is chosen while something lies over the page changes the address alone.
  const isAsOpened = openedAt === props.to && address === pathname + search;
  return <Link {...props} replace={isAsOpened || undefined} aria-current={isCurrent ? "page" : undefined} />;
}
