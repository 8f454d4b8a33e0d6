import ArrowLeftOutlined from "@ant-design/icons/ArrowLeftOutlined";
import { Link } from "react-router";

/** Where the arrow leads: an address, or whatever the page does. */
export type WayBack = { label?: string } & ({ to: string } | { onClick(): void });

const LOOK = "klvr-icon-button klvr-icon-button-quiet";

/** The arrow before a heading. */
export function BackButton({ label = "Back", ...way }: WayBack) {
  const arrow = <ArrowLeftOutlined aria-hidden />;
  return "to" in way ? (
    <Link className={LOOK} aria-label={label} to={way.to}>
      {arrow}
    </Link>
  ) : (
    <button type="button" className={LOOK} aria-label={label} onClick={() => way.onClick()}>
      {arrow}
    </button>
  );
}
