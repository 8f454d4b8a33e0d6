import { Component } from "react";
import MergeCellsOutlined from "@ant-design/icons/MergeCellsOutlined";
import type { UserPreferences } from "@/data/access";
import { remember } from "@/data/remember";
import { PagedRows } from "@/kit/lists/PagedRows";
import { SelectionBar } from "@/kit/lists/SelectionBar";
import { tickedText } from "@/kit/lists/ticked";
import type { Viewer } from "../viewer";
import { CustomerCard, type RowActions } from "./cells";
import { columnsOf } from "./columns";
import { MergeDialog } from "./MergeDialog";
import { canJoin, type CustomerListRow, rankIn, type Row } from "./rows";

interface Props {
  rows: readonly Row[];
  search?: string;
  viewer: Viewer;
  actions: RowActions;
  preferences?: UserPreferences;
  isLoading: boolean;
  restartOn?: unknown;
  /** With it rows can be ticked and merged. */
  onMerged?(): void;
}

interface State {
  selected_rows: CustomerListRow[];
  onlySelected: boolean;
  mergeModal: boolean;
}

const pageSizes = [10, 20, 25, 50, 100];
const unticked: State = { selected_rows: [], onlySelected: false, mergeModal: false };

/** The table of customers, or their cards on a phone. */
export class CustomerList extends Component<Props, State> {
  override state = unticked;
  private readonly columns = remember(columnsOf);

  readonly untick = () => this.setState(unticked);

  private readonly tick = (ids: Row["id"][]) => {
    const known = new Map([...this.props.rows, ...this.state.selected_rows].map((row) => [row.id, row]));
    const ticked = ids.flatMap((id) => known.get(id) ?? []).filter((row) => canJoin(row));
    if (ticked.length === 0) this.untick();
    else this.setState({ selected_rows: ticked.filter((row) => canJoin(row, ticked[0])) });
  };

  private readonly merged = () => {
    this.untick();
    this.props.onMerged?.();
  };

  private readonly card = (row: Row) => (
    <CustomerCard row={row} viewer={this.props.viewer} actions={this.props.actions} />
  );

  override render() {
    const { rows, search = "", viewer, actions, preferences, isLoading, restartOn, onMerged } = this.props;
    const { selected_rows, onlySelected, mergeModal } = this.state;
    const shown = onlySelected ? selected_rows : rows;
    const rankOf = rankIn(search);
    return (
      <>
        <PagedRows<Row>
          rows={shown}
          rankOf={rankOf}
          columns={this.columns(viewer, actions, preferences)}
          card={this.card}
          loading={isLoading}
          pageSize={pageSizes[0]}
          pageSizes={pageSizes}
          emptyText="No customer matches."
          jumps
          restartOn={restartOn}
          selection={
            onMerged && {
              ids: selected_rows.map(({ id }) => id),
              onChange: this.tick,
              nameOf: ({ name }) => name,
              // The box in the table's head must tick none of the partners that no search hides.
              allows: (row) =>
                canJoin(row, selected_rows[0]) &&
                (rankOf(row) === 0 || selected_rows.some(({ id }) => id === row.id)),
            }
          }
        />
        <SelectionBar
          count={selected_rows.length}
          text="Customers Selected"
          onlySelected={onlySelected}
          onOnlySelected={(isOn) => this.setState({ onlySelected: isOn })}
          onDeselect={this.untick}
          actions={[
            {
              label: "Merge Customers",
              icon: <MergeCellsOutlined />,
              run: () => this.setState({ mergeModal: true }),
            },
          ]}
        />
        {mergeModal && (
          <MergeDialog
            rows={selected_rows}
            countText={tickedText(selected_rows, shown)}
            onMerged={this.merged}
            onLost={this.untick}
            onClose={() => this.setState({ mergeModal: false })}
          />
        )}
      </>
    );
  }
}
