/**
 * Starts a new module worker at each call, its script found relative to this module.
 */
export const worker = () => new Worker(new URL("./meters.worker.ts", import.meta.url), { type: "module" });
