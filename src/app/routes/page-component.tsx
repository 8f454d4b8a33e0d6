import { lazy, type ComponentType } from "react";
import type { PageProps } from "@/data/access";
import type { PageLoader } from "./pages";

const components = new WeakMap<PageLoader, ComponentType<PageProps>>();

/** The component of a page; its code is fetched when it is first rendered. */
export function pageComponent(load: PageLoader): ComponentType<PageProps> {
  let component = components.get(load);
  if (!component) {
    component = lazy(async () => {
      const Page = await load();
      return { default: (props: PageProps) => <Page {...props} /> };
    });
    components.set(load, component);
  }
  return component;
}
