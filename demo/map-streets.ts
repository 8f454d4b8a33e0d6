import { distance, nearestTown } from "./places";
import { between, choose, random } from "./world/noise";

/** A block between four streets is as large as a tile of this zoom: some 35 metres. */
const BLOCK_ZOOM = 20;
const STREETS_FROM = 16;
const HOUSES_FROM = 18;
const NAMES_FROM = 19;
/** Blocks along the side of a quarter, which is either built up or fields. */
const QUARTER = 6;

const crops = ["#eef2e0", "#e6eed8", "#f3f1e1", "#eaf0e2"];
const streetNames = ["Mill", "Station", "Market", "Canal", "Depot", "School", "Garden", "Foundry", "Orchard"];

/** In blocks from the world's upper left corner. */
type Spot = [east: number, south: number];

/** Crossings stand a little off the grid, and alike for every tile that shows them. */
const crossing = (column: number, row: number): Spot => [
  column + between(-0.12, 0.12, column, row, 1),
  row + between(-0.12, 0.12, column, row, 2),
];

/** A spot in a block, by the parts of its width and height. */
function within(column: number, row: number, across: number, down: number): Spot {
  const mix = (from: Spot, to: Spot, part: number): Spot => [
    from[0] + (to[0] - from[0]) * part,
    from[1] + (to[1] - from[1]) * part,
  ];
  const side = (edge: number) => mix(crossing(column, edge), crossing(column + 1, edge), across);
  return mix(side(row), side(row + 1), down);
}

const outline = (column: number, row: number, left: number, top: number, right: number, bottom: number) => [
  within(column, row, left, top),
  within(column, row, right, top),
  within(column, row, right, bottom),
  within(column, row, left, bottom),
];

/** Of a block's nine plots, those that are built on. */
const housesOf = (column: number, row: number, share: number): Spot[][] =>
  Array.from({ length: 9 }, (_, plot) => plot)
    .filter((plot) => random(column, row, 10 + plot) < share)
    .map((plot) => {
      const [left, top] = [0.1 + (plot % 3) * 0.28, 0.1 + Math.floor(plot / 3) * 0.28];
      const size = (turn: number) => between(0.15, 0.24, column, row, turn + plot);
      return outline(column, row, left, top, left + size(20), top + size(30));
    });

/** The nearer a town, the more quarters are built up. */
function isBuiltUp(column: number, row: number): boolean {
  const blocks = 2 ** BLOCK_ZOOM;
  const latitude = (Math.atan(Math.sinh(Math.PI * (1 - (2 * row) / blocks))) * 180) / Math.PI;
  const longitude = (column / blocks) * 360 - 180;
  const town = nearestTown(latitude, longitude);
  return town !== undefined && distance(latitude, longitude, town) < between(3, 9, column, row, 3);
}

/** Made-up streets, houses and fields, so that a map close to a thing shows more than bare land. */
export function streets(zoom: number, x: number, y: number, tileSize: number): string {
  if (zoom < STREETS_FROM) return "";
  const blocks = 2 ** (BLOCK_ZOOM - zoom);
  const scale = tileSize / blocks;
  const pixels = ([east, south]: Spot) =>
    `${((east - x * blocks) * scale).toFixed(1)} ${((south - y * blocks) * scale).toFixed(1)}`;
  const line = (spots: Spot[]) => `M${spots.map(pixels).join("L")}`;
  const quarters = new Map<string, boolean>();
  const inTown = (column: number, row: number) => {
    const corner: Spot = [column - (column % QUARTER), row - (row % QUARTER)];
    if (!quarters.has(`${corner}`)) quarters.set(`${corner}`, isBuiltUp(...corner));
    return quarters.get(`${corner}`);
  };

  const drawn = { ground: "", ways: "", houses: "", names: "" };
  for (let column = x * blocks - 1; column <= (x + 1) * blocks; column++) {
    for (let row = y * blocks - 1; row <= (y + 1) * blocks; row++) {
      const isTown = inTown(column, row);
      const isGreen = !isTown || random(column, row, 4) < 0.08;
      if (isGreen) {
        const field = line(outline(column, row, 0.02, 0.02, 0.98, 0.98));
        drawn.ground += `<path d="${field}Z" fill="${choose(crops, column, row, 5)}"/>`;
      }
      if (zoom >= HOUSES_FROM) {
        for (const house of housesOf(column, row, isGreen ? 0.06 : 0.8)) drawn.houses += `${line(house)}Z`;
      }
      const corner = crossing(column, row);
      if (isTown || column % QUARTER === 0) drawn.ways += line([corner, crossing(column, row + 1)]);
      if (!isTown && row % QUARTER !== 0) continue;
      const next = crossing(column + 1, row);
      drawn.ways += line([corner, next]);
      if (zoom >= NAMES_FROM && (column + row) % 2 === 0) {
        const slope = (Math.atan2(next[1] - corner[1], next[0] - corner[0]) * 180) / Math.PI;
        const place = `translate(${pixels(within(column, row, 0.5, 0))}) rotate(${slope.toFixed(1)})`;
        drawn.names += `<text class="s" y="1.6" transform="${place}">${choose(streetNames, row)} Street</text>`;
      }
    }
  }
  const width = Math.max(scale * 0.09, 1.5);
  const way = `<path d="${drawn.ways}" fill="none" stroke-linecap="round"`;
  return (
    drawn.ground +
    `<path d="${drawn.houses}" fill="#e8e4da" stroke="#d9d3c5" stroke-width="0.5"/>` +
    `${way} stroke="#e0dbcf" stroke-width="${width + 1}"/>${way} stroke="#fff" stroke-width="${width}"/>` +
    drawn.names
  );
}
