import { useMemo } from "react";
import { AntSelect } from "@/kit/controls/AntSelect";
import { searchByLabel } from "@/kit/controls/options";
import { type Catalogue, getCategoryOptions, getCategoryThingOptions } from "./catalogue";
import { ControlGroup } from "../framework/ControlGroup";
import type { ReportScope } from "./options";

interface Props extends Pick<ReportScope, "pcategory" | "device_id_list"> {
  catalogue: Catalogue;
  onCategoryChange(pcategory: number): void;
  onThingsChange(ids: number[]): void;
}

export function ThingFields({
  catalogue,
  pcategory,
  device_id_list,
  onCategoryChange,
  onThingsChange,
}: Props) {
  const categories = getCategoryOptions(catalogue);
  const things = useMemo(() => getCategoryThingOptions(catalogue, pcategory), [catalogue, pcategory]);
  return (
    <>
      <ControlGroup label="Select thing type">
        <AntSelect
          aria-label="Select thing type"
          className="custom-report-select"
          options={categories}
          disabled={categories.length === 1}
          value={pcategory}
          onChange={(id: number) => onCategoryChange(id)}
        />
      </ControlGroup>
      <ControlGroup
        label="Select things"
        problem={device_id_list.length === 0 && "Please select at least one thing"}
      >
        <AntSelect
          aria-label="Select things"
          mode="multiple"
          showSearch={searchByLabel}
          maxTagCount={10}
          options={things}
          value={device_id_list}
          onChange={(ids: number[]) => onThingsChange(ids)}
        />
      </ControlGroup>
    </>
  );
}
