import type { ReactNode } from "react";
import { Link } from "react-router";
import { type Fact, Facts } from "@/kit/text/Facts";
import "./RowCard.css";

interface Props {
  /** Before the title: an icon or an initial. */
  picture?: ReactNode;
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
  /** Makes it a link instead. */
  to?: string;
}

function Title({ title, onOpen, to }: Pick<Props, "title" | "onOpen" | "to">) {
  if (to)
    return (
      <Link className="row-card-title" to={to}>
        {title}
      </Link>
    );
  if (!onOpen) return <span className="row-card-title">{title}</span>;
  return (
    <button type="button" className="row-card-title" onClick={() => onOpen()}>
      {title}
    </button>
  );
}

/** A row of a list as a phone shows it. */
export const RowCard = ({ picture, caption, corner, facts, children, actions, ...title }: Props) => (
  <article className="klvr-card row-card">
    <header className={picture ? "with-picture" : undefined}>
      {picture && <span className="row-card-picture">{picture}</span>}
      <Title {...title} />
      {corner}
      {caption && <p className="row-card-caption">{caption}</p>}
    </header>
    {facts && <Facts asGrid facts={facts} />}
    {children}
    {actions && <footer>{actions}</footer>}
  </article>
);
