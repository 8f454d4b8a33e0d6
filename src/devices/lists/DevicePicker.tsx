import { Component, type ReactNode } from "react";
import CloseOutlined from "@ant-design/icons/CloseOutlined";
import PlusOutlined from "@ant-design/icons/PlusOutlined";
import { AntButton } from "@/kit/controls/AntButton";
import { onFirstPress } from "@/kit/controls/first-press";
import { searchByLabel } from "@/kit/controls/options";
import { difference, union } from "es-toolkit";
import { remember } from "@/data/remember";
import { isPhone } from "@/data/screen";
import { Select } from "@/kit/controls/plain";
import { FilterSelectWithSearch } from "@/kit/filters/FilterSelectWithSearch";
import { filterBarOf, keptRows } from "@/kit/filters/named";
import type { ListColumn } from "@/kit/lists/list-columns";
import { PagedRows } from "@/kit/lists/PagedRows";
import { type DeviceFilterValues, stockFilters } from "./filters";
import { type Catalogue, type DeviceRow, getFilteredStations, rowsWithIds } from "./rows";

interface Props {
  rows: readonly DeviceRow[];
  catalogue: Catalogue;
  picked: readonly number[];
  onChange(picked: number[]): void;
}

interface State {
  search: string;
  values: DeviceFilterValues;
  ticked: number[];
}

function columnsWith(verb: string, icon: ReactNode, move: (id: number) => void): ListColumn<DeviceRow>[] {
  const action = ({ id, qr_code }: DeviceRow) => (
    <button
      type="button"
      className="klvr-icon-button"
      title="Configure Device"
      aria-label={`${verb} ${qr_code}`}
      onClick={onFirstPress(() => move(id))}
    >
      {icon}
    </button>
  );
  return [
    { key: "qr", title: "QR Code", width: "30%", render: (row) => row.qr_code },
    { key: "project", title: "Project", width: "25%", align: "center", render: (row) => row.project || "-" },
    {
      key: "type",
      title: "Device Type",
      width: "25%",
      align: "center",
      render: (row) => row.type_name || "-",
    },
    { key: "action", title: "Action", width: "15%", align: "center", render: action },
  ];
}

const nameOf = ({ qr_code }: DeviceRow) => qr_code;

/** Which of the unassigned devices go to the customer: two lists, or one select on a phone. */
export class DevicePicker extends Component<Props, State> {
  override state: State = { search: "", values: {}, ticked: [] };

  private pick(ids: number[]) {
    this.props.onChange(union(this.props.picked, ids));
    this.setState(({ ticked }) => ({ ticked: difference(ticked, ids) }));
  }

  private readonly availableColumns = columnsWith("Add", <PlusOutlined />, (id) => this.pick([id]));
  private readonly pickedColumns = columnsWith("Remove", <CloseOutlined className="klvr-error" />, (id) =>
    this.props.onChange(difference(this.props.picked, [id])),
  );
  private readonly filters = remember(stockFilters);
  private readonly options = remember((rows: readonly DeviceRow[]) =>
    rows.map(({ id, qr_code }) => ({ value: id, label: qr_code })),
  );
  private readonly available = remember(
    (rows: readonly DeviceRow[], picked: readonly number[], values: DeviceFilterValues, search: string) => {
      const taken = new Set(picked);
      const kept = keptRows(rows, this.filters(this.props.catalogue), values);
      return getFilteredStations(kept, search).filter(({ id }) => !taken.has(id));
    },
  );

  private select() {
    const { rows, picked, onChange } = this.props;
    return (
      <div className="device-dialog-fields">
        <label htmlFor="picked-devices">Select Devices</label>
        <Select
          id="picked-devices"
          mode="multiple"
          placeholder="Select Devices"
          maxTagCount={4}
          showSearch={searchByLabel}
          options={this.options(rows)}
          value={[...picked]}
          onChange={(ids) => onChange(ids)}
        />
      </div>
    );
  }

  override render() {
    if (isPhone()) return this.select();
    const { rows, catalogue, picked } = this.props;
    const { search, values, ticked } = this.state;
    return (
      <div className="device-picker">
        <h3>{`Devices to assign (${picked.length})`}</h3>
        <PagedRows
          rows={rowsWithIds(rows, picked)}
          columns={this.pickedColumns}
          pageSize={10}
          emptyText="Add at least one device from the list below."
        />
        <h3>
          Available devices
          <AntButton disabled={ticked.length === 0} onClick={() => this.pick(ticked)}>
            Add Selected
          </AntButton>
        </h3>
        <FilterSelectWithSearch
          {...filterBarOf(this.filters(catalogue), values, (values) => this.setState({ values }))}
          searchObject={{ placeholder: "Search by QR", value: search }}
          onSearch={(search) => this.setState({ search })}
          noSpaceForFilterTag
        />
        <PagedRows
          rows={this.available(rows, picked, values, search)}
          columns={this.availableColumns}
          pageSize={10}
          restartOn={search}
          emptyText="No Devices Found!"
          selection={{ ids: ticked, nameOf, onChange: (ticked) => this.setState({ ticked }) }}
        />
      </div>
    );
  }
}
