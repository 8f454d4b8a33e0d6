import { PureComponent } from "react";
import { remember } from "@/data/remember";
import { PagedRows } from "@/kit/lists/PagedRows";
import type { ListActions } from "./actions";
import { columnsOf } from "./columns";
import type { ListView } from "./list-view";
import { DeviceCard, DeviceDetailsDrawer } from "./mobile-device-list";
import type { DeviceRow } from "./rows";

interface Props {
  rows: readonly DeviceRow[];
  view: ListView;
  list: ListActions;
  selected: readonly number[];
  onSelect(ids: number[]): void;
  loading: boolean;
  asCards: boolean;
  restartOn: unknown;
  onRowsShown(rows: readonly DeviceRow[]): void;
}

const nameOf = ({ qr_code }: DeviceRow) => qr_code;

/** The table of a device list; on a phone its cards, and the drawer that they open. */
export class DeviceRows extends PureComponent<Props, { opened?: number }> {
  override state: { opened?: number } = {};
  private readonly columns = remember(columnsOf);

  override componentDidUpdate() {
    // A device that comes back into the list doesn't open its drawer again.
    if (this.state.opened !== undefined && !this.openedRow()) this.setState({ opened: undefined });
  }

  private openedRow() {
    const { opened } = this.state;
    return opened === undefined ? undefined : this.props.rows.find(({ id }) => id === opened);
  }

  private readonly card = (row: DeviceRow) => (
    <DeviceCard row={row} onOpen={() => this.setState({ opened: row.id })} />
  );

  override render() {
    const { view, list, selected, onSelect, asCards, ...paged } = this.props;
    const columns = this.columns(view, list);
    const row = this.openedRow();
    return (
      <>
        <PagedRows
          {...paged}
          columns={columns}
          card={asCards ? this.card : undefined}
          selection={{ ids: selected, onChange: onSelect, nameOf }}
          emptyText="No Devices Found!"
        />
        {row && asCards && (
          <DeviceDetailsDrawer
            row={row}
            view={view}
            list={list}
            isBusy={paged.loading}
            onClose={() => this.setState({ opened: undefined })}
          />
        )}
      </>
    );
  }
}
