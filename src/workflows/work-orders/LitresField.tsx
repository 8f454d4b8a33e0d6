import { wholeOf } from "@/data/lenient";
import { AntInputNumber } from "@/kit/controls/AntInputNumber";
import { Field } from "@/kit/forms/Field";
import { litresText } from "./texts";

interface Props {
  label: string;
  placeholder?: string;
  value: number | null;
  onChange(litres: number | null): void;
}

/** Only whole litres are kept, and "1.200" is one of them to some and many to others: so it says what will be saved. */
export const LitresField = ({ label, value, ...input }: Props) => (
  <div className="work-order-litres">
    <Field label={label}>
      <AntInputNumber {...input} inputMode="decimal" value={value} />
    </Field>
    <output className="work-order-note">
      {wholeOf(value) > 0 && `Saved as ${litresText(wholeOf(value))}`}
    </output>
  </div>
);
