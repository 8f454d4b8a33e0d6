import { lazy } from "react";
import { compact } from "es-toolkit";
import { isDetailedViewEnabled, isRealTimePageEnabled } from "../../pieces/widgets/thing-view";
import type { PickOptions, SheetTab } from "../options";
import type { MapPanelProps } from "../panel-props";
import { GenericPanelHeader } from "../panels/GenericPanelHeader";
import { isPollution } from "../panels/pollution";
import { assetsOf, isMoving } from "./things";

// Each brings charts, and many only look at the map.
const PanelContent = lazy(async () => ({ default: (await import("../panels/PanelContent")).PanelContent }));
const GenericDetailedView = lazy(async () => ({
  default: (await import("../../detailed-view")).GenericDetailedView,
}));
const RealTimeBody = lazy(async () => ({ default: (await import("../../real-time")).RealTimeBody }));

const overview: SheetTab = { key: "overview", name: "Overview" };
const analytics: SheetTab = {
  key: "analytics",
  name: "Analytics",
  Body: ({ page, live, thing }) => <GenericDetailedView {...page} live={live} selected_id={thing.id} />,
};
const analogView: SheetTab = {
  key: "real-time",
  name: "Analog View",
  Body: ({ page, live, thing, row }) => <RealTimeBody page={page} thing={thing} row={row} live={live} />,
};

/** The panel of a pollution station holds its detailed view already. */
const tabsOf = ({ page, thing, totalData }: MapPanelProps) =>
  compact([
    overview,
    isDetailedViewEnabled(thing.id, totalData) && !isPollution(thing, page.vendor_id) && analytics,
    isRealTimePageEnabled(thing.id, totalData) && analogView,
  ]);

export const pickOptions: PickOptions = {
  Header: GenericPanelHeader,
  Panel: PanelContent,
  tabsOf,
  isMoving: ({ thing }, { totalData, rows }) =>
    assetsOf([thing], totalData.things_categories, rows).some(isMoving),
  isGeneric: true,
  hasView: (view, { thing }, { totalData }) =>
    (view === "real-time" ? isRealTimePageEnabled : isDetailedViewEnabled)(thing.id, totalData),
  beginsOpen: true,
};
