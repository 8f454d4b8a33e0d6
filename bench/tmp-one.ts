import { measure } from "./measure";
const { default: figures } = await import("./dashboard.bench");
for (const figure of figures) { const { ratio, time } = await measure(figure); console.log(ratio.toFixed(3), "at most", figure.atMost, figure.name, time.toFixed(1), "ms"); }
process.exit(0);
