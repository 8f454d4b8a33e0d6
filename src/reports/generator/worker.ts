export const worker = () => new Worker(new URL("./generator.worker.ts", import.meta.url), { type: "module" });
