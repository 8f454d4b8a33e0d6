import { measure } from "/work/main/bench/measure";
const { default: figures } = await import("/work/main/bench/kit.bench.ts");
for (const f of figures) { console.log(f.name, await measure(f)); console.log("against ms", (await measure({...f, work: f.against})).time); }
process.exit(0);
