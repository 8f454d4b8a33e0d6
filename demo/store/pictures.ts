/**
 * Draws the store's pictures as SVG text, computed from the requested path alone. storePicture
 * reads the path and hands over to the scooter or the specimen drawing, and both wrap their shapes
 * with this helper. Nothing is stored, so a path gives the same picture each time.
 */
const svg = (width: number, height: number, content: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">${content}</svg>`;

/**
 * Paint and luggage are both picked by the model's remainder, and both lists have three entries,
 * so a colour goes with one kind of luggage. Lists of different lengths would mix them.
 */
const paints = ["#2a9d8f", "#3a6ea5", "#d9822b"];
/** What stands behind the seat: nothing, a case, a box. */
const luggage = ["", "M62 92h46v26H68z", "M44 62h68v58H44z"];

/**
 * The turned view is the same drawing mirrored: the matrix maps x to 320 - x, so the wheel at 240
 * lands at 80. The backdrop lies outside the mirrored group and only changes its colour.
 */
function scooter(model: number, isTurned: boolean) {
  const paint = paints[model % paints.length];
  const wheel = (x: number) =>
    `<circle cx="${x}" cy="186" r="27" fill="#1b2733"/><circle cx="${x}" cy="186" r="12" fill="#d5dce4"/>`;
  return svg(
    320,
    240,
    `<rect width="320" height="240" fill="${isTurned ? "#f6efe4" : "#e9f0f6"}"/>
<ellipse cx="162" cy="214" rx="122" ry="7" fill="#1b2733" opacity=".12"/>
<g transform="${isTurned ? "matrix(-1 0 0 1 320 0)" : ""}" stroke-linejoin="round" stroke-linecap="round">
${wheel(88)}${wheel(240)}
<path d="M240 186L208 62M192 58l24 2" stroke="#33424f" stroke-width="8" fill="none"/>
<path d="M52 172q0-42 44-42h58q2 42 22 42h18q20-16 10-84h18l18 62q24 0 32 24l-34-6q-24 4-28 22h-86l-8-18z" fill="${paint}"/>
<path d="M86 124h70" stroke="#1b2733" stroke-width="16"/>
<path d="${luggage[model % luggage.length]}" fill="#33424f" stroke="#33424f" stroke-width="8"/>
<circle cx="222" cy="76" r="8" fill="#ffd75e"/></g>`,
  );
}

/** Like no real document. */
const specimen = (title: string, side: string) =>
  svg(
    340,
    214,
    `<rect width="340" height="214" rx="12" fill="#eef2f6"/><rect width="340" height="44" fill="#33424f"/>
<g font-family="sans-serif"><text x="18" y="29" font-size="18" fill="#fff">${title}, ${side}</text>
<text x="130" y="188" font-size="22" fill="#5b6776">SPECIMEN</text></g>
${side === "front" ? '<circle cx="62" cy="100" r="24" fill="#a3afbc"/><path d="M22 176a40 44 0 0 1 80 0z" fill="#a3afbc"/>' : ""}
<path d="M130 80h170M130 108h130M130 136h150" stroke="#c5ced8" stroke-width="10"/>`,
  );

/**
 * Paths count models from 1, the drawing from 0: "/media/scooters/5-1.svg" is model 4, which takes
 * the second paint (4 % 3 = 1) and is turned. Any other view digit is drawn unturned. A path that
 * fits neither pattern gives undefined.
 */
export function storePicture(pathname: string): string | undefined {
  const [, group, view] = /^\/media\/scooters\/(\d+)-(\d)\.svg$/.exec(pathname) ?? [];
  if (group) return scooter(Number(group) - 1, view === "1");
  const [, kind, side] = /^\/media\/documents\/(identity|licence)-(front|back)\.svg$/.exec(pathname) ?? [];
  return side && specimen(kind === "identity" ? "Identity card" : "Licence", side);
}
