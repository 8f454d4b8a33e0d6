import { type ComponentType, useState } from "react";
import { parsePath } from "react-router";
import type { PageProps } from "@/data/access";

interface Props extends Partial<PageProps> {
  Page: ComponentType<PageProps>;
  start: string;
}

/** For tests: a page at an address that its own steps change. */
export function PageAt({ Page, start, ...props }: Props) {
  const [address, go] = useState(start);
  const { pathname = "", search = "" } = parsePath(address);
  const location = { pathname, search };
  const history = { location, push: go, replace: go, name: go, returnTo: go };
  const page = { client_id: 1, application_id: 16, location, history, ...props };
  return <Page {...(page as unknown as PageProps)} />;
}
