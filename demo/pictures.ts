import { mdiGauge } from "@mdi/js";
import { signOfFigure } from "@/kit/icons/figure-signs";
import { signOfKind } from "@/kit/icons/kind-signs";
import { still } from "./cameras/yard";
import { storePicture } from "./store/pictures";

const signPicture = (sign: string, colour: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="48" height="48" viewBox="0 0 24 24" fill="${colour}">` +
  `<path d="${sign}"/></svg>`;

/** The address of a parameter's picture; cards tell those without one by a letter. */
export function figurePicture({ key, name }: { key: string; name: string }): string | undefined {
  // Under the key of an engine's coolant, rooms report their air.
  const figure = name === "Temperature" ? "temperature" : key;
  return signOfFigure(figure) && `/media/figures/${figure}.svg`;
}

/** Answers /media/categories/{id}.svg, /media/figures/{key}.svg, the store's pictures and /media/cameras/{id}.svg. */
export function servePicture(pathname: string): string {
  const [, kind, name = ""] = /^\/media\/(categories|figures)\/(.+)\.svg$/.exec(pathname) ?? [];
  if (kind === "categories") return signPicture(signOfKind(Number(name)) ?? mdiGauge, "#5d6675");
  if (kind === "figures") return signPicture(signOfFigure(name) ?? mdiGauge, "#b24d00");
  return storePicture(pathname) ?? still;
}
