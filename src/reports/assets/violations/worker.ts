export const worker = () =>
  new Worker(new URL("./violations.worker.ts", import.meta.url), { type: "module" });
