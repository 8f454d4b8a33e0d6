export const worker = () => new Worker(new URL("./trips.worker.ts", import.meta.url), { type: "module" });
