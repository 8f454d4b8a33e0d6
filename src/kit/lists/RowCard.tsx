import type { ReactNode } from "react";
import { type Fact, Facts } from "@/kit/text/Facts";
import "./RowCard.css";

interface Props {
  title: ReactNode;
  /** A quiet line below the title. */
  caption?: ReactNode;
  /** In the corner: a `StateTag`, or a menu. */
  corner?: ReactNode;
  facts?: readonly (Fact | false)[];
  /** What is no fact, below them. */
  children?: ReactNode;
  /** Buttons at its foot. */
  actions?: ReactNode;
  /** Makes the whole card a button; controls on it keep their own work. */
  onOpen?(): void;
}

/** A row of a list as a phone shows it. */
export const RowCard = ({ title, caption, corner, facts, children, actions, onOpen }: Props) => (
  <article className="klvr-card row-card">
    <header>
      {onOpen ? (
        <button type="button" className="row-card-title" onClick={() => onOpen()}>
          {title}
        </button>
      ) : (
        <span className="row-card-title">{title}</span>
      )}
      {corner}
      {caption && <p className="row-card-caption">{caption}</p>}
    </header>
    {facts && <Facts asGrid facts={facts} />}
    {children}
    {actions && <footer>{actions}</footer>}
  </article>
);
