import type { ReactNode } from "react";
import CloseOutlined from "@ant-design/icons/CloseOutlined";
import { isPhone } from "@/data/screen";
import { BackButton } from "@/kit/actions/BackButton";
import { AntDrawer } from "@/kit/controls/AntDrawer";
import { classes } from "@/kit/controls/classes";
import "./details.css";

/** Stays while what stands in it changes. Forms live in it, so neither Escape nor a press beside it closes it. */
export const WideDrawer = ({ children }: { children: ReactNode }) => (
  <AntDrawer
    visible
    className="customer-drawer"
    aria-label="Customer details"
    width="min(1320px, 100vw)"
    closable={false}
    maskClosable={false}
    keyboard={false}
    push={false}
  >
    {children}
  </AntDrawer>
);

export const IconButton = ({ name, icon, onClick }: { name: string; icon: ReactNode; onClick(): void }) => (
  <button
    type="button"
    className="klvr-icon-button klvr-icon-button-quiet"
    aria-label={name}
    title={name}
    onClick={() => onClick()}
  >
    <span aria-hidden>{icon}</span>
  </button>
);

interface Props {
  name: string;
  id?: number;
  /** Controls beside the name. */
  before?: ReactNode;
  after?: ReactNode;
  tabs?: ReactNode;
  /** The body is a page with margins of its own. */
  holdsPage?: boolean;
  onClose(): void;
  children: ReactNode;
}

/** The title, the tabs and the scrolling body of a `WideDrawer`. */
export const DrawerFrame = ({ name, id, before, after, tabs, holdsPage, onClose, children }: Props) => (
  <div id="customer_view_form">
    <div className="customer-title">
      {isPhone() ? <BackButton onClick={onClose} /> : before}
      <h2>
        {name} {id !== undefined && <small>{isPhone() ? `ID: ${id}` : `(ID: ${id})`}</small>}
      </h2>
      <div className="customer-title-controls">{after}</div>
      {!isPhone() && <IconButton name="Close" icon={<CloseOutlined />} onClick={onClose} />}
    </div>
    {tabs}
    <div className={classes("customer-body", !holdsPage && "with-margins")}>{children}</div>
  </div>
);
