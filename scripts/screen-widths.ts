import type { Plugin } from "vite";
import { DESK_WIDTH, PHONE_WIDTH, TABLET_WIDTH } from "../src/data/screen.ts";

const queries = {
  "(--phone)": `(max-width: ${PHONE_WIDTH - 1}px)`,
  "(--wider-than-phone)": `(min-width: ${PHONE_WIDTH}px)`,
  "(--desk)": `(min-width: ${DESK_WIDTH}px)`,
  "(--narrower-than-desk)": `(max-width: ${DESK_WIDTH - 1}px)`,
  "(--tablet-or-desk)": `(min-width: ${TABLET_WIDTH}px)`,
  "(--narrower-than-tablet)": `(max-width: ${TABLET_WIDTH - 1}px)`,
};

/** A media query can't read a variable: style sheets name the phone and the desk, and the build writes their widths. */
export const screenWidths: Plugin = {
  name: "screen-widths",
  enforce: "pre",
  transform: {
    filter: { id: /\.css($|\?)/ },
    handler: (styles) => ({
      code: Object.entries(queries).reduce(
        (written, [name, query]) => written.replaceAll(name, query),
        styles,
      ),
      map: null,
    }),
  },
};
