/** What the demo's cameras look at: a yard with a smoking stack, and trucks that drive by. */
interface Shape {
  x: number;
  y: number;
  width: number;
  height: number;
  colour: string;
  isRound?: boolean;
}

/** A camera that looks straight ahead sees this much of the yard, from 0, 0. */
export const sight = { width: 640, height: 360 };
/** The ends of the yard. */
export const yard = { left: -640, right: 1280, top: -180, bottom: 540 };

const box = (x: number, y: number, width: number, height: number, colour: string): Shape => ({
  x,
  y,
  width,
  height,
  colour,
});
const windowsOf = (left: number, top: number, count: number) =>
  Array.from({ length: count }, (_, index) => box(left + index * 44, top, 24, 20, "#dfe7ec"));

const standing = [
  box(yard.left, yard.top, 1920, 420, "#c8dbe8"),
  box(yard.left, 240, 1920, 300, "#a9ab9d"),
  box(yard.left, 284, 1920, 40, "#6f757c"),
  box(-520, 120, 260, 120, "#8c7f73"),
  ...windowsOf(-490, 150, 5),
  box(-180, 190, 120, 50, "#5f7f9c"),
  box(90, 150, 170, 90, "#7d8794"),
  ...windowsOf(110, 170, 3),
  box(300, 110, 22, 130, "#66707d"),
  box(350, 170, 190, 70, "#7d8794"),
  box(620, 130, 90, 110, "#b9b2a4"),
  box(740, 130, 90, 110, "#b9b2a4"),
  box(900, 80, 240, 160, "#66707d"),
  ...windowsOf(925, 110, 5),
  ...windowsOf(925, 160, 5),
];

/** The yard at a moment, from back to front. */
export function shapesAt(time: number): Shape[] {
  const smoke = [0, 1, 2, 3, 4, 5].map((puff) => {
    const age = (time / 9 + puff / 6) % 1;
    const size = 14 + 34 * age;
    const [x, y] = [311 + 50 * age + 10 * Math.sin(time + puff), 104 - 120 * age];
    return { ...box(x - size / 2, y - size / 2, size, size, "#eef2f4"), isRound: true };
  });
  const trucks = [0, 1, 2].flatMap((truck) => {
    const x = yard.left + ((time * 70 + truck * 640) % 1920);
    return [box(x, 282, 62, 28, "#c0622a"), box(x + 64, 290, 18, 20, "#3c4754")];
  });
  return [...standing, ...smoke, ...trucks];
}

/** The yard as a picture of its own. */
export const still =
  `<svg xmlns="http://www.w3.org/2000/svg" width="${sight.width}" height="${sight.height}">` +
  shapesAt(5)
    .map(({ isRound, x, y, width, height, colour }) => {
      const round = isRound ? ` rx="${width / 2}"` : "";
      return `<rect x="${x}" y="${y}" width="${width}" height="${height}"${round} fill="${colour}"/>`;
    })
    .join("") +
  `</svg>`;
