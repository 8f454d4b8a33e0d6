import type { ReactNode } from "react";
import CloseOutlined from "@ant-design/icons/CloseOutlined";
import EnvironmentOutlined from "@ant-design/icons/EnvironmentOutlined";
import HomeOutlined from "@ant-design/icons/HomeOutlined";
import { type Position, positionText } from "./geometry";
import "./ThingCard.css";

export interface CardFigure {
  name: string;
  icon: ReactNode;
  text: string | undefined;
}

interface Props {
  pointer: { hoverText?: string; kva?: string };
  at: Position;
  address?: string;
  figures?: CardFigure[];
  onClose: () => void;
}

/** What a moving thing tells while the pointer rests on it. */
export function ThingCard({ pointer, at, address, figures = [], onClose }: Props) {
  const rows: CardFigure[] = [
    ...figures,
    { name: "Position", icon: <EnvironmentOutlined aria-hidden />, text: positionText(at) },
    { name: "Address", icon: <HomeOutlined aria-hidden />, text: address },
  ];
  return (
    <section className="klvr-thing-card">
      <header>
        <h3>
          {pointer.hoverText} {pointer.kva && <small>{pointer.kva}</small>}
        </h3>
        <button type="button" aria-label="Close" onClick={onClose}>
          <CloseOutlined />
        </button>
      </header>
      <dl>
        {rows
          .filter(({ text }) => text)
          .map(({ name, icon, text }) => (
            <div key={name}>
              <dt title={name}>
                {icon}
                <span className="klvr-spoken">{name}</span>
              </dt>
              <dd>{text}</dd>
            </div>
          ))}
      </dl>
    </section>
  );
}
