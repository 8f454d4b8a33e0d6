import type { ReactNode } from "react";

export interface TextProps {
  header_text?: ReactNode[];
  /** "bold". */
  type?: string;
}

/** The header lines beside labelled inputs. */
export const Text = ({ header_text = [], type }: TextProps) => (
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
