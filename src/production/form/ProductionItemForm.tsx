import { Component, createElement, Fragment } from "react";
import PrinterOutlined from "@ant-design/icons/PrinterOutlined";
import { foundAmong } from "@/data/requests/found";
import { replyOf, settled } from "@/data/requests/outcome";
import { AntButton } from "@/kit/controls/AntButton";
import { asOption } from "@/kit/controls/options";
import { Checkbox } from "@/kit/controls/plain";
import { notifyUser } from "@/kit/feedback/notify-user";
import { WasStopped } from "@/kit/forms/CheckedField";
import { FormDrawer } from "@/kit/forms/FormDrawer";
import { RecordDrawer } from "@/kit/forms/RecordDrawer";
import { itemKinds, type Kind } from "../items/kinds";
import type { ProductionLookups } from "../items/lookups";
import type { InventoryRow, Stock } from "../items/rows";
import { circuitLabelOf, printLabel } from "../report/labels";
import { obstacleTo } from "./checks";
import { draftOf, emptyDraft, type ItemDraft, recordOf } from "./draft";
import { CheckedSelect } from "./fields";
import { CircuitFields, CompositeFields, ProductFields } from "./item-fields";
import { labelsOf } from "./parts";
import { SensorFields } from "./sensor-fields";

interface Props {
  client_id: number;
  kind: Kind;
  /** The item to edit; without one, items are added until the form is closed. */
  row?: InventoryRow;
  /** The page's own, as it is renewed while the form is open. */
  stock: Stock;
  lookups: ProductionLookups;
  /** Renews them, and rejects when that fails. */
  loadStock(): Promise<Stock>;
  /** The same, while the list says that it loads. It never rejects. */
  retrieveData(): Promise<unknown>;
  onClose(): void;
}

interface State {
  draft: ItemDraft;
  /** Counts the emptied forms, whose fields start untouched. */
  round: number;
  wasStopped: boolean;
  withPrint: boolean;
  /** Parts of the item that was just added; while they are here, the form is its print view. */
  labels?: InventoryRow[];
}

const fieldsOf = {
  product: ProductFields,
  circuit: CircuitFields,
  composite: CompositeFields,
  sensor: SensorFields,
};

const NO_REASON = "Something went wrong";

const editTitleOf = ({ name, type, sl_no }: InventoryRow) =>
  `Edit ${name || itemKinds[type].word} - ${sl_no}`;

const addTitleOf = (kind: Kind) => `Add ${itemKinds[kind].word}`;

const PrintView = ({ labels }: { labels: InventoryRow[] }) => (
  <div className="production-labels">
    {labels.length === 0 && <p>This item has no part with a label.</p>}
    {labels.map(({ type, name, sl_no }) => (
      <div key={type}>
        <span>
          {name} <strong>{sl_no}</strong>
        </span>
        <AntButton icon={<PrinterOutlined aria-hidden />} onClick={() => printLabel(circuitLabelOf(sl_no))}>
          Print QR
        </AntButton>
      </div>
    ))}
  </div>
);

class ItemForm extends Component<Props, State> {
  override state: State = {
    draft: this.props.row ? draftOf(this.props.row, this.props.lookups) : emptyDraft(this.props.kind),
    round: 0,
    wasStopped: false,
    withPrint: false,
  };

  private readonly change = (change: Partial<ItemDraft>) =>
    this.setState(({ draft }) => ({ draft: { ...draft, ...change } }));

  private readonly clearForm = (type_id: number | undefined) =>
    this.setState(({ draft, round }) => ({
      draft: emptyDraft(draft.kind, type_id),
      round: round + 1,
      wasStopped: false,
    }));

  private async saved(saving: Promise<unknown>) {
    const outcome = await settled(saving);
    // Somebody else may have fitted a chosen part. After a lost answer the page renews itself.
    if (outcome.kind !== "done" && !outcome.mayBeDone) void this.props.retrieveData();
    return outcome;
  }

  /** Gives the drawer no good outcome, so that it stays open for the next item. */
  private async handleSubmitAdd() {
    const { client_id, kind, stock, lookups, retrieveData } = this.props;
    const { draft, withPrint } = this.state;
    const { add, word } = itemKinds[kind];
    const outcome = await this.saved(replyOf(add(client_id, recordOf(draft, lookups)), NO_REASON));
    if (outcome.kind !== "done") return outcome;
    notifyUser("success", `${word} added successfully`);
    this.clearForm(draft.type_id);
    this.setState({ labels: withPrint ? labelsOf(draft, stock) : undefined });
    // Until then the parts and SIM cards that it has taken still look free.
    await retrieveData();
    return undefined;
  }

  private readonly submit = async () => {
    const { client_id, kind, row, lookups } = this.props;
    const { draft, labels } = this.state;
    if (labels) return void this.setState({ labels: undefined });
    const obstacle = obstacleTo(draft, lookups);
    if (obstacle) {
      this.setState({ wasStopped: true });
      return void notifyUser("error", obstacle);
    }
    if (!row) return this.handleSubmitAdd();
    const request = itemKinds[kind].edit({ client_id, item_id: row.id }, recordOf(draft, lookups));
    return this.saved(replyOf(request, NO_REASON));
  };

  private fields() {
    const { kind, row, stock, lookups } = this.props;
    const { draft, round, wasStopped, withPrint } = this.state;
    const { typePrompt } = itemKinds[kind];
    const { type_id } = draft;
    const types = lookups.types[kind];
    return (
      <WasStopped value={wasStopped}>
        {!row && (
          <CheckedSelect
            label="Type"
            required
            placeholder={typePrompt}
            options={[...types.values()].map(asOption)}
            value={type_id}
            error={type_id === undefined && typePrompt}
            onChange={this.clearForm}
          />
        )}
        {type_id !== undefined && (
          <Fragment key={round}>
            {createElement(fieldsOf[kind], {
              draft,
              config: types.get(type_id)?.config ?? {},
              lookups,
              stock,
              change: this.change,
            })}
            {!row && (kind === "product" || kind === "composite") && (
              <Checkbox
                className="production-print-choice"
                checked={withPrint}
                onChange={(event) => this.setState({ withPrint: event.target.checked })}
              >
                Print the label after adding
              </Checkbox>
            )}
          </Fragment>
        )}
      </WasStopped>
    );
  }

  override render() {
    const { kind, row, retrieveData, onClose } = this.props;
    const { labels } = this.state;
    const { word } = itemKinds[kind];
    const addText = labels ? "Add Another" : "Add";
    return (
      <FormDrawer
        title={row ? editTitleOf(row) : addTitleOf(kind)}
        okText={row ? "Save" : addText}
        cancelText={row ? "Cancel" : "Close"}
        submit={this.submit}
        doneText={`${word} edited successfully`}
        onDone={retrieveData}
        onClose={onClose}
      >
        {labels ? <PrintView labels={labels} /> : this.fields()}
      </FormDrawer>
    );
  }
}

/** Opens on the item, and on the parts and cards that are free, as they are stored now. */
export function ProductionItemForm(props: Props) {
  const { row, loadStock, onClose } = props;
  const title = row ? editTitleOf(row) : addTitleOf(props.kind);
  const ask = async () => {
    const stock = await loadStock();
    return row && foundAmong(stock[row.type], ({ id }) => id === row.id, "This item");
  };
  return (
    <RecordDrawer title={title} ask={ask} onClose={onClose}>
      {(stored) => <ItemForm {...props} row={stored} />}
    </RecordDrawer>
  );
}
