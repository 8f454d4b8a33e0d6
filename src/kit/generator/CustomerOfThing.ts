import { createContext } from "react";

/** Names the customer of a thing to partners: each of their customers may have a "DG 1". */
export const CustomerOfThing = createContext((_thing_id: number): string | undefined => undefined);
