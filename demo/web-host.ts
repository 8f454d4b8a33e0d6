/*
 * Answers a few fixed paths, and those of applications outside the demo, with small standalone
 * HTML pages. serveHostPage looks for the exact path in a table, then for another application's
 * name in the path, and renders what it finds; any other path gives undefined.
 */
import { STORE_PACKAGE } from "@/data/access";
import { applicationNames } from "./access";

/**
 * The link field is the label of the page's one link, not an address; the link leads to "/".
 */
interface Page {
  title: string;
  text: string;
  link: string;
  /** Runs when the page opens. */
  script?: string;
}

const legal: Page = {
  title: "Terms and privacy",
  text: "Here stand the rental store's terms. The demo rents nothing out.",
  link: "Back",
};

const map: Page = {
  title: "Map service",
  text: "Here the map service shows the place, or the way there. The demo has none.",
  link: "Back",
};

/** What the platform's web host and the map service show beside the application. */
const pages: Record<string, Page> = {
  "/accounts/login": {
    title: "Your sign-in has expired",
    text: "Please sign in again. You will come back to the page that you were on.",
    link: "Sign in",
  },
  "/accounts/forgot": {
    title: "Change your password",
    text: "Here the platform sends a link for a new password. All accounts of the demo keep theirs.",
    link: "Back",
  },
  "/privacy": {
    title: "Privacy policy",
    text: "The demo platform runs on this computer only and forgets everything when it stops.",
    link: "Back",
  },
  // On a phone the store is an app of its own, which the application knows by the name of its package.
  "/store/open": {
    title: "Rental store",
    text: "This browser now shows the store. Sign in as 9000000017, or sign up with any other number; the console prints the code. /store/leave leads back.",
    link: "Open the store",
    script: `localStorage.clear(); localStorage.setItem("package_name", "${STORE_PACKAGE}")`,
  },
  "/store/leave": {
    title: "You have left the store",
    text: "This browser shows the platform again.",
    link: "Sign in",
    script: "localStorage.clear()",
  },
  "/messaging/send": {
    title: "Messaging service",
    text: "Here the messaging service opens a chat with the store's support. The demo has none.",
    link: "Back",
  },
  "/legal/terms": legal,
  "/legal/privacy-policy": legal,
  "/maps": map,
  "/maps/search/": map,
};

/** The applications that this client is for; the platform has more. */
const ownApplications = [6, 12, 16, 17];

/**
 * A name such as "Asset Care" becomes "asset-care".
 */
const segmentOf = (name: string) => name.toLowerCase().replaceAll(" ", "-");

function otherApplication(pathname: string): Page | undefined {
  // Matches just the application's first page, with or without a closing slash. For other paths
  // the segment is undefined, which equals no name, so nothing is found.
  const segment = /^\/enterprise\/\d+\/([^/]+)\/?$/.exec(pathname)?.[1];
  const found = Object.entries(applicationNames).find(([, name]) => segmentOf(name) === segment);
  // Object.entries gives the keys as text, so the id is turned into a number before it is
  // compared.
  if (!found || ownApplications.includes(Number(found[0]))) return undefined;
  return { title: found[1], text: "This application is not part of the demo.", link: "Back" };
}

/**
 * Browsers don't send the hash to the server, so a script in the page copies it to the link and
 * the way back keeps it. The script stands after the link because it must find it, and the page's
 * own script runs last. Nothing is escaped here, so the texts must be valid HTML and the script
 * valid JavaScript.
 */
const markupOf = ({ title, text, link, script = "" }: Page) => `<!doctype html>
<html lang="en">
<meta charset="utf-8"><meta name="viewport" content="width=device-width, initial-scale=1"><title>${title}</title>
<style>
  body { min-height: 100vh; margin: 0; display: grid; place-content: center; justify-items: center; gap: 16px;
    padding: 24px; box-sizing: border-box; background: #f3f5f8; color: #1b2733; text-align: center; font: 16px/1.5 system-ui, sans-serif }
  h1, p { margin: 0; max-width: 400px } h1 { font-size: 22px }
  a { padding: 10px 24px; border-radius: 8px; background: #ff8500; color: #1b2733; font-weight: 600; text-decoration: none }
</style>
<h1>${title}</h1><p>${text}</p><a href="/">${link}</a>
<script>document.querySelector("a").href = "/" + location.hash; ${script}</script>
</html>`;

export function serveHostPage(pathname: string): string | undefined {
  const page = pages[pathname] ?? otherApplication(pathname);
  return page && markupOf(page);
}
