import fs from "node:fs";
import type { IncomingMessage, ServerResponse } from "node:http";
import path from "node:path";
import compression from "compression";
import sirv from "sirv";

type Middleware = (request: IncomingMessage, response: ServerResponse, next: () => void) => void;

/** Whatever is answered after it goes out compressed, where that pays and the browser can read it. */
export const compress = compression() as unknown as Middleware;

/** The build names these after their content: under one name they never change. */
const isHashed = (pathname: string) => pathname.startsWith("/assets/");

/** The built application; an unknown path is the application's own business. */
export function applicationIn(folder: string) {
  const files = sirv(folder, {
    // Looks at the folder for each request: it may be built again while the platform runs.
    dev: true,
    etag: true,
    single: true,
    setHeaders: (response, pathname) =>
      response.setHeader(
        "Cache-Control",
        isHashed(pathname) ? "public, max-age=31536000, immutable" : "no-cache",
      ),
  });
  return (request: IncomingMessage, response: ServerResponse) => {
    // The web host also shows the application below the path of a customer.
    request.url = request.url?.replace(/^\/enterprise\/[^/?]+\/[^/?]+(?=\/)/, "");
    files(request, response, () => {
      const isBuilt = fs.existsSync(path.join(folder, "index.html"));
      response.writeHead(isBuilt ? 404 : 503, { "Content-Type": "text/plain" });
      response.end(isBuilt ? "There is no such file." : "The application is not built: run npm start.");
    });
  };
}
