import { readFile } from "node:fs/promises";
import type { Server } from "node:http";
import { act, cleanup, render } from "@testing-library/react";
import { cloneDeep } from "es-toolkit";
import { createElement, type ReactNode } from "react";
import { createHashRouter, RouterProvider } from "react-router";
import { vi } from "vitest";
import "@demo/areas";
import type { Account } from "@demo/accounts";
import { account } from "@demo/call-as";
import { servePlaces } from "@demo/places";
import { findServed } from "@demo/serve";
import { openSockets } from "@demo/socket";
import { tokenFor } from "@demo/sessions";
import { App } from "@/app/App";
import { t } from "@/app/texts/t";
import { hasLeft, withRouter } from "@/app/with-router";
import { STORE_PACKAGE } from "@/data/access";
import type { Options } from "@/kit/charts/library";
import type { FleetPointer } from "@/kit/maps/FleetMapGoogle";

/**
 * The whole application on the demo platform, without a browser or a network: a page takes half a second. So a rule can
 * be held against all pages.
 */

// A Tuesday morning in India, as in the browser's tests.
vi.hoisted(() => vi.useFakeTimers({ now: Date.parse("2026-11-17T10:38:00+05:30") }));

vi.mock("@demo/settings", async () => {
  const { parseEnv } = await import("node:util");
  const { readFileSync } = await import("node:fs");
  return { demoSettings: parseEnv(readFileSync(`${process.cwd()}/.env.demo`, "utf8")) };
});
vi.mock("socket.io", () => import("./sockets"));
vi.mock("socket.io-client", () => import("./sockets"));

/** What a page has done beside it is done here at once. */
vi.mock("@/data/backyard/answer-with", () => ({
  answerWith: (job: (input: unknown) => unknown) => void (jobs.latest = job),
}));
vi.mock("@/data/backyard/Backyard", () => ({
  Backyard: class {
    readonly answer: Promise<unknown>;
    constructor({ address }: { address: URL }, input: unknown) {
      this.answer = jobAt(address.pathname).then((job) => job(cloneDeep(input)));
    }
    terminate() {}
  },
}));
const jobs = vi.hoisted(() => ({ latest: (_input: unknown): unknown => undefined }));
const jobOf = new Map<string, Promise<(input: unknown) => unknown>>();
function jobAt(path: string) {
  if (!jobOf.has(path))
    jobOf.set(
      path,
      import(/* @vite-ignore */ path).then(() => jobs.latest),
    );
  return jobOf.get(path)!;
}
class Worker {
  constructor(readonly address: URL) {}
}

/** Charts and maps say what they draw: "Fuel Level 40,35". */
vi.mock("@/kit/charts/Chart", () => ({
  Chart: ({ options: { series = [] } }: { options: Options }) =>
    (series as { name?: string; data?: unknown[] }[]).map(({ name, data }, place) => (
      <p key={place}>{`${name} ${JSON.stringify(data)}`}</p>
    )),
}));
function Pins({ mapPointers = [] }: { mapPointers?: FleetPointer[] }) {
  const colourOf = (icon = "") => /%23([0-9a-f]{6})/i.exec(icon)?.[1];
  return mapPointers.map(({ id, lat, lng, icon }) => <i key={id}>{`${lat} ${lng} ${colourOf(icon)}`}</i>);
}
vi.mock("@/kit/maps/FleetMapGoogle", () => ({ FleetMapGoogle: Pins }));
vi.mock("@/kit/maps/MapGoogleLive", () => ({ MapGoogleLive: Pins }));
// All cards are in sight here.
vi.mock("@/kit/lists/CardGrid", () => ({
  CardGrid: ({ items, children }: { items: unknown[]; children(item: unknown): ReactNode }) =>
    createElement("section", null, ...items.map((item) => children(item))),
}));

openSockets({} as Server);

let user: Account;
let underWay = 0;
/** What was sent since the last look: the change's path, and its body. */
export const sent: [path: string, body: unknown][] = [];
/** Such changes are refused. */
export const refuses = { path: undefined as RegExp | undefined };

async function answerTo(address: string, { method = "GET", body, headers = {} }: RequestInit) {
  const url = new URL(address, "http://localhost");
  if (url.pathname.startsWith("/places/")) return servePlaces(url);
  const served = findServed(method, url.pathname);
  if (!served) throw new Error(`The demo platform has no ${method} ${url.pathname}.`);
  const content = JSON.parse(String(body ?? "{}"));
  if (served.endpoint.does !== "reads") sent.push([url.pathname, content]);
  if (refuses.path?.test(url.pathname)) return { status: "failure", message: "Not now" };
  return served.handler({
    params: served.params,
    query: url.searchParams,
    body: content,
    headers: Object.fromEntries(Object.entries(headers).map(([name, value]) => [name.toLowerCase(), value])),
    user,
    setCookie: (name, value) => void (document.cookie = `${name}=${value}; path=/`),
  });
}

async function fetchFromDemo(address: string, request: RequestInit = {}) {
  // The letters of a PDF.
  if (address.startsWith("/node_modules/")) return new Response(await readFile(process.cwd() + address));
  underWay++;
  try {
    return new Response(JSON.stringify(await answerTo(address, request)));
  } finally {
    underWay--;
  }
}

const loaders = '[aria-busy="true"], output[aria-label="Loading"], .load-center, .ant-skeleton-active';

/** Until nothing is on its way and no loader stands. */
export async function rest() {
  let calm = 0;
  for (let look = 0; calm < 3; look++) {
    if (look > 100) throw new Error(`It never ends loading: ${document.body.textContent}`);
    await act(async () => {
      await vi.dynamicImportSettled();
      await vi.advanceTimersByTimeAsync(100);
    });
    calm = underWay > 0 || document.querySelector(loaders) ? 0 : calm + 1;
  }
}

/** Opens an address as somebody who is signed in already. */
export async function open(login: string, address: string, width = 1440) {
  cleanup();
  localStorage.clear();
  vi.stubGlobal("fetch", fetchFromDemo);
  vi.stubGlobal("innerWidth", width);
  vi.stubGlobal("Worker", Worker);
  user = account(login);
  localStorage.setItem("Refresh-Token", tokenFor(user, "refresh"));
  if (login === "rider") localStorage.setItem("package_name", STORE_PACKAGE);
  location.hash = `#${address}`;
  const Root = withRouter(App, (...shown): boolean => hasLeft(router, ...shown));
  const router = createHashRouter([{ path: "*", element: <Root t={t} /> }]);
  render(<RouterProvider router={router} />);
  await rest();
}

/** Time goes by for the page and the platform. */
export async function pass(seconds: number) {
  await act(() => vi.advanceTimersByTimeAsync(seconds * 1000));
  await rest();
}

/** What can be read on the screen, word by word and field by field. */
export function told(within: Element = document.body): string[] {
  const words = document.createTreeWalker(within, NodeFilter.SHOW_ELEMENT | NodeFilter.SHOW_TEXT, (node) =>
    node instanceof Element && node.matches("style, script, [hidden], .ant-table-measure-row")
      ? NodeFilter.FILTER_REJECT
      : NodeFilter.FILTER_ACCEPT,
  );
  const all: string[] = [];
  while (words.nextNode()) {
    const node = words.currentNode;
    if (node instanceof Text) all.push(node.data.trim());
    else if (node instanceof HTMLInputElement && ["radio", "checkbox"].includes(node.type))
      all.push(node.checked ? "[x]" : "[ ]");
    else if (node instanceof HTMLInputElement || node instanceof HTMLTextAreaElement)
      all.push(node.value && `[${node.value}]`);
    else if (node instanceof Element && node.role === "switch")
      all.push(node.ariaChecked === "true" ? "[on]" : "[off]");
  }
  return all.filter(Boolean);
}
