export const worker = () => new Worker(new URL("./vehicles.worker.ts", import.meta.url), { type: "module" });
