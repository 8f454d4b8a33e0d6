export const worker = () => new Worker(new URL("./partner.worker.ts", import.meta.url), { type: "module" });
