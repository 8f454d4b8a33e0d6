/*
 * Puts the table components through their layouts: loading and empty states, sideways scrolling, a
 * narrow container, grouped rows, ten thousand rows, columns the user can customize, and no props
 * at all. Nearly all of it draws on one generated list of 57 generators and one set of columns,
 * cut or reshaped for each case. ConfigTable is the exception and takes the report table defaults.
 * The values come from index arithmetic, so the tables look the same on each load.
 */
import { useState } from "react";
import type { UserPreferences } from "@/data/access";
import { AntTag } from "@/kit/controls/AntTag";
import { TwinTabs } from "@/kit/controls/TwinTabs";
import type { TableListColumn } from "@/kit/tables/columns";
import { ConfigTable } from "@/kit/tables/ConfigTable";
import { CustomizableTable } from "@/kit/tables/CustomizableTable";
import { reportTableDefaults } from "@/kit/published/report-table-defaults";
import { TableList } from "@/kit/tables/TableList";
import { plainText } from "@/kit/text/markup";
import { Piece, Pieces } from "../Piece";

interface Generator {
  key: number;
  name: string;
  status: string;
  hours: number;
  /**
   * Text with its unit, such as "13 %", so comparing two of these as strings would put "100 %"
   * before "13 %".
   */
  fuel: string;
  customer: string;
  address: string;
  /**
   * The action is a link target, either a path within the application or a tel: address.
   */
  contact: { title: string; action: string }[];
}

const customers = ["Brightfield Dairy", "Orvane Cold Storage", "Saltmarsh Hospital"];
/**
 * The multipliers scatter the values without chance: index 4 gives 62 + 28 = 90 kVA and 1516 %
 * 1204 = 312 hours. Names repeat after 40 rows, so the key, not the name, identifies a row. Status
 * and customer both follow index % 3, which makes the stopped generators exactly those of the
 * first customer. One address in four is long, to make cells wrap or overflow.
 */
const generators: Generator[] = Array.from({ length: 57 }, (_, index) => ({
  key: index + 1,
  name: `Genset ${62 + ((index * 7) % 40)} kVA`,
  status: index % 3 ? "Running" : "Stopped",
  hours: (index * 379) % 1204,
  fuel: `${(index * 13) % 100} %`,
  customer: customers[index % 3],
  address: index % 4 ? "Plant 2" : "Plot 14, Industrial Estate Phase II, Whitefield Main Road",
  contact: [
    { title: "Details", action: `/dg-monitoring/things/${index}` },
    { title: "Call", action: "tel:+911234567890" },
  ],
}));

/**
 * Name, status and hours can be sorted; the other columns have no sorter. One title carries
 * markup, which is why Customizable runs titles through plainText.
 */
const columns: TableListColumn<Generator>[] = [
  { title: "Generator", dataIndex: "name", sorter: (one, other) => one.name.localeCompare(other.name) },
  {
    title: "Status",
    dataIndex: "status",
    sorter: (one, other) => one.status.localeCompare(other.status),
    render: (status) => <AntTag color={status === "Running" ? "success" : "error"}>{String(status)}</AntTag>,
  },
  {
    title: "Run hours (h)",
    dataIndex: "hours",
    align: "right",
    // Subtraction orders the hours as numbers; compared as text, 1137 would come before 379.
    sorter: (one, other) => one.hours - other.hours,
  },
  { title: "Fuel", dataIndex: "fuel", align: "right" },
  { title: "CO<sub>2</sub> saved by", dataIndex: "customer" },
  { title: "Address", dataIndex: "address" },
  { title: "Contact", dataIndex: "contact", type: "link" },
];

function Responsive() {
  // "loading" and "empty" both hand over no rows and differ in the loading flag alone.
  const [state, setState] = useState("data");
  return (
    <>
      <div style={{ marginBottom: 16 }}>
        <TwinTabs
          value={state}
          onChange={setState}
          tab_array={["data", "loading", "empty"].map((name) => ({ value: name, name }))}
        />
      </div>
      <TableList
        columns={columns}
        dataSource={state === "data" ? generators : []}
        horizontalScroll={false}
        sticky
        passProps={{ loading: state === "loading" }}
      />
    </>
  );
}

/**
 * Gives each customer the next four generators: rows 0 to 3, 4 to 7 and 8 to 11. This ignores the
 * customer stored in the generator, which is taken out of the child rows so that the name stands
 * on the parent alone.
 */
const sites = customers.map((customer, index) => ({
  key: customer,
  customer,
  children: generators.slice(index * 4, index * 4 + 4).map(({ customer: _customer, ...row }) => row),
}));
/**
 * Typed by the parent rows, though all columns but the first name fields that exist on the
 * children.
 */
const siteColumns: TableListColumn<(typeof sites)[number]>[] = [
  { title: "Customer", dataIndex: "customer", span: true },
  { title: "Generator", dataIndex: "name" },
  { title: "Status", dataIndex: "status" },
  { title: "Run hours (h)", dataIndex: "hours", align: "right" },
  { title: "Fuel", dataIndex: "fuel", align: "right" },
];

/**
 * Repeats the 57 generators under new keys. Row 57 is a copy of the first generator with key 57;
 * without the override, keys would recur every 57 rows and React needs them unique.
 */
const manyRows = Array.from({ length: 10_000 }, (_, index) => ({ ...generators[index % 57], key: index }));

function Customizable() {
  // Starts empty and is replaced by whatever the table reports, so choices last until the
  // component is unmounted.
  const [preferences, setPreferences] = useState<UserPreferences>({});
  // The first six columns leave out the contact links, whose cells hold arrays and not text. The
  // columns are rebuilt with title, dataIndex and pdf_title, so sorters, renderers and alignment
  // are not carried over.
  return (
    <CustomizableTable
      client_id={5}
      logged_in_user_client_id={5}
      user_id={7}
      application_id={16}
      preferenceKeys={["trip_view", "trips_18"]}
      currentUserPreferences={preferences}
      updateCurrentUserPreference={setPreferences}
      tableProps={{
        dataSource: generators.slice(0, 5),
        pagination: false,
        columns: columns.slice(0, 6).map(({ title, dataIndex = "" }) => ({
          title,
          dataIndex: String(dataIndex),
          pdf_title: plainText(String(title)),
        })),
      }}
    />
  );
}

const { config, head_data, row_data } = reportTableDefaults.table_data;

/**
 * Three of the blocks are plain divs and not Pieces, two of them with an id by which they can be
 * found on the page. The 900 pixel limit keeps that table narrow even in a wide window. For
 * ConfigTable, pagination_data comes after the spread so that it replaces any value in the default
 * config.
 */
export default function Tables() {
  return (
    <Pieces>
      <div className="kit-piece-wide" id="responsive">
        <Responsive />
      </div>
      <Piece name="TableList on a page's own card, scrolling sideways where it is narrow" wide>
        <TableList columns={columns} dataSource={generators.slice(0, 8)} shadow={false} />
      </Piece>
      <div className="kit-piece-wide" style={{ maxWidth: 900 }}>
        <TableList columns={columns} dataSource={generators.slice(0, 8)} horizontalScroll={false} />
      </div>
      <div className="kit-piece-wide" id="grouped">
        <TableList columns={siteColumns} dataSource={sites} horizontalScroll={false} isGrouped level={1} />
      </div>
      <Piece name="10,000 rows without a pager" wide>
        <TableList
          columns={columns}
          dataSource={manyRows}
          shadow={false}
          customPagination={{ noPagination: true }}
        />
      </Piece>
      <Piece name="CustomizableTable" wide>
        <Customizable />
      </Piece>
      <Piece name="ConfigTable" wide>
        <ConfigTable
          config_data={{ ...config, pagination_data: { pageSize: 10, showSizeChanger: true } } as never}
          columns={head_data as never}
          dataSource={row_data}
        />
      </Piece>
      <Piece name="Without anything">
        <TableList />
        <ConfigTable />
        <CustomizableTable />
      </Piece>
    </Pieces>
  );
}
