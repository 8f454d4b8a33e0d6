import { readdirSync } from "node:fs";
import { measure, type Figure, type TakenFigure } from "./measure";

const files = readdirSync(new URL(".", import.meta.url), { recursive: true, encoding: "utf8" })
  .filter((file) => file.endsWith(".bench.ts") && file.includes(process.argv[2] ?? ""))
  .sort();

let missed = false;
for (const file of files) {
  const { default: figures } = (await import(`./${file}`)) as { default: (Figure | TakenFigure)[] };
  for (const figure of figures) {
    const taken: { ratio: number; time?: number } = await ("take" in figure
      ? figure.take()
      : measure(figure));
    const { ratio, time } = taken;
    const isSlow = ratio > figure.atMost;
    missed ||= isSlow;
    const bound = `(at most ${Number(figure.atMost.toPrecision(3))})`;
    console.log(
      `${isSlow ? "MISSED" : "ok    "} ${ratio.toFixed(3).padStart(8)} ${bound.padEnd(15)} ${figure.name}${time === undefined ? "" : `: ${Number(time.toPrecision(2))} ms`}`,
    );
  }
}
// Timers and sockets of what was measured would keep the process alive.
process.exit(missed ? 1 : 0);
