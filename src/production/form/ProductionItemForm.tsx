import { Component, createElement, createRef, Fragment } from "react";
import PrinterOutlined from "@ant-design/icons/PrinterOutlined";
import type { ProductionItemRecord } from "@/data/records";
import { foundAmong } from "@/data/requests/found";
import { replyOf } from "@/data/requests/outcome";
import { AntButton } from "@/kit/controls/AntButton";
import { asOption } from "@/kit/controls/options";
import { Checkbox } from "@/kit/controls/plain";
import { notifyUser } from "@/kit/feedback/notify-user";
import type { Job } from "@/kit/feedback/Sending";
import type { Edited } from "@/kit/forms/Editing";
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
  /** These SIM cards are no longer free. */
  simReset(sim_cards: ProductionItemRecord["sim_cards"]): void;
  onClose(): void;
}

interface FormProps extends Omit<Props, "row"> {
  edited: Edited<InventoryRow, ItemDraft>;
}

interface State {
  /** Counts the emptied forms, whose fields start untouched. */
  round: number;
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

class ItemForm extends Component<FormProps, State> {
  override state: State = { round: 0, withPrint: false };
  private readonly form = createRef<FormDrawer>();

  private readonly clearForm = (type_id: number | undefined) => {
    const { kind, edited } = this.props;
    edited.change(() => emptyDraft(kind, type_id));
    this.setState(({ round }) => ({ round: round + 1 }));
    this.form.current?.beginAnew();
  };

  private readonly send = (draft: ItemDraft, row?: InventoryRow) => {
    const { client_id, kind, lookups } = this.props;
    const { add, edit } = itemKinds[kind];
    const record = recordOf(draft, lookups);
    return replyOf(row ? edit({ client_id, item_id: row.id }, record) : add(client_id, record), NO_REASON);
  };

  private readonly submit: Job = async (endIfLeft) => {
    const { kind, stock, lookups, retrieveData, simReset, edited } = this.props;
    const { stored, draft, save } = edited;
    const { labels, withPrint } = this.state;
    if (labels) return void this.setState({ labels: undefined });
    const outcome = await save(this.send, endIfLeft);
    if (stored || outcome.kind !== "done") return outcome;
    notifyUser("success", `${itemKinds[kind].word} added successfully`);
    this.clearForm(draft.type_id);
    this.setState({ labels: withPrint ? labelsOf(draft, stock) : undefined });
    // The next product may be entered before the new list is there.
    if (kind === "product") simReset(recordOf(draft, lookups).sim_cards);
    void retrieveData();
    // Without an outcome the drawer stays open for the next item, which can be entered at once.
    return undefined;
  };

  private fields() {
    const { kind, stock, lookups, edited } = this.props;
    const { stored: row, first, draft, change } = edited;
    const { round, withPrint } = this.state;
    const { typePrompt } = itemKinds[kind];
    const { type_id } = draft;
    const types = lookups.types[kind];
    return (
      <>
        {!row && (
          <CheckedSelect
            label="Type"
            required
            defaultActiveFirstOption={false}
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
              first,
              draft,
              config: types.get(type_id)?.config ?? {},
              lookups,
              stock,
              change,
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
      </>
    );
  }

  override render() {
    const { kind, lookups, retrieveData, onClose } = this.props;
    const { stored: row, draft } = this.props.edited;
    const { labels } = this.state;
    const { word } = itemKinds[kind];
    const addText = labels ? "Add Another" : "Add";
    return (
      <FormDrawer
        ref={this.form}
        title={row ? editTitleOf(row) : addTitleOf(kind)}
        okText={row ? "Save" : addText}
        cancelText={row ? "Cancel" : "Close"}
        problems={{ item: !labels && obstacleTo(draft, lookups) }}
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
    <RecordDrawer
      title={title}
      ask={ask}
      draftOf={(stored) => (stored ? draftOf(stored, props.lookups) : emptyDraft(props.kind))}
      onClose={onClose}
    >
      {(edited) => <ItemForm {...props} edited={edited} />}
    </RecordDrawer>
  );
}
