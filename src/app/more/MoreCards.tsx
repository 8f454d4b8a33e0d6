import { Link } from "react-router";
import type { PageProps } from "@/data/access";
import { KitIcon } from "@/kit/icons/KitIcon";
import type { MoreCard } from "./cards";
import "./more.css";

interface Props extends Pick<PageProps, "isServed"> {
  cards: MoreCard[];
}

/** What has no room in the phone's menu bar. */
export const MoreCards = ({ cards, isServed }: Props) => (
  <nav id="iot-more-page-id" className="more-page" aria-label="More pages">
    {cards
      .filter(({ url }) => isServed?.(url))
      .map(({ label, icon, url }) => (
        <Link key={url} to={url} className="klvr-card more-card">
          <KitIcon type={icon} />
          {label}
        </Link>
      ))}
  </nav>
);
