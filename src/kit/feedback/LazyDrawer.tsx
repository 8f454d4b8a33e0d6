import type { ReactNode } from "react";
import { AntDrawer } from "../controls/AntDrawer";
import { LazyPart } from "./LazyPart";

interface Props {
  name: string;
  onClose(): void;
  children: ReactNode;
}

/** A `LazyPart` that lies over the page, as a drawer or a dialog: so does the word of its failure. */
export const LazyDrawer = ({ onClose, ...part }: Props) => (
  <LazyPart
    {...part}
    renderNotice={(notice) => (
      <AntDrawer visible aria-label={part.name} onClose={onClose}>
        {notice}
      </AntDrawer>
    )}
  />
);
