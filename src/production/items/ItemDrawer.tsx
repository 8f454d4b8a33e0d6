import type { ReactNode } from "react";
import { isPhone } from "@/data/screen";
import { AntDrawer } from "@/kit/controls/AntDrawer";
import type { InventoryRow } from "./rows";

interface Props {
  row: InventoryRow;
  /** Follows the item's name in the title. */
  remark?: ReactNode;
  /** On wide screens. */
  width: number;
  /** Neither a click beside it nor the Escape key closes it. */
  holdsWork?: boolean;
  onClose(): void;
  children: ReactNode;
}

/** A drawer about one item; it is open as long as it is mounted. */
export const ItemDrawer = ({ row, remark, width, holdsWork, onClose, children }: Props) => (
  <AntDrawer
    visible
    className="production-drawer"
    title={
      <>
        {[row.name, row.sl_no].filter(Boolean).join(" - ")} {remark && <small>{remark}</small>}
      </>
    }
    width={isPhone() ? "100%" : Math.min(width, window.innerWidth)}
    maskClosable={!holdsWork}
    keyboard={!holdsWork}
    onClose={onClose}
  >
    {children}
  </AntDrawer>
);
