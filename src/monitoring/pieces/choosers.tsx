import LoadingOutlined from "@ant-design/icons/LoadingOutlined";
import { sortBy } from "es-toolkit";
import { memo } from "react";
import type { ThingsDigest } from "@/data/digest";
import { AntSelect } from "@/kit/controls/AntSelect";
import { searchIn } from "@/kit/controls/options";
import { ranges, type RangeKey } from "./ranges";

interface MachineProps {
  /** What the machines are called. */
  word: string;
  things: ThingsDigest["things_list"];
  value?: number;
  onChange(thing_id?: number): void;
}

const searchByName = searchIn("name");

/** Chooses a machine by its name, on phones. */
export const MachineChooser = memo(({ word, things, value, onChange }: MachineProps) => (
  <AntSelect
    className="thing-select"
    aria-label={`Select ${word}`}
    placeholder={`Select ${word}`}
    showSearch={searchByName}
    fieldNames={{ label: "name" }}
    allowClear
    options={sortBy(things, ["id"])}
    value={value}
    onChange={onChange}
  />
));

interface RangeProps {
  value: RangeKey;
  onChange(range: RangeKey): void;
  /** What is shown are still other days. */
  isLoading?: boolean;
}

export const RangeChooser = memo(({ value, onChange, isLoading }: RangeProps) => (
  <AntSelect
    aria-label="Days of trends and events"
    fieldNames={{ label: "name", value: "key" }}
    options={ranges}
    value={value}
    {...(isLoading && { suffix: <LoadingOutlined aria-label="Loading" className="range-loading" /> })}
    onChange={onChange}
  />
));
