import type { ColumnPreference } from "@/data/access";
import { AntCheckbox } from "@/kit/controls/AntCheckbox";
import { AntSelect } from "@/kit/controls/AntSelect";
import type { ColumnChoice } from "./column-preferences";
import { ReorderableList } from "./ReorderableList";

interface Props {
  choice: ColumnChoice;
  onChange: (changes: Partial<ColumnChoice>) => void;
  onReset: () => void;
}

const counts = ["1", "2", "3", "4", "5"].map((value) => ({ value, label: value }));

/** The content of the dialog in which users choose, order and pin the columns of a table. */
export function ColumnChooser({ choice: { visible, hidden, fixedCount }, onChange, onReset }: Props) {
  const all = visible.length + hidden.length;
  const hide = (column: ColumnPreference) =>
    onChange({ visible: visible.filter((other) => other !== column), hidden: [...hidden, column] });
  const show = (column: ColumnPreference) =>
    onChange({ visible: [...visible, column], hidden: hidden.filter((other) => other !== column) });
  return (
    <div className="cstm-tbl-modal-body">
      <h3>
        Select columns
        <button type="button" className="klvr-button-link cstm-reset" onClick={onReset}>
          Reset
        </button>
      </h3>
      <div className="cstm-tbl-modal-body-sec">
        <label className="cstm-label" htmlFor="fixed-columns">
          Fixed columns:{" "}
        </label>
        <AntSelect
          id="fixed-columns"
          value={String(fixedCount)}
          options={counts}
          onChange={(value: string) => onChange({ fixedCount: Number(value) })}
        />
      </div>
      <section className="cstm-tbl-modal-body-sec">
        <h4>
          Visible columns - {visible.length}/{all}
        </h4>
        <ReorderableList
          items={visible}
          setItems={(items) => onChange({ visible: items })}
          renderTitle={(column) => <AntCheckbox checked text={column.title} onChange={() => hide(column)} />}
        />
      </section>
      <section className="cstm-tbl-modal-body-sec">
        <h4>
          Hidden columns - {hidden.length}/{all}
        </h4>
        <div className="cstm-hdn-cols">
          {hidden.map((column) => (
            <div key={column.dataIndex} className="hidden-cols">
              <AntCheckbox checked={false} text={column.title} onChange={() => show(column)} />
            </div>
          ))}
        </div>
      </section>
    </div>
  );
}
