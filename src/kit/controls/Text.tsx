import type { ReactNode } from "react";
import { kitControl } from "./kit-control";

export interface TextProps {
  header_text?: ReactNode[];
  /** "bold". */
  type?: string;
}

const Lines = ({ header_text = [], type }: TextProps) => (
  <div className={type === "bold" ? "head-text-bold" : "head-text"}>
    {header_text.map((line, index) => (
      // Lines have no names of their own and never change places.
      // oxlint-disable-next-line react/no-array-index-key
      <div key={index} className="header-text">
        {line}
      </div>
    ))}
  </div>
);

/** The header lines beside labelled inputs. */
export const Text = kitControl(Lines);
