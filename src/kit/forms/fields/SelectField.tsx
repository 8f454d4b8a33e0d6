import { AntSelect, type AntSelectProps } from "@/kit/controls/AntSelect";
import { searchByLabelOrValue } from "@/kit/controls/options";

/** A typed text is searched in captions and values, whatever filter the description names. */
export const SelectField = ({ filterOption: _named, ...select }: AntSelectProps) => (
  <AntSelect {...select} {...searchByLabelOrValue} />
);
