/*
 * Gathers the published kit components that need little more than props: buttons, footers, cards,
 * a sider, layout parts, filters and tables. Most samples are written in place, while the tables
 * borrow columns and rows from the report table defaults and the graph takes its data from the
 * graph defaults. One piece of state, the name of the last action, is written by the menu, the
 * custom buttons and the first footer, and is printed under the custom buttons. Several components
 * appear a second time with no props, to show what they render on their own.
 */
import { useState } from "react";
import { defaultGraphData } from "@/kit/defaults/graph-data";
import { AntButton } from "@/kit/controls/AntButton";
import { AntContent } from "@/kit/published/AntContent";
import { AntFooter } from "@/kit/published/AntFooter";
import { AntHeader } from "@/kit/published/AntHeader";
import { AntInputSearch } from "@/kit/published/AntInputSearch";
import { AntLayout } from "@/kit/published/AntLayout";
import { AntList } from "@/kit/published/AntList";
import { AntListItem } from "@/kit/published/AntListItem";
import { AntMenu } from "@/kit/controls/AntMenu";
import { AntMenuItem } from "@/kit/controls/AntMenuItem";
import { AntPopconfirm } from "@/kit/published/AntPopconfirm";
import { AntSider } from "@/kit/published/AntSider";
import { AntSlider } from "@/kit/published/AntSlider";
import { ButtonGenerator } from "@/kit/published/ButtonGenerator";
import { CardView } from "@/kit/published/CardView";
import { ColorPicker } from "@/kit/published/ColorPicker";
import { ConfigTableWithAction } from "@/kit/published/ConfigTableWithAction";
import { CustomUiButton } from "@/kit/published/CustomUiButton";
import { Filter } from "@/kit/published/Filter";
import { FilterSelect } from "@/kit/published/FilterSelect";
import { GraphWithCard } from "@/kit/published/GraphWithCard";
import { HtmlTable } from "@/kit/published/HtmlTable";
import { OkCloseFooter } from "@/kit/published/OkCloseFooter";
import { SearchDropdown } from "@/kit/published/SearchDropdown";
import { SvgIcon } from "@/kit/published/SvgIcon";
import { TableListOld } from "@/kit/published/TableListOld";
import { reportTableDefaults } from "@/kit/published/report-table-defaults";
import { Piece, Pieces } from "../Piece";

/**
 * Wrapped in objects because the list's renderItem takes name out of its argument. The layout's
 * footer counts the same array, so it reads "3 in all" and follows when a name is added.
 */
const gensets = ["Genset 125 kVA", "Genset 62 kVA", "Tank 4"].map((name) => ({ name }));
/**
 * Shared by both tree filters. The first one preselects "running", which is the value of a nested
 * node, so renaming that child means changing tree_value as well.
 */
const tree = [
  { value: "status", title: "Status", children: [{ value: "running", title: "Running" }] },
  { value: "fault", title: "With faults" },
];
/**
 * The tables below take the last two or three columns and the first three rows. slice returns new
 * arrays, so the shared defaults keep their full length, though the row and column objects inside
 * are still the same ones. The columns are cast to never, which fits any prop type; the compiler
 * therefore does not check them against the tables.
 */
const { head_data, row_data } = reportTableDefaults.table_data;

/** Pieces of the kit that no room uses. */
export default function Published() {
  // Receives a menu key, "New", "Ok" or "Close". The text stands in the first piece, so a click in
  // the footer piece shows its effect further up the page.
  const [last, setLast] = useState("nothing");
  // The click handler sits on the menu and not on the items, and gets the key of the item chosen:
  // Quick Add leaves "quick" as the last action. An item added here needs a key of its own but no
  // handler. The element is made inside the component because it needs setLast, and it goes to the
  // second custom button as its overlay.
  const menu = (
    <AntMenu onClick={({ key }) => setLast(key)}>
      <AntMenuItem key="customer">New Customer</AntMenuItem>
      <AntMenuItem key="quick">Quick Add</AntMenuItem>
    </AntMenu>
  );
  // The index can serve as key for the custom buttons because their array is a literal that is
  // never reordered. Their wrappers are positioned and have a fixed size, which gives a button
  // that is placed absolutely something to sit in. Among the cards, index < 2 gives a body to
  // Engine and Mains, while Tank gets undefined and shows a card without data. In the sider,
  // location_path matches no url exactly: it is the beginning of the Daily submenu url, and the
  // Reports item has no url itself.
  return (
    <Pieces>
      <Piece name="CustomUiButton: one action, several, none allowed">
        <div style={{ display: "flex", gap: 24 }}>
          {[{}, { isMultiple: true, overlay: menu }, { is_disabled: true }].map((props, index) => (
            // oxlint-disable-next-line react/no-array-index-key
            <div key={index} style={{ position: "relative", width: 60, height: 48 }}>
              <CustomUiButton {...props} button_text="New" onCustomUiButtonClick={() => setLast("New")} />
            </div>
          ))}
        </div>
        <p>Last action: {last}</p>
      </Piece>
      <Piece name="OkCloseFooter">
        <OkCloseFooter showPrevious onOk={() => setLast("Ok")} onClose={() => setLast("Close")} />
        <OkCloseFooter okLoading okText="Add Things" />
        <OkCloseFooter onlyBtn okDisabled />
      </Piece>
      <Piece name="ButtonGenerator">
        <ButtonGenerator
          generator={{
            head_text: ["Interval"],
            select_button: { label: ["Make"], select_option: [{ options: [{ value: 1, name: "One" }] }] },
            buttons: [
              { text: "Day", value: 1, ring_active: true },
              { text: "Week", value: 2 },
            ],
          }}
          select_value={[1]}
        />
        <ButtonGenerator />
      </Piece>
      <Piece name="SvgIcon, ColorPicker">
        <SvgIcon />
        <SvgIcon size={24} />
        <ColorPicker presetColors={["#ff8500", "#2497aa"]} />
      </Piece>
      <Piece name="CardView" wide>
        <CardView
          gutter={16}
          dataPacket={["Engine", "Mains", "Tank"].map((name, index) => ({
            name,
            span: 24,
            lg: 8,
            body_data:
              index < 2
                ? { data_packet: [{ head: "Now", data: [{ name: "Frequency", value: "50 Hz" }] }] }
                : undefined,
          }))}
        />
        <CardView />
      </Piece>
      <Piece name="AntSider">
        <AntSider
          location_path="/dg-monitoring/reports"
          SiderOptions={{
            collapsible: true,
            menu_items: [
              { key: "home", page_name: "Home", icon_type: "layout", url: "/dg-monitoring/home" },
              {
                key: "reports",
                page_name: "Reports",
                icon_type: "file-text",
                submenu_items: [{ key: "daily", name: "Daily", url: "/dg-monitoring/reports/daily" }],
              },
            ],
          }}
        />
      </Piece>
      <Piece name="AntInputSearch, AntSlider, AntPopconfirm">
        <AntInputSearch aria-label="Search gensets" placeholder="Search" />
        <AntSlider ariaLabelForHandle="Load" defaultValue={60} />
        <AntPopconfirm title="Remove this genset?">
          <AntButton>Remove</AntButton>
        </AntPopconfirm>
      </Piece>
      <Piece name="AntLayout, AntList">
        <AntLayout>
          <AntHeader>Gensets</AntHeader>
          <AntContent>
            <AntList dataSource={gensets} renderItem={({ name }) => <AntListItem>{name}</AntListItem>} />
          </AntContent>
          <AntFooter>{gensets.length} in all</AntFooter>
        </AntLayout>
      </Piece>
      <Piece name="GraphWithCard">
        <GraphWithCard
          paramData={{ name: "CO<sub>2</sub>", value: "412 ppm", icon: "images/kelvra-logo.svg" }}
          graphData={defaultGraphData.graph_data}
        />
      </Piece>
      <Piece name="HtmlTable">
        <HtmlTable
          selected_things={[101]}
          table_id="report"
          table_header={[
            { title: "Thing" },
            { key: "fuel", title: ["Fuel", " (L)"], children: [{ title: "avg" }] },
          ]}
          table_data={[[{ thing_name: "Genset 125", fuel: 12 }]]}
          for="pdf"
        />
      </Piece>
      <Piece name="Filter, FilterSelect, SearchDropdown">
        <Filter
          filterData={[
            {
              tree_data: tree,
              tree_value: ["running"],
              tree_checkable: true,
              multiple: true,
              placeholder: "Status",
            },
            { tree_data: tree, placeholder: "One" },
          ]}
        />
        <FilterSelect />
        <SearchDropdown dropdownList={["Pump A", "pump B", "Valve"]} />
      </Piece>
      <Piece name="ConfigTableWithAction">
        <ConfigTableWithAction
          config_data={{ rowSelect: true }}
          columns={head_data.slice(-2) as never}
          dataSource={row_data.slice(0, 3)}
          actionButton={{ show_action_link: true, text: "Add a reading", icon_type: "plus" }}
        />
      </Piece>
      <Piece name="TableListOld">
        <TableListOld
          columns={head_data.slice(-3) as never}
          dataSource={row_data.slice(0, 3)}
          customPagination={{}}
          passProps={{ pagination: false }}
        />
      </Piece>
      <Piece name="TableListOld, listing">
        <TableListOld
          columns={head_data.slice(-3) as never}
          dataSource={row_data.slice(0, 3)}
          horizontalScroll={false}
          breakPoint={4000}
          tableName="Readings"
        />
      </Piece>
      <Piece name="TableListOld without anything">
        <TableListOld />
      </Piece>
    </Pieces>
  );
}
