import EnvironmentOutlined from "@ant-design/icons/EnvironmentOutlined";
import MenuUnfoldOutlined from "@ant-design/icons/MenuUnfoldOutlined";
import { RunStatus, ThingCategoryId } from "@/data/records";
import { AntTooltip } from "@/kit/controls/AntTooltip";
import { Awaited } from "@/kit/feedback/Awaited";
import { ThingTypeImage } from "@/kit/figures/ThingTypeImage";
import { StatusDot } from "../StatusDot";
import type { HeaderRecord, ThingDetail } from "./header-record";
import { MaintenanceText } from "./MaintenanceText";
import { PageSwitch } from "./PageSwitch";
import { thingStateOf } from "./ThingSelectDrawer";
import "./common-header.css";

interface Props {
  head_obj: HeaderRecord;
  /** Opens the choice of another thing. */
  showDrawer(): void;
  /** Short address; absent while it is looked up, and empty when none was found. */
  location?: string;
  hasPlace: boolean;
  isPellmora?: boolean;
  /** Views that the thing has. */
  detailed_view?: boolean;
  analog_view?: boolean;
  view_switch_value: "detailed-view" | "real-time";
  changeView(view: string): void;
  is_close?: boolean;
  switchClose(): void;
}

const statusOfLook = {
  online: RunStatus.running,
  offline: RunStatus.notConnected,
  "switch-off": RunStatus.stopped,
};

/** When the newest data came, with the mark and in the colour of the thing's state. */
function Status({ head_obj, isPellmora }: Pick<Props, "head_obj" | "isPellmora">) {
  const state = thingStateOf({ ...head_obj, onOffStatus: head_obj.dgStatus });
  if (!state) return null;
  const hasMachine = head_obj.status_option_includes_stopped;
  const saysOffline = state.look === "offline" && (hasMachine || !isPellmora);
  return (
    <p className={`common-header-status ${state.look}`}>
      <StatusDot status={statusOfLook[state.look]} isTank={!hasMachine} />
      {head_obj.date}
      {saysOffline && <strong>Offline</strong>}
    </p>
  );
}

const Detail = ({ detail: { name, value } }: { detail: ThingDetail }) => (
  <AntTooltip title={value === "NA" ? "" : value}>
    <span className="common-header-detail">
      {name}
      <b>{value || "-"}</b>
    </span>
  </AntTooltip>
);

/** What the page shows, how it is, and the ways to another thing, another view and back. */
export function GeneratorCommonHeader(props: Props) {
  const { head_obj, showDrawer, location, hasPlace, isPellmora, detailed_view, analog_view } = props;
  const category = head_obj.thing_details.find(({ key }) => key === "category");
  const details = head_obj.thing_details.filter((detail) => detail !== category);
  const views = [
    ...(detailed_view ? [{ key: "detailed-view", name: "Detailed View" }] : []),
    ...(analog_view ? [{ key: "real-time", name: "Analog View" }] : []),
  ];
  return (
    <header id="common_header" className="common-header klvr-card">
      <button
        type="button"
        className="klvr-icon-button common-header-menu"
        title="Other things"
        aria-label="Other things"
        onClick={showDrawer}
      >
        <MenuUnfoldOutlined />
      </button>
      <ThingTypeImage src={head_obj.thing_category_icon} title={category?.value} />
      <div className="common-header-name">
        <h1>{head_obj.name}</h1>
        <Status head_obj={head_obj} isPellmora={isPellmora} />
      </div>
      <div className="common-header-details">
        {details.map((detail) => (
          <Detail key={detail.key} detail={detail} />
        ))}
        {hasPlace && location !== "" && (
          <AntTooltip title={location}>
            <span className="common-header-detail is-place">
              <EnvironmentOutlined aria-hidden /> Location: <b>{location ?? <Awaited digits={16} />}</b>
            </span>
          </AntTooltip>
        )}
        {head_obj.cat === ThingCategoryId.generator && (
          <MaintenanceText text={head_obj.maintenance} isConnected={head_obj.dgStatus !== "2"} />
        )}
      </div>
      <PageSwitch
        options={views}
        value={props.view_switch_value}
        changeView={props.changeView}
        is_close={props.is_close}
        switchClose={props.switchClose}
        isPellmora={isPellmora}
      />
    </header>
  );
}
