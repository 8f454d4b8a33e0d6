// Every piece of the kit on one page: PORT=5190 npx vite -c tests/kit/vite.config.ts
import { fileURLToPath } from "node:url";
import { defineConfig, mergeConfig } from "vite";
import application from "../../vite.config";

export default mergeConfig(
  application,
  defineConfig({
    root: fileURLToPath(new URL(".", import.meta.url)),
    publicDir: fileURLToPath(new URL("../../www/public", import.meta.url)),
    cacheDir: `/tmp/kit-page-${process.env["PORT"] ?? 5190}`,
    server: { port: Number(process.env["PORT"] ?? 5190), strictPort: true },
  }),
);
