import type { ReactNode } from "react";
import { CloseButton } from "@/kit/actions/CloseButton";
import { ThingTypeImage } from "@/kit/figures/ThingTypeImage";
import { StatusDot } from "../../pieces/StatusDot";
import { categoryOf, headerRecordOf } from "../../pieces/thing-header/header";
import type { MapPanelProps } from "../panel-props";
import "./panel-header.css";

interface Props extends MapPanelProps {
  /** Whether it can stand still while it is connected; by default as its category says. */
  canStop?: boolean;
  runningName?: string;
  /** Follows the time of the newest data: the state in the page's words. */
  state?: ReactNode;
  /** Stands before the close button. */
  aside?: ReactNode;
  children?: ReactNode;
}

/** Which thing is picked, and when it was last heard of. */
export function PanelHeader({ page, thing, row, status, totalData, onClose, ...props }: Props) {
  const { things_categories = [] } = totalData;
  const header = headerRecordOf(thing, row, things_categories, page.vendor_id, undefined);
  const canStop = props.canStop ?? header.status_option_includes_stopped;
  return (
    <header className="map-panel-header">
      <div className="map-panel-title">
        <ThingTypeImage src={header.thing_category_icon} background="transparent" />
        <div className="map-panel-name">
          <small>{categoryOf(things_categories, thing)?.name}</small>
          <h2 title={thing.name}>{thing.name}</h2>
          {!header.no_status && (
            <p>
              <StatusDot
                status={canStop || status === "2" ? status : "1"}
                isTank={!canStop}
                runningName={props.runningName}
              />
              {header.date} {props.state}
            </p>
          )}
        </div>
        {props.aside}
        <CloseButton onClick={onClose} />
      </div>
      {props.children}
    </header>
  );
}
