import { openPage } from "./browser";
import type { Figure } from "./measure";

const large = await openPage("map-page/page.tsx");
const small = await openPage("map-page/page.tsx");

export default [
  {
    name: "opening the map of 2,000 things against reading their list",
    work: () => large.evaluate("open()"),
    against: () => large.evaluate("read(), 0"),
    atMost: 8,
  },
  {
    name: "a live message to a map of 2,000 things against one of 20",
    work: () => large.evaluate("receive(2000)"),
    against: () => small.evaluate("receive(20)"),
    atMost: 3,
  },
  {
    name: "a keystroke in the search of a map of 10,000 things against one of 100",
    work: () => large.evaluate("type(10_000)"),
    against: () => small.evaluate("type(100)"),
    atMost: 3,
  },
] satisfies Figure[];
