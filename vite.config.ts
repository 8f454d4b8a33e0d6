import { availableParallelism } from "node:os";
import { fileURLToPath } from "node:url";
import react from "@vitejs/plugin-react";
import type { Plugin } from "vite";
import { defineConfig } from "vitest/config";
import { BaseSequencer } from "vitest/node";
import { codeSplitting } from "./scripts/files-of-the-build.ts";
import { forPage, forWorkers, oldestWebViews } from "./scripts/oldest-web-views.ts";
import { screenWidths } from "./scripts/screen-widths.ts";
import { settingsOfTheBuild } from "./scripts/settings-of-the-build.ts";

// Whatever the machine has set: the tests tell the times of this zone, and React's production version can't be tested.
if (process.env["VITEST"]) Object.assign(process.env, { TZ: "UTC", NODE_ENV: "test" });

const here = (path: string) => fileURLToPath(new URL(path, import.meta.url));

// jsPDF loads these only for its HTML and SVG input, which the application never gives it.
const neverCalled = ["html2canvas", "canvg", "dompurify"];

/** What the demo platform answers while the application comes from here, also for the web host (`demo/web-host.ts`). */
const platformPaths = [
  ...["-", "v1\\.0", "v1\\.3", "change-log", "diagnostics", "api", "socket\\.io"],
  ...["invoices", "tiles", "places", "media", "bucket", "maps", "partner", "accounts", "privacy", "legal"],
  ...["store", "messaging", "checkout"],
];

/** The phone's container puts its own script beside the page; it has to run before ours. */
const containerScript: Plugin = {
  name: "container-script",
  apply: (_, { mode }) => mode.endsWith("phone"),
  transformIndexHtml: () => [{ tag: "script", attrs: { src: "cordova.js" }, injectTo: "head" }],
};

type TestFiles = Parameters<BaseSequencer["sort"]>[0];

/** The tour takes as long as all other tests together, so it runs beside them from the start; the quick ones fill the end. */
class LongestFirst extends BaseSequencer {
  override async sort(files: TestFiles) {
    const rankOf = ({ moduleId, project }: TestFiles[number]) =>
      moduleId.endsWith("tour.test.ts") ? 0 : project.name === "browser" ? 1 : 2;
    return (await super.sort(files)).toSorted((one, other) => rankOf(one) - rankOf(other));
  }
}

export default defineConfig({
  root: here("www"),
  cacheDir: here("node_modules/.vite"),
  // The phone's container serves the folder from an address of its own choosing.
  base: "./",
  resolve: {
    alias: [
      ...neverCalled.map((find) => ({ find, replacement: here("src/data/absent.ts") })),
      { find: /^@\//, replacement: here("src/") },
      { find: /^@demo\//, replacement: here("demo/") },
    ],
    dedupe: ["dayjs", "react", "react-dom"],
  },
  plugins: [settingsOfTheBuild, react(), containerScript, screenWidths, forPage],
  worker: { format: "es", rolldownOptions: forWorkers },
  build: {
    outDir: here("dist/web"),
    emptyOutDir: true,
    target: oldestWebViews,
    chunkSizeWarningLimit: 1500,
    manifest: true,
    // Most packages may be handed on only with their notices.
    license: { fileName: "licences.md" },
    rolldownOptions: { output: { codeSplitting } },
  },
  server: {
    port: 5173,
    proxy: {
      [`^/(${platformPaths.join("|")})([/?]|$)`]: {
        target: `http://127.0.0.1:${process.env["PLATFORM_PORT"] ?? 4173}`,
        ws: true,
      },
    },
  },
  test: {
    // What a test counts are its own calls.
    clearMocks: true,
    sequence: { sequencer: LongestFirst },
    // Of a worker, which then gives way to a new one. In a project's own part nothing reads it.
    vmMemoryLimit: "600MB",
    // Two at least: one alone gets all unit tests in one go, and they share their modules, mocked or not.
    maxWorkers: Math.max(2, Math.floor(availableParallelism() / 2)),
    projects: [
      {
        extends: true,
        root: here("."),
        test: {
          name: "unit",
          environment: "jsdom",
          // A worker loads jsdom once, not for every file.
          pool: "vmThreads",
          include: ["src/**/*.test.{ts,tsx}", "www/**/*.test.ts", "tests/rules/*.test.tsx"],
          setupFiles: [here("tests/setup.ts")],
          testTimeout: 20_000,
        },
      },
      {
        extends: true,
        root: here("."),
        test: {
          name: "demo",
          environment: "node",
          include: ["demo/**/*.test.ts"],
          setupFiles: [here("tests/clock.ts")],
          testTimeout: 20_000,
        },
      },
      {
        extends: true,
        root: here("."),
        test: {
          name: "browser",
          environment: "node",
          include: ["tests/**/*.test.ts"],
          setupFiles: [here("tests/clock.ts")],
          testTimeout: 60_000,
          hookTimeout: 120_000,
          // A busy machine draws late: only what never comes is a fault.
          expect: { poll: { timeout: 15_000 } },
        },
      },
    ],
  },
});
