import type { Plugin } from "vite";
import { PHONE_WIDTH } from "../src/data/screen.ts";

/** A media query can't read a variable: style sheets name the phone, and the build writes its width. */
export const phoneWidth: Plugin = {
  name: "phone-width",
  enforce: "pre",
  transform: {
    filter: { id: /\.css($|\?)/ },
    handler: (styles) =>
      styles
        .replaceAll("(--phone)", `(max-width: ${PHONE_WIDTH - 1}px)`)
        .replaceAll("(--wider-than-phone)", `(min-width: ${PHONE_WIDTH}px)`),
  },
};
