import type { MenuEntry } from "@/data/access";
import { classes } from "@/kit/controls/classes";
import { KitIcon } from "@/kit/icons/KitIcon";
import { trackMenu } from "@/data/analytics";
import { EntryLink } from "./EntryLink";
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
          <EntryLink
            key={key}
            to={url}
            className={classes("mobile-menu-entry", isCurrent && "selected")}
            isCurrent={isCurrent}
            onClick={() => {
              trackMenu(key);
              onSelect();
            }}
          >
            <KitIcon type={icon_type} />
            <span>{page_name}</span>
          </EntryLink>
        );
      })}
    </nav>
  );
}
