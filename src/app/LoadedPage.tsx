import { createElement, lazy, useEffect, useLayoutEffect, useState, useSyncExternalStore } from "react";
import { memoize } from "es-toolkit";
import type { PageProps } from "@/data/access";
import { askForClientThings } from "@/data/endpoints/things";
import { forgetAhead } from "@/data/requests/ahead";
import { isPhone } from "@/data/screen";
import { setUserZone } from "@/data/time";
import { LazyPart } from "@/kit/feedback/LazyPart";
import { PageLoader } from "./PageLoader";
import type { PageKey } from "./routes";
import { beginsWithThings } from "./routes/begins-with-things";
import { pages } from "./routes/pages";

type BegunPage = Pick<PageProps, "client_id" | "application_id" | "dg_in_iot_mode">;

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

const begun = new Set<PageKey>();
/** The page whose list is asked for ahead. */
let awaited: PageKey | undefined;

/** Whoever goes on before the page is there comes to one that asks for a list of its own. */
const leavePage = (key: PageKey) => void (key === awaited && forgetAhead());

/** Fetches a page's code, and beside it the list that the page will ask for: that of a large fleet takes seconds. */
export function beginPage(key: PageKey, { client_id, application_id, dg_in_iot_mode }: BegunPage) {
  if (begun.has(key)) return;
  begun.add(key);
  // If it fails, showing the page tells.
  pages[key]().catch(() => undefined);
  if (!beginsWithThings.has(key) || dg_in_iot_mode) return;
  awaited = key;
  askForClientThings({ client_id, application_id });
}

/** A page of the application; its code comes when it is first shown. */
export function LoadedPage({ name, page }: { name: PageKey; page: PageProps }) {
  // Once, also for what is opened over the loader: a customer's page inside it has a time zone of its own.
  useState(() => setUserZone(page.user_preferences.timezone));
  beginPage(name, page);
  useLayoutEffect(() => () => leavePage(name), [name]);
  return (
    <LazyPart name="The page" isPage waiting={<PageLoader show_logo={page.loading_logo} />}>
      {createElement(componentOf(name), page)}
    </LazyPart>
  );
}
