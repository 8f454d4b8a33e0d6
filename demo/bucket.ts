import { randomBytes } from "node:crypto";
import type { IncomingMessage, ServerResponse } from "node:http";
import { buffer } from "node:stream/consumers";
import { firmwares } from "./devices/firmware";

/** Forms are posted here, and what they store is read below it; `.env.demo` names the same place. */
export const BUCKET = "/bucket/";

/** Good for as long as the platform runs. */
export const signedFields = {
  "X-Amz-Credential": "demo",
  "X-Amz-Algorithm": "demo",
  "X-Amz-Date": new Date().toISOString(),
  "X-Amz-Security-Token": "demo",
  Policy: "kelvra/",
  "X-Amz-Signature": randomBytes(16).toString("hex"),
};

const files = new Map<string, Buffer>(
  firmwares.map(({ file_path, version }) => [file_path, Buffer.from(`Demo firmware ${version}\n`)]),
);

export const holdsFile = (key: string) => files.has(key);

async function store(request: IncomingMessage): Promise<number> {
  const headers = { "Content-Type": request.headers["content-type"] ?? "" };
  const form = await new Response(await buffer(request), { headers }).formData().catch(() => undefined);
  const [key, file] = [form?.get("key"), form?.get("file")];
  if (typeof key !== "string" || !(file instanceof Blob)) return 400;
  const isSigned = Object.entries(signedFields).every(([name, value]) => form!.get(name) === value);
  if (!isSigned || !key.startsWith(signedFields.Policy)) return 403;
  files.set(key, Buffer.from(await file.arrayBuffer()));
  return 204;
}

export async function serveBucket(request: IncomingMessage, response: ServerResponse, pathname: string) {
  if (request.method === "POST") return void response.writeHead(await store(request)).end();
  const file = files.get(decodeURIComponent(pathname.slice(BUCKET.length)));
  if (!file) return void response.writeHead(404).end("There is no such file.");
  // Whatever was uploaded is handed out as a file, never shown as a page of this host.
  response.writeHead(200, {
    "Content-Type": "application/octet-stream",
    "Content-Disposition": "attachment",
  });
  response.end(file);
}
