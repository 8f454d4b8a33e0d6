import type { ReactNode } from "react";
import { isPhone } from "@/data/screen";
import { AntDrawer } from "@/kit/controls/AntDrawer";
import type { InventoryRow } from "./rows";

interface Props {
  row: InventoryRow;
  /** Follows the item's name in the title. */
  remark?: ReactNode;
  /** It is wide, and neither a click beside it nor the Escape key closes it. */
  holdsWork?: boolean;
  onClose(): void;
  children: ReactNode;
}

const NARROW = 560;

/** A drawer about one item; it is open as long as it is mounted. */
export const ItemDrawer = ({ row, remark, holdsWork, onClose, children }: Props) => (
  <AntDrawer
    visible
    className="production-drawer"
    title={
      <>
        {[row.name, row.sl_no].filter(Boolean).join(" - ")} {remark && <small>{remark}</small>}
      </>
    }
    width={isPhone() ? "100%" : Math.max(NARROW, holdsWork ? window.innerWidth - 200 : 0)}
    maskClosable={!holdsWork}
    keyboard={!holdsWork}
    onClose={onClose}
  >
    {children}
  </AntDrawer>
);
