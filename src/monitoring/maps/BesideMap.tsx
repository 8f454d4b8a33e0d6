import { createContext, use, type ReactNode } from "react";
import { createPortal } from "react-dom";

export const PlaceBesideMap = createContext<HTMLElement | null>(null);

/**
 * What a panel wants seen together with the map, like the stops of a trip. It gets a column beside
 * the map, on a phone a place below it; on narrow screens the sheet steps back meanwhile.
 */
export function BesideMap({ children }: { children: ReactNode }) {
  const place = use(PlaceBesideMap);
  return place && createPortal(children, place);
}
