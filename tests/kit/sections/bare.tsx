/*
 * Draws what the kit's index exports, first without props and, where an entry in empty exists, a
 * second time with empty lists. Each example sits in a guard of its own, so one that throws leaves
 * the others standing.
 */
import { type ComponentType, createElement } from "react";
import * as kit from "@/kit";
import { PartGuard } from "@/kit/feedback/PartGuard";
import { Piece, Pieces } from "../Piece";

type Kit = typeof kit;
/**
 * Ties each entry to the props of the component of that name, so a misspelt prop or a name the kit
 * does not export fails the type check.
 */
type EmptyProps = {
  [Name in keyof Kit]?: Kit[Name] extends ComponentType<infer Props> ? Partial<Props> : never;
};

/** What a page hands in while its lists hold nothing. */
const empty: EmptyProps = {
  ActivityPanel: { data: [], type: [] },
  AntButton: { type: "custom", buttons: [] },
  AntCheckboxGroup: { options: [] },
  AntDrawerWithSearch: { totalDrawerArray: [] },
  AntSelect: { options: [] },
  AntTree: { treeData: [] },
  Audit: { config: [] },
  ButtonGenerator: { generator: { head_text: [], buttons: [] } },
  CalendarHeatmap: { data: [], colors: [] },
  CardView: { dataPacket: [] },
  DrawerFilter: { filterData: [] },
  Filter: { filterData: [] },
  FilterSelect: { filterData: [] },
  FilterSelectWithSearch: { filterData: [] },
  GraphHighcharts: { graphData: { config: {}, series_data: [] } },
  GraphWithCard: { graphData: { config: {}, series_data: [] } },
  HtmlTable: { selected_things: [1], table_header: [], table_data: [] },
  Kpis: { data: [] },
  ListView: { data: [], icons: [] },
  MapGoogle: { mapPointers: [], legends: [] },
  ParameterWithValue: { paramWithValue: { parameterData: [] } },
  ReportController: { conf: [], data: [] },
  SearchDropdown: { dropdownList: [] },
  TableList: { columns: [], dataSource: [] },
  TableListOld: { columns: [], dataSource: [] },
  Text: { header_text: [] },
  TwinTabs: { tab_array: [] },
  WaterFallGraph: { missions: [] },
};

const notDrawn = new Set(["AntConfirmModal", "AntInfoModal", "AntMessage", "AntNotification"]);
/**
 * The cast treats every export as a component. One that cannot be drawn has to be named in
 * notDrawn, or it would be passed to createElement like the rest.
 */
const components = Object.entries(kit as unknown as Record<string, ComponentType>).filter(
  ([name]) => !notDrawn.has(name),
);
/**
 * AntTree, for instance, gives two examples, "AntTree" and "AntTree: empty lists", while a
 * component without an entry gives one. The suffix also keeps the names distinct, as they serve as
 * React keys.
 */
const examples = components.flatMap(([name, component]) => [
  { name, component, props: {} },
  ...(name in empty
    ? [{ name: `${name}: empty lists`, component, props: empty[name as keyof Kit] as object }]
    : []),
]);

/** Every piece of the kit's index as it looks before a page has anything to hand in. */
export default function Bare() {
  return (
    <Pieces>
      {examples.map(({ name, component, props }) => (
        <Piece key={name} name={name}>
          <PartGuard name={name}>{createElement(component, props)}</PartGuard>
        </Piece>
      ))}
    </Pieces>
  );
}
