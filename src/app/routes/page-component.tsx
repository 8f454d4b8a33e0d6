import { lazy, useEffect, type ComponentType } from "react";
import type { PageProps } from "@/data/access";
import type { PageLoader } from "./pages";

const components = new WeakMap<PageLoader, ComponentType<PageProps>>();

const shown: string[] = [];

/** The document names the pages that stand in it, for whoever inspects it. Returns the way out. */
function noteShown(key: string) {
  const write = () => void (document.body.dataset["pages"] = shown.join(" "));
  shown.push(key);
  write();
  return () => {
    shown.splice(shown.indexOf(key), 1);
    write();
  };
}

/** The component of a page; its code is fetched when it is first rendered. */
export function pageComponent(load: PageLoader): ComponentType<PageProps> {
  let component = components.get(load);
  if (!component) {
    component = lazy(async () => {
      const Page = await load();
      function ShownPage(props: PageProps) {
        // A loader is named by its key in the table of pages.
        useEffect(() => noteShown(load.name), []);
        return <Page {...props} />;
      }
      return { default: ShownPage };
    });
    components.set(load, component);
  }
  return component;
}
