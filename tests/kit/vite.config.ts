// Every piece of the kit on one page: npm run kit
import { fileURLToPath } from "node:url";
import { defineConfig, mergeConfig, type Plugin } from "vite";
import application from "../../vite.config.ts";

const port = Number(process.env["PORT"] ?? 5190);

/** Pieces show the demo platform's pictures, map tiles and places, without a platform beside the page. */
const pictureServices: Plugin = {
  name: "picture-services",
  configureServer(server) {
    const load = (file: string) =>
      server.ssrLoadModule(fileURLToPath(new URL(`../../demo/${file}`, import.meta.url)));
    server.middlewares.use(async (request, response, next) => {
      const address = new URL(request.url ?? "", "http://localhost");
      if (address.pathname.startsWith("/tiles/")) {
        const { serveTile } = (await load("tiles.ts")) as typeof import("../../demo/tiles");
        response.setHeader("Content-Type", "image/svg+xml").end(serveTile(address.pathname));
      } else if (address.pathname.startsWith("/media/")) {
        const { servePicture } = (await load("pictures.ts")) as typeof import("../../demo/pictures");
        response.setHeader("Content-Type", "image/svg+xml").end(servePicture(address.pathname));
      } else if (address.pathname.startsWith("/places/")) {
        const { servePlaces } = (await load("places.ts")) as typeof import("../../demo/places");
        response.end(JSON.stringify(servePlaces(address)));
      } else next();
    });
  },
};

export default mergeConfig(
  application,
  defineConfig({
    mode: "demo",
    root: fileURLToPath(new URL(".", import.meta.url)),
    plugins: [pictureServices],
    publicDir: fileURLToPath(new URL("../../www/public", import.meta.url)),
    cacheDir: fileURLToPath(new URL(`../../node_modules/.vite/kit-${port}`, import.meta.url)),
    server: { port, strictPort: true },
    // The application's files are grouped for its many pages; this is one.
    build: { rolldownOptions: { output: { codeSplitting: true } } },
  }),
);
