import type { ReactNode } from "react";
import { Col, Row, type TreeSelectProps } from "antd";
import { classes } from "@/kit/controls/classes";
import { spokenLabel } from "@/kit/controls/spoken-label";
import { Text } from "@/kit/controls/Text";
import { TreeSelect } from "@/kit/controls/TreeSelect";
import "./trees.css";

export interface AntTreeSelectProps extends TreeSelectProps {
  /** The bare control, with its own props. */
  default_type?: boolean;
  /** The same, with the tree's items as children. */
  with_node?: boolean;
  filterData?: {
    /** Heading lines beside the control. */
    label?: ReactNode[];
    tree_data?: TreeSelectProps["treeData"];
    tree_value?: unknown;
    tree_checkable?: boolean;
    max_tag_count?: number;
    placeholder?: string;
  };
  /** Of 24 columns. */
  labelSpan?: number;
  treeSpan?: number;
}

const inControlWords = ({ dropdownClassName, dropdownStyle, ...rest }: TreeSelectProps): TreeSelectProps => ({
  "aria-label": spokenLabel(rest.placeholder),
  classNames: { popup: { root: dropdownClassName } },
  styles: { popup: { root: dropdownStyle } },
  ...rest,
});

/** A tree select, plain or with a heading beside it. */
export function AntTreeSelect({
  default_type,
  with_node,
  filterData = {},
  labelSpan = 10,
  treeSpan,
  ...given
}: AntTreeSelectProps) {
  const tree = inControlWords(given);
  const { label, tree_data, tree_value, tree_checkable, max_tag_count, placeholder = "" } = filterData;
  const hasLabel = Boolean(label?.length);
  if (!hasLabel && (default_type || with_node)) return <TreeSelect {...tree} />;
  return (
    <div className="tree-select-wrapper">
      <Row justify="center" align="middle">
        {hasLabel && (
          <Col span={labelSpan}>
            <Text header_text={label} />
          </Col>
        )}
        <Col span={treeSpan ?? (hasLabel ? 14 : 24)}>
          <TreeSelect
            {...tree}
            aria-label={spokenLabel(...(label ?? [])) ?? placeholder}
            className={classes("select-filter", tree.className)}
            treeData={tree_data}
            value={tree_value}
            treeCheckable={tree_checkable}
            maxTagCount={max_tag_count}
            placeholder={placeholder}
            showCheckedStrategy={TreeSelect.SHOW_CHILD}
          />
        </Col>
      </Row>
    </div>
  );
}
