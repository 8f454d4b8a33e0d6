import { Component, createElement, Fragment } from "react";
import PrinterOutlined from "@ant-design/icons/PrinterOutlined";
import { getProductionInventory, getProductionOptions } from "@/data/endpoints/production";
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
import { lookupsOf, type ProductionLookups } from "../items/lookups";
import { type InventoryRow, type Stock, stockOf } from "../items/rows";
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
  stock: Stock;
  lookups: ProductionLookups;
  /** Settles when the page has the new inventory, or has given up. */
  onSaved(): Promise<void>;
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

/** The item, and the parts and cards that are free for it now. */
async function loadItem(client_id: number, { id, type }: InventoryRow) {
  const [options, inventory] = await Promise.all([
    replyOf(getProductionOptions(client_id)),
    replyOf(getProductionInventory(client_id)),
  ]);
  const lookups = lookupsOf(options);
  const stock = stockOf(inventory, lookups);
  return { row: foundAmong(stock[type], (row) => row.id === id, "This item"), stock, lookups };
}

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

  /** Gives the drawer no good outcome, so that it stays open for the next item. */
  private async handleSubmitAdd() {
    const { client_id, kind, stock, lookups, onSaved } = this.props;
    const { draft, withPrint } = this.state;
    const { add, word } = itemKinds[kind];
    const outcome = await settled(replyOf(add(client_id, recordOf(draft, lookups)), NO_REASON));
    if (outcome.kind !== "done") return outcome;
    notifyUser("success", `${word} added successfully`);
    this.clearForm(draft.type_id);
    this.setState({ labels: withPrint ? labelsOf(draft, stock) : undefined });
    // Until then the parts and SIM cards that it has taken still look free.
    await onSaved();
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
    return settled(replyOf(request, NO_REASON));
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
    const { kind, row, onSaved, onClose } = this.props;
    const { labels } = this.state;
    const { word } = itemKinds[kind];
    const addText = labels ? "Add Another" : "Add";
    return (
      <FormDrawer
        title={row ? editTitleOf(row) : `Add ${word}`}
        okText={row ? "Save" : addText}
        cancelText={row ? "Cancel" : "Close"}
        submit={this.submit}
        doneText={`${word} edited successfully`}
        onDone={onSaved}
        onClose={onClose}
      >
        {labels ? <PrintView labels={labels} /> : this.fields()}
      </FormDrawer>
    );
  }
}

export function ProductionItemForm(props: Props) {
  const { client_id, row, onClose } = props;
  const ask = row && (() => loadItem(client_id, row));
  return (
    <RecordDrawer title={row && editTitleOf(row)} ask={ask} onClose={onClose}>
      {(stored) => <ItemForm {...props} {...stored} />}
    </RecordDrawer>
  );
}
