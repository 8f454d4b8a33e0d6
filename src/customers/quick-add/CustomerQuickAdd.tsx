import { Component, createRef, type CSSProperties } from "react";
import PlusOutlined from "@ant-design/icons/PlusOutlined";
import { CustomerType, type PageProps } from "@/data/access";
import { createCustomer } from "@/data/endpoints/customers";
import { remember } from "@/data/remember";
import { type Outcome, outcomeOf } from "@/data/requests/outcome";
import { AnsweredOrRefused } from "@/kit/feedback/Asked";
import { type Answer, Asking } from "@/kit/feedback/Asking";
import { notifyUser } from "@/kit/feedback/notify-user";
import type { SpreadsheetRecord } from "@/kit/files/read-spreadsheet";
import { FormDrawer } from "@/kit/forms/FormDrawer";
import { CardGrid } from "@/kit/lists/CardGrid";
import { loadSources, type Sources } from "../editor/load";
import { offerOf } from "../editor/offer";
import { customersViewerOf } from "../viewer";
import { CustomerExcelUpload } from "./CustomerExcelUpload";
import { RowFields } from "./RowFields";
import {
  type CustomerRow,
  excelValidate,
  getColumns,
  getSampleUrl,
  newRow,
  quickRecordOf,
  validateFields,
} from "./rows";
import "./quick-add.css";

interface Props {
  page: PageProps;
  onSaved(): void;
  onClose(): void;
}

class Drawer extends Component<Props & { answer: Answer<Sources> }, { rows?: CustomerRow[] }> {
  override state: { rows?: CustomerRow[] } = {};
  private readonly list = createRef<HTMLDivElement>();

  private readonly offerFor = remember(({ catalogue, partner }: Sources) =>
    offerOf(catalogue, customersViewerOf(this.props.page), partner, [CustomerType.endCustomer]),
  );

  private get offer() {
    return this.offerFor(this.props.answer.data!);
  }

  private get rows() {
    return this.state.rows ?? [newRow(this.offer)];
  }

  private readonly changeRow = (index: number, changed: CustomerRow) =>
    this.setState({ rows: this.rows.map((row, place) => (place === index ? changed : row)) });

  private readonly onUpload = (records: SpreadsheetRecord[]) => {
    const sheet = excelValidate(records, this.offer);
    if (sheet.problem !== undefined) notifyUser("error", sheet.problem);
    else if (sheet.rows.length > 0) this.setState({ rows: sheet.rows });
    else notifyUser("warning", "The sheet holds no customers.");
    return !sheet.problem;
  };

  private get filled() {
    return validateFields(this.rows, this.offer);
  }

  private readonly handleStop = (problem: string) => {
    notifyUser("error", problem);
    // A row that is far from the screen is drawn, and says what is wrong, only once it is in sight.
    const { filled } = this;
    if (filled.problem)
      this.list.current?.querySelectorAll("li")[filled.place]?.scrollIntoView({ block: "center" });
  };

  private readonly submit = async (): Promise<Outcome<unknown>> => {
    const { filled } = this;
    if (filled.problem !== undefined) return { kind: "failed", message: filled.problem };
    return outcomeOf(createCustomer(filled.rows.map((row) => quickRecordOf(row, this.offer))));
  };

  private readonly renderRows = () => {
    const { offer, rows } = this;
    const columns = getColumns(offer);
    return (
      <div
        ref={this.list}
        className="quick-customers"
        style={{ "--columns": columns.length } as CSSProperties}
      >
        <header>
          <h3>Upload customers via excel sheet</h3>
          <CustomerExcelUpload sample_url={getSampleUrl(columns)} onUpload={this.onUpload} />
        </header>
        <h3>Enter customer details</h3>
        {columns.length > 1 && (
          <div className="quick-customer-fields quick-customer-titles" aria-hidden>
            {columns.map((title) => (
              <span key={title}>{title}</span>
            ))}
          </div>
        )}
        <CardGrid label="Customers" items={[...rows.entries()]} keyOf={([place]) => place} cardHeight={40}>
          {([place, row]) => <RowFields row={row} index={place} offer={offer} onChange={this.changeRow} />}
        </CardGrid>
        <button
          type="button"
          className="klvr-button-link"
          onClick={() => this.setState({ rows: [...rows, newRow(offer)] })}
        >
          <PlusOutlined aria-hidden /> Add New
        </button>
      </div>
    );
  };

  override render() {
    const { answer, onSaved, onClose } = this.props;
    const filled = answer.data && this.filled;
    return (
      <FormDrawer
        title="Quick Add Customers"
        width={860}
        closable
        okText="Add Customers"
        okDisabled={!answer.hasCome}
        doneText="Customers added successfully"
        problems={filled?.problem ? { [`${filled.key}_${filled.place}`]: filled.problem } : undefined}
        onStopped={this.handleStop}
        submit={this.submit}
        onDone={onSaved}
        onClose={onClose}
      >
        <AnsweredOrRefused answer={answer}>{this.renderRows}</AnsweredOrRefused>
      </FormDrawer>
    );
  }
}

/** Many end customers at once, each with one application and one plan. It is open as long as it is mounted. */
export const CustomerQuickAdd = (props: Props) => (
  <Asking ask={() => loadSources(Number(props.page.client_id))}>
    {(answer) => <Drawer {...props} answer={answer} />}
  </Asking>
);
