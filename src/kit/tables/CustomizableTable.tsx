import { Component } from "react";
import SettingOutlined from "@ant-design/icons/SettingOutlined";
import type { TableColumnType, TableProps } from "antd";
import { type PageProps, viewerOf } from "@/data/access";
import { updateUserPreferences } from "@/data/endpoints/session";
import { isPhone } from "@/data/screen";
import { done, type Failure, replyOf } from "@/data/requests/outcome";
import { storedPreferences } from "@/data/stored-preferences";
import { AntTable } from "@/kit/controls/AntTable";
import { ActionDialog } from "@/kit/dialogs/ActionDialog";
import type { Job } from "@/kit/feedback/Sending";
import { ColumnChooser } from "./ColumnChooser";
import {
  type ColumnChoice,
  defaultChoice,
  filterAndSortColumns,
  type PreferenceKeys,
  savedChoice,
  withChoice,
} from "./column-preferences";
import "./CustomizableTable.css";

export interface CustomizableColumn<Row> extends TableColumnType<Row> {
  dataIndex?: string;
  /** Title in reports. Columns without it are always shown, after all others. */
  pdf_title?: string;
}

type SharedProps = Pick<
  PageProps,
  | "currentUserPreferences"
  | "updateCurrentUserPreference"
  | "logged_in_user_client_id"
  | "client_id"
  | "application_id"
  | "user_id"
>;

interface Props<Row extends object> extends Partial<SharedProps> {
  /** For the table itself. */
  tableProps?: Omit<TableProps<Row>, "columns"> & { columns?: CustomizableColumn<Row>[] };
  preferenceKeys?: PreferenceKeys;
  /** Saved choices still hold; no dialog, no pinned columns. */
  disableCustomization?: boolean;
}

interface State {
  choice: ColumnChoice;
  isOpen: boolean;
}

const noColumn: Failure = { kind: "failed", message: "Please select at least one column!" };

/** A phone has room for one pinned column beside those that scroll. */
const pinnedOf = ({ fixedCount }: ColumnChoice) => (isPhone() ? 1 : fixedCount);

/** A table whose columns each user can choose, order and pin; the platform keeps the choice. */
export class CustomizableTable<Row extends object> extends Component<Props<Row>, State> {
  override state: State = { choice: this.savedChoice(), isOpen: false };

  private columns() {
    return this.props.tableProps?.columns ?? [];
  }

  private keys(): PreferenceKeys {
    return this.props.preferenceKeys ?? ["", ""];
  }

  private savedChoice(preferences = this.props.currentUserPreferences) {
    return savedChoice(preferences, this.columns(), this.keys());
  }

  private shownColumns() {
    const columns = filterAndSortColumns(this.props, this.columns(), this.keys());
    if (this.props.disableCustomization) return columns;
    const choice = this.state.isOpen ? this.state.choice : this.savedChoice();
    const pinned = pinnedOf(choice);
    return columns.map((column, index) =>
      index < pinned && column.fixed !== false
        ? { ...column, fixed: "start" as const, align: "left" as const }
        : column,
    );
  }

  openDialog = () => this.setState({ isOpen: true, choice: this.savedChoice() });
  closeDialog = () => this.setState({ isOpen: false });

  handleChoice = (changes: Partial<ColumnChoice>) =>
    this.setState(({ choice }) => ({ choice: { ...choice, ...changes } }));

  resetChoice = () => this.setState({ choice: defaultChoice(this.columns()) });

  /** Puts the choice over what is stored by now, for other tables, too. */
  private async save(choice: ColumnChoice, endIfLeft: () => void) {
    const { user_id, client_id, application_id } = this.props;
    const stored = await storedPreferences(client_id!);
    // All tables of the page share the count.
    const { fixedCount } =
      choice.fixedCount === this.savedChoice().fixedCount ? this.savedChoice(stored) : choice;
    const page_preferences = withChoice(stored.page_preferences, this.keys(), { ...choice, fixedCount });
    const ids = { user_id: user_id!, client_id: client_id!, application_id: application_id! };
    endIfLeft();
    await replyOf(updateUserPreferences(ids, { page_preferences }), "Couldn't set columns preference!");
    return page_preferences;
  }

  saveTablePreferences: Job = async (endIfLeft) => {
    const { choice } = this.state;
    if (!choice.visible.length) return noColumn;
    const page_preferences = await this.save(choice, endIfLeft);
    // The root keeps what it gets in place of the whole record.
    this.props.updateCurrentUserPreference?.({ ...this.props.currentUserPreferences, page_preferences });
    return done({});
  };

  override render() {
    const { tableProps, disableCustomization } = this.props;
    const { choice, isOpen } = this.state;
    const canChoose = !disableCustomization && viewerOf(this.props).isAtHome;
    return (
      <div className="klvr-customize-table-wrapper">
        {canChoose && (
          <button
            type="button"
            className="klvr-button-link open-cstm-table"
            onClick={isOpen ? this.closeDialog : this.openDialog}
          >
            <SettingOutlined aria-hidden /> Customize table
          </button>
        )}
        <AntTable<Row> scroll={{ x: "max-content" }} {...tableProps} columns={this.shownColumns()} />
        {isOpen && (
          <ActionDialog
            title="Customize table"
            about={null}
            okText="Apply"
            className="cus-table-modal-class"
            submit={this.saveTablePreferences}
            doneText="Column preferences saved successfully!"
            onClose={this.closeDialog}
          >
            <ColumnChooser choice={choice} onChange={this.handleChoice} onReset={this.resetChoice} />
          </ActionDialog>
        )}
      </div>
    );
  }
}
