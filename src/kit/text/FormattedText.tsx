import { createElement, type ReactNode } from "react";
import { type Piece, readMarkup } from "./markup";

const draw = (piece: Piece, index: number): ReactNode =>
  typeof piece === "string" ? piece : createElement(piece.shape, { key: index }, ...piece.pieces.map(draw));

/** A name or caption that may hold markup such as "CO<sub>2</sub>". Nothing in it can run, load or link. */
export const FormattedText = ({ text }: { text: string | null | undefined }) =>
  text && /[<&]/.test(text) ? readMarkup(text).map(draw) : text;
