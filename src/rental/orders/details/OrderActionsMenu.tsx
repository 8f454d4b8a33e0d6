import MoreOutlined from "@ant-design/icons/MoreOutlined";
import { AntButton } from "@/kit/controls/AntButton";
import { AntDropdown } from "@/kit/controls/AntDropdown";
import { orderActions } from "./actions";

interface Props {
  closeDisabled: boolean;
  cancelDisabled: boolean;
  onSelect(action: "close" | "cancel"): void;
}

export function OrderActionsMenu({ closeDisabled, cancelDisabled, onSelect }: Props) {
  const item = (key: "close" | "cancel", disabled: boolean) => ({
    key,
    label: orderActions[key].title,
    disabled,
    onClick: () => onSelect(key),
  });
  return (
    <AntDropdown
      trigger={["click"]}
      placement="bottomLeft"
      overlayClassName="dropdown-actions-overlay"
      menu={{ items: [item("close", closeDisabled), item("cancel", cancelDisabled)] }}
    >
      <AntButton aria-label="Order actions" icon={<MoreOutlined />} />
    </AntDropdown>
  );
}
