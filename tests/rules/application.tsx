import { readFile } from "node:fs/promises";
import type { Server } from "node:http";
import { act, cleanup, render } from "@testing-library/react";
import { cloneDeep } from "es-toolkit";
import { createElement, type ReactNode } from "react";
import { createHashRouter, RouterProvider } from "react-router";
import { expect, vi } from "vitest";
import "@demo/areas";
import type { Account } from "@demo/accounts";
import { account } from "@demo/call-as";
import { servePlaces } from "@demo/places";
import { findServed } from "@demo/serve";
import { openSockets } from "@demo/socket";
import { tokenFor } from "@demo/sessions";
import { startedAt } from "@demo/world/clock";
import { App } from "@/app/App";
import { t } from "@/app/texts/t";
import { hasLeft, withRouter } from "@/app/with-router";
import { STORE_PACKAGE } from "@/data/access";
import type { Options } from "@/kit/charts/library";
import { followRouter, watchBack } from "@/kit/controls/covers";
import type { FleetPointer } from "@/kit/maps/FleetMapGoogle";

/**
 * The whole application on the demo platform, without a browser or a network: a page takes half a second. So a rule can
 * be held against all pages.
 */

// A Tuesday morning in India, as in the browser's tests.
vi.hoisted(() => vi.useFakeTimers({ now: Date.parse("2026-11-17T10:38:00+05:30") }));
// The platform begins when it is loaded, and what its machines do goes by that day.
if (startedAt * 1000 !== Date.now()) throw new Error(`Import "./application" before what is in demo/.`);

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
      this.answer = onItsWay(jobAt(address.pathname).then((job) => job(cloneDeep(input))));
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
  terminate() {}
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
  return mapPointers.map(({ id, lat, lng, icon, hoverText }) => (
    <i key={id} title={hoverText}>{`${lat} ${lng} ${colourOf(icon)}`}</i>
  ));
}
vi.mock("@/kit/maps/FleetMapGoogle", () => ({ FleetMapGoogle: Pins }));
vi.mock("@/kit/maps/MapGoogleLive", () => ({ MapGoogleLive: Pins }));
// All cards are in sight here.
vi.mock("@/kit/lists/CardGrid", () => ({
  CardGrid: ({ items, children }: { items: unknown[]; children(item: unknown): ReactNode }) =>
    createElement("section", null, ...items.map((item) => children(item))),
}));

// The first page brings the application's code, and beside many others a test may take long.
vi.setConfig({ testTimeout: 60_000, hookTimeout: 60_000 });

openSockets({} as Server);
watchBack();

// The control kit gives every group of radio buttons this name in tests, and only one of them all could be chosen.
const radioName = Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, "name")!;
Object.defineProperty(HTMLInputElement.prototype, "name", {
  ...radioName,
  set(name: string) {
    if (name !== "test-id") radioName.set!.call(this, name);
  },
});
// Nothing has a size or a place here, and to find that out takes jsdom long.
const { style } = document.createElement("i");
window.getComputedStyle = () => style;
Element.prototype.scrollIntoView = () => {};
// Style sheets change nothing here, and the control kit looks through all of them for each piece.
const { head } = document;
Object.defineProperty(head, "children", { value: [] });
head.insertBefore = head.removeChild = head.appendChild = <Sheet extends Node>(sheet: Sheet) => sheet;
// Each link asks for it, and without one the whole page is searched each time.
document.head.append(document.createElement("base"));
// A link without an address, such as a pager's, would lead to the first page.
document.addEventListener("click", (press) => {
  if ((press.target as Element).closest("a:not([href])")) press.preventDefault();
});

let user: Account;
let underWay = 0;
let begun = 0;
/** What the page waits for. */
const onItsWay = <Answer,>(answer: Promise<Answer>) => {
  begun++;
  underWay++;
  return answer.finally(() => underWay--);
};
/** What was sent since the last look: the change's path behind the version, and its body. */
export const sent: [path: string, body: unknown][] = [];
/** What the platform has said last to each question since the page was opened. */
export const answers = new Map<string, string>();
let refusesChanges = false;
/** The platform answers every change with "Not now". */
export async function whileRefused(deed: () => Promise<void>) {
  refusesChanges = true;
  await deed().finally(() => (refusesChanges = false));
}

async function answerTo(address: string, { method = "GET", body, headers = {} }: RequestInit) {
  const url = new URL(address, "http://localhost");
  if (url.pathname.startsWith("/places/")) return servePlaces(url);
  const served = findServed(method, url.pathname);
  if (!served) throw new Error(`The demo platform has no ${method} ${url.pathname}.`);
  const content = JSON.parse(String(body ?? "{}"));
  if (served.endpoint.does !== "reads") {
    sent.push([url.pathname.replace(/^.*\/v[\d.]+/, ""), content]);
    if (refusesChanges) return { status: "failure", message: "Not now" };
  }
  return served.handler({
    params: served.params,
    query: url.searchParams,
    body: content,
    headers: Object.fromEntries(Object.entries(headers).map(([name, value]) => [name.toLowerCase(), value])),
    user,
    setCookie: (name, value) => void (document.cookie = `${name}=${value}; path=/`),
  });
}

async function answerFromDemo(address: string, request: RequestInit = {}) {
  // The letters of a PDF.
  if (address.startsWith("/node_modules/")) return new Response(await readFile(process.cwd() + address));
  const answer = JSON.stringify(await answerTo(address, request));
  if (!request.body) answers.set(address, answer);
  return new Response(answer);
}
const fetchFromDemo = (address: string, request?: RequestInit) => onItsWay(answerFromDemo(address, request));

const loaders = '[aria-busy="true"], output[aria-label="Loading"], .load-center, .ant-skeleton-active';

/** Until nothing is on its way and no loader stands. */
export async function rest() {
  let calm = 0;
  for (let look = 0; calm < 3; look++) {
    if (look > 100) throw new Error(`It never ends loading at ${location.hash}`);
    const before = begun;
    await act(async () => {
      await vi.dynamicImportSettled();
      await vi.advanceTimersByTimeAsync(100);
    });
    // What has come just now may lead to more.
    calm = underWay > 0 || begun > before ? 0 : calm + 1;
    // To look takes long.
    if (calm === 3 && document.querySelector(loaders)) calm = 0;
  }
}

let closeWindow = () => {};

/** Opens an address as somebody who has been here before. */
export async function open(login: string, address: string, width = 1440) {
  cleanup();
  answers.clear();
  closeWindow();
  localStorage.clear();
  vi.stubGlobal("fetch", fetchFromDemo);
  vi.stubGlobal("innerWidth", width);
  vi.stubGlobal("Worker", Worker);
  user = account(login);
  // What an earlier sign-in has left.
  const kept = { "User-Id": user.id, "User-Name": user.name, "Client-Id": user.client_id };
  Object.assign(localStorage, kept, { "Refresh-Token": tokenFor(user, "refresh") });
  if (login === "rider") localStorage.setItem("package_name", STORE_PACKAGE);
  // A window of its own: no page of the last one lies before it.
  const { idx = 0 } = (history.state ?? {}) as { idx?: number };
  history.pushState({ idx: idx + 2 }, "", `#${address}`);
  followRouter();
  const Root = withRouter(App, (...shown): boolean => hasLeft(router, ...shown));
  const router = createHashRouter([{ path: "*", element: <Root t={t} /> }]);
  router.subscribe(followRouter);
  closeWindow = () => router.dispose();
  render(<RouterProvider router={router} />);
  await rest();
}

/** The browser's Back. */
export async function back() {
  const left = history.state;
  history.back();
  await vi.waitFor(() => expect(history.state, "Back leads nowhere").not.toBe(left), {
    interval: 1,
    timeout: 5000,
  });
  await rest();
}

/**
 * Time goes by for the page and the platform. What comes within a step is drawn at its end: each is a moment shorter
 * than a minute, so that what a page does every few minutes is done as a step begins, with all that came before.
 */
export async function pass(seconds: number) {
  let step = 60_000 - (performance.now() % 60_000);
  for (let left = seconds * 1000; left > 0; left -= step, step = 59_999)
    await act(() => vi.advanceTimersByTimeAsync(Math.min(step, left)));
  await rest();
}

/** What isn't seen, or is on its way out, which never ends without a browser. */
const unseen = [
  "style, script, [hidden], [style*='display: none'], [name=hiddenTextarea], .ant-table-measure-row",
  "[role=tabpanel][aria-hidden=true], [class*=-leave-active], .ant-scroll-number > *",
].join();

/** What can be read on the screen, word by word and field by field. */
export function told(within: Element = document.body): string[] {
  const words = document.createTreeWalker(within, NodeFilter.SHOW_ELEMENT | NodeFilter.SHOW_TEXT, (node) =>
    node instanceof Element && node.matches(unseen) ? NodeFilter.FILTER_REJECT : NodeFilter.FILTER_ACCEPT,
  );
  const all: string[] = [];
  while (words.nextNode()) {
    const node = words.currentNode;
    if (node instanceof Text) all.push(node.data.trim());
    else if (node instanceof HTMLInputElement && ["radio", "checkbox"].includes(node.type))
      all.push(node.checked ? "[x]" : "[ ]");
    else if (node instanceof HTMLInputElement || node instanceof HTMLTextAreaElement)
      all.push(node.value && `[${node.value}]`);
    // The digits of a count roll for as long as nobody draws them.
    else if (node instanceof HTMLElement && node.matches(".ant-scroll-number")) all.push(node.title);
    else if (node instanceof Element && node.role === "switch")
      all.push(node.ariaChecked === "true" ? "[on]" : "[off]");
  }
  return all.filter(Boolean);
}
