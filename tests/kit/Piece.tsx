import type { ReactNode } from "react";

interface Props {
  name: string;
  /** Takes the whole width of the page. */
  wide?: boolean;
  children: ReactNode;
}

export const Pieces = ({ children }: { children: ReactNode }) => <div className="kit-pieces">{children}</div>;

/** One piece of the kit on a card, under its name. */
export const Piece = ({ name, wide, children }: Props) => (
  <div className={wide ? "klvr-card kit-piece kit-piece-wide" : "klvr-card kit-piece"}>
    <h2>{name}</h2>
    {children}
  </div>
);
