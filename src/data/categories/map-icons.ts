/** The colours of the map's legend; pictures can't read the theme's variables. */
const colors = { online: "#1cb89e", switch_off: "#ff0000", offline: "#858787" };

const dot = `<circle cx="14" cy="13" r="5" fill="#fff"/>`;

/** Its head tells the state without the colour, too. */
const pin = (color: string, head: string) =>
  `data:image/svg+xml,${encodeURIComponent(
    `<svg xmlns="http://www.w3.org/2000/svg" width="28" height="36" viewBox="0 0 28 36">` +
      `<path d="M14 35C14 35 26 22 26 13A12 12 0 1 0 2 13C2 22 14 35 14 35Z" fill="${color}" stroke="#fff" stroke-width="2"/>` +
      `${head}</svg>`,
  )}`;

/** Markers by a thing's state, for categories without pictures of their own. */
export const mapIcons = {
  online: pin(colors.online, dot),
  switch_off: pin(colors.switch_off, `<circle cx="14" cy="13" r="8.5" fill="#fff"/>`),
  offline: pin(
    colors.offline,
    `${dot}<path d="M6 20 21 5" stroke="${colors.offline}" stroke-width="3"/><path d="M7.5 21.5 22.5 6.5" stroke="#fff" stroke-width="2"/>`,
  ),
};
