import type { ServerResponse } from "node:http";
import { pdfOf } from "../pdf";

export const MANUALS = "/files-storage/download";

export function serveManual(response: ServerResponse, query: URLSearchParams) {
  const name = /^production\/qc\/testing-manuals\/([\w-]+)\.pdf$/.exec(query.get("filename") ?? "")?.[1];
  if (!name) return void response.writeHead(404).end("There is no such file.");
  response.writeHead(200, { "Content-Type": "application/pdf" }).end(pdfOf(`Testing manual: ${name}`));
}
