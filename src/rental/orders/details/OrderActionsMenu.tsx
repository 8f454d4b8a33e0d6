import { MoreMenu } from "@/kit/actions/MoreMenu";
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
    <MoreMenu
      isFramed
      label="Order actions"
      items={[item("close", closeDisabled), item("cancel", cancelDisabled)]}
    />
  );
}
