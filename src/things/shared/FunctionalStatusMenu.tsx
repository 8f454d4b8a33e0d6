import MoreOutlined from "@ant-design/icons/MoreOutlined";
import { Dropdown } from "antd";
import { functionalLabel, FunctionalStatus } from "./functional-status";

interface Props {
  name: string;
  status?: string;
  /** The menu lists the present status, too. */
  withCurrent?: boolean;
  /** Only the label, for somebody who may not change it. */
  readOnly?: boolean;
  onChoose(status: string): void;
}

export function FunctionalStatusMenu({ name, status, withCurrent, readOnly, onChoose }: Props) {
  if (readOnly) return functionalLabel(status);
  const items = Object.entries(FunctionalStatus)
    .filter(([key]) => withCurrent || key !== status)
    .map(([key, label]) => ({ key, label }));
  return (
    <span className="thing-inline">
      {functionalLabel(status)}
      <Dropdown
        trigger={["click"]}
        placement="bottomLeft"
        menu={{ items, onClick: ({ key }) => onChoose(key) }}
      >
        <button
          type="button"
          className="klvr-icon-button"
          aria-label={`Change the functional status of ${name}`}
        >
          <MoreOutlined />
        </button>
      </Dropdown>
    </span>
  );
}
