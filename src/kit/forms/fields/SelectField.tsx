import { AntSelect, type AntSelectProps } from "@/kit/controls/AntSelect";

/** A typed text is searched in captions and values, whatever filter the description names. */
export const SelectField = ({ filterOption: _named, ...select }: AntSelectProps) => (
  <AntSelect {...select} optionFilterProp={["label", "value"]} />
);
