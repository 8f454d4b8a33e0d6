import { Link } from "react-router";
import type { MenuEntry } from "@/data/access";
import { classes } from "@/kit/controls/classes";
import { KitIcon } from "@/kit/icons/KitIcon";
import { trackMenu } from "@/data/analytics";
import "./mobile-menu-bar.css";

interface Props {
  entries: MenuEntry[];
  currentKey?: string;
  onSelect(): void;
}

/** The phone's most used pages, within reach of the thumb. */
export function MobileMenuBar({ entries, currentKey, onSelect }: Props) {
  if (entries.length === 0) return null;
  return (
    <nav className="mobile-menu" aria-label="Main pages">
      {entries.map(({ key, url, icon_type, page_name }) => {
        const isCurrent = key === currentKey;
        return (
          <Link
            key={key}
            to={url}
            className={classes("mobile-menu-entry", isCurrent && "selected")}
            aria-current={isCurrent ? "page" : undefined}
            onClick={() => {
              trackMenu(key);
              onSelect();
            }}
          >
            <KitIcon type={icon_type} />
            <span>{page_name}</span>
          </Link>
        );
      })}
    </nav>
  );
}
