import { useSyncExternalStore } from "react";

type Channels = [red: number, green: number, blue: number];

const white: Channels = [1, 1, 1];
const black: Channels = [0, 0, 0];

const channelsOf = (colour: string) =>
  [1, 3, 5].map((at) => Number.parseInt(colour.slice(at, at + 2), 16) / 255) as Channels;

const ink = channelsOf("#1b2733");

const textOf = (channels: Channels) =>
  `#${channels
    .map((channel) =>
      Math.round(channel * 255)
        .toString(16)
        .padStart(2, "0"),
    )
    .join("")}`;

function luminance(channels: Channels) {
  const [red, green, blue] = channels.map((channel) =>
    channel <= 0.04045 ? channel / 12.92 : ((channel + 0.055) / 1.055) ** 2.4,
  ) as Channels;
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue;
}

function contrast(one: Channels, other: Channels) {
  const [a, b] = [luminance(one), luminance(other)];
  return (Math.max(a, b) + 0.05) / (Math.min(a, b) + 0.05);
}

/** Weaker channels sink faster than the strongest one: evenly darkened, orange turns brown. */
function shade(channels: Channels, strength: number) {
  const strongest = Math.max(...channels) || 1;
  return channels.map((channel) => strongest * (channel / strongest) ** 1.3 * strength) as Channels;
}

/** The brand's colours as style variables. White text on a bright brand colour can't be read in the sun. */
export function brandVariables(colour: string) {
  const brand = channelsOf(colour);
  let strength = 1;
  const tint = brand.map((channel) => 1 - (1 - channel) * (0x29 / 255)) as Channels;
  // Small text needs 4.5 on the brand's own tint, too, and keeps that when the colours are rounded.
  const isReadable = (text: Channels) => contrast(text, white) >= 5.3 && contrast(text, tint) >= 4.55;
  while (!isReadable(shade(brand, strength))) strength -= 0.01;
  return {
    "--defaultColor": colour,
    "--hoverColor": `${colour}29`,
    "--brandStrong": textOf(shade(brand, strength)),
    "--brandStrongHover": textOf(shade(brand, strength * 0.83)),
    "--onBrand": textOf([white, ink].find((text) => contrast(brand, text) >= 4.5) ?? black),
  };
}

const listeners = new Set<() => void>();
let current = "";

/** Sets the brand's colour (as #rrggbb) for style sheets, controls, charts and maps. */
export function applyBrandColour(colour: string) {
  if (colour === current) return;
  current = colour;
  for (const [name, value] of Object.entries(brandVariables(colour))) {
    document.documentElement.style.setProperty(name, value);
  }
  for (const listener of listeners) listener();
}

/** For what draws itself, like charts and maps: tells when to read `themeValue` again. Returns the way out. */
export function onBrandChange(listener: () => void) {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}

/** Draws the component again when the brand's colour changes. */
export const useBrandColour = () => useSyncExternalStore(onBrandChange, () => current);

/** A variable of theme.css as it stands now, for what can't take `var(--name)`. */
export const themeValue = (name: `--${string}`) =>
  getComputedStyle(document.documentElement).getPropertyValue(name).trim();
