import { useState } from "react";
import PlusOutlined from "@ant-design/icons/PlusOutlined";
import { AntButton } from "@/kit/controls/AntButton";
import { searchByLabel } from "@/kit/controls/options";
import { Select } from "@/kit/controls/plain";
import { plainText } from "@/kit/text/markup";
import type { Parameter } from "./catalogue";
import "./fields.css";

interface Props {
  /** Those that no system reads. */
  unassigned: readonly Parameter[];
  /** How many this system reads, of how many in the group. */
  count: number;
  total: number;
  addParam(keys: string[]): void;
}

export function ParameterAssignList({ unassigned, count, total, addParam }: Props) {
  const [chosen, choose] = useState<string[]>([]);
  const add = () => {
    addParam(chosen);
    choose([]);
  };
  return (
    <div className="thing-assign-list">
      <span className="thing-hint">{`${count}/${total} Parameters added`}</span>
      <Select
        mode="multiple"
        allowClear
        showSearch={searchByLabel}
        placeholder="Select Parameters"
        aria-label="Select Parameters"
        value={chosen}
        options={unassigned.map(({ destination_key: value, name }) => ({
          value,
          label: plainText(name || value),
        }))}
        onChange={choose}
      />
      <AntButton icon={<PlusOutlined aria-hidden />} onClick={add}>
        Add
      </AntButton>
    </div>
  );
}
