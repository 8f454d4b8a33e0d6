import { Form } from "antd";
import type { reportSelectDefaults } from "@/kit/defaults/report-select-defaults";
import { AntTreeSelect } from "@/kit/filters/AntTreeSelect";
import type { ReportFieldProps } from "./ReportField";

type Description = (typeof reportSelectDefaults)["CategoryTreeSelectData"];

interface Props extends ReportFieldProps<number | null>, Description {
  onChange(category: number | null): void;
}

/** One category of a tree. Entries whose value is no number only group others. */
export function FormCategoryTree({ id = "category", label, type, config, data, value, onChange }: Props) {
  const isEmpty = value === null;
  return (
    <Form.Item
      layout="vertical"
      label={label}
      htmlFor={id}
      validateStatus={isEmpty ? "error" : undefined}
      help={isEmpty ? `Please select ${type} !` : undefined}
    >
      <AntTreeSelect
        default_type
        id={id}
        treeData={data.options}
        placeholder={config.searchPlaceholder}
        treeCheckable={config.treeCheckable}
        treeDefaultExpandAll={config.treeDefaultExpandAll}
        showSearch={config.showSearch && { treeNodeFilterProp: config.treeNodeFilterProp }}
        disabled={config.disabled}
        value={value ? [String(value)] : []}
        onSelect={(ticked) => !Number.isNaN(Number(ticked)) && onChange(Number(ticked) || null)}
        onDeselect={(cleared) => !Number.isNaN(Number(cleared)) && onChange(null)}
      />
    </Form.Item>
  );
}
