import { createElement, lazy, Suspense, useEffect, useSyncExternalStore } from "react";
import { memoize } from "es-toolkit";
import type { PageProps } from "@/data/access";
import { isPhone } from "@/data/screen";
import { PartGuard } from "@/kit/feedback/PartGuard";
import { Loader } from "./Loader";
import type { PageKey } from "./routes";
import { pages } from "./routes/pages";

const shown: PageKey[] = [];

/** The document names the pages that stand in it, for whoever inspects it. Returns the way out. */
function noteShown(key: PageKey) {
  const write = () => void (document.body.dataset["pages"] = shown.join(" "));
  shown.push(key);
  write();
  return () => {
    shown.splice(shown.indexOf(key), 1);
    write();
  };
}

function onResize(listener: () => void) {
  window.addEventListener("resize", listener);
  return () => window.removeEventListener("resize", listener);
}

const componentOf = memoize((key: PageKey) =>
  lazy(async () => {
    const Page = await pages[key]();
    function ShownPage(props: PageProps) {
      useEffect(() => noteShown(key), []);
      // Pages choose their layout as they are drawn, so a turned phone draws them again.
      useSyncExternalStore(onResize, isPhone);
      return <Page {...props} />;
    }
    return { default: ShownPage };
  }),
);

/** A page whose code did not come, perhaps because there is a newer version, comes with all the rest. */
const reload = () => globalThis.location.reload();

/** A page of the application; its code comes when it is first shown. */
export const LoadedPage = ({ name, page }: { name: PageKey; page: PageProps }) => (
  <PartGuard name="The page" onRetry={reload}>
    <Suspense fallback={<Loader />}>{createElement(componentOf(name), page)}</Suspense>
  </PartGuard>
);
