export const worker = () => new Worker(new URL("./tanks.worker.ts", import.meta.url), { type: "module" });
