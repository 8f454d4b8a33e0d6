import { readdirSync } from "node:fs";
import { ratioOf, type Figure } from "./measure";

const files = readdirSync(new URL(".", import.meta.url), { recursive: true, encoding: "utf8" })
  .filter((file) => file.endsWith(".bench.ts"))
  .sort();

for (const file of files) {
  const { default: figures } = (await import(`./${file}`)) as { default: Figure[] };
  for (const figure of figures) {
    const ratio = await ratioOf(figure);
    const missed = ratio > figure.atMost;
    if (missed) process.exitCode = 1;
    const bound = `(at most ${Number(figure.atMost.toPrecision(3))})`;
    console.log(
      `${missed ? "MISSED" : "ok    "} ${ratio.toFixed(3).padStart(8)} ${bound.padEnd(15)} ${figure.name}`,
    );
  }
}
