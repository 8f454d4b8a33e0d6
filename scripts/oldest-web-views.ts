import { readFileSync } from "node:fs";
import { fileURLToPath } from "node:url";
import { minifySync, type Plugin } from "vite";

/** The oldest web views that the application runs in; the README names them too. */
export const oldestWebViews = ["chrome88", "safari15"];

const file = fileURLToPath(new URL("../www/js/missing-functions.js", import.meta.url));
const missingFunctions = minifySync(file, readFileSync(file, "utf8")).code;

/** A worker starts with nothing of what the page has: every file of one begins with them. */
export const forWorkers = { output: { banner: missingFunctions } };

/** What lays a page out in later web views only, and can't be rewritten by the build. */
const unknownStyles = /:has\(|@(?:container|layer|scope)\b/;

export const forPage: Plugin = {
  name: "oldest-web-views",
  enforce: "pre",
  // The application is a module, and those wait for the end of the page.
  transformIndexHtml: () => [{ tag: "script", injectTo: "head", children: missingFunctions }],
  transform: {
    filter: { id: { include: /\.css($|\?)/, exclude: /node_modules/ } },
    handler(styles) {
      const [found] = unknownStyles.exec(styles) ?? [];
      if (found) this.error(`The oldest web views don't know "${found}": let the component set a class.`);
    },
  },
};
