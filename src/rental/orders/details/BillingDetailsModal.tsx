import FileTextOutlined from "@ant-design/icons/FileTextOutlined";
import { DialogFrame } from "@/kit/dialogs/DialogFrame";
import { Facts } from "@/kit/text/Facts";
import { createStrData } from "../rules";
import { categoryOf, type ShownOrder } from "./figures";

const wordsOf = ({ order, currency }: ShownOrder) => createStrData(order, currency, categoryOf(order));

export const PriceGroups = ({ shown }: { shown: ShownOrder }) => (
  <div className="order-prices">
    {wordsOf(shown).data.map(({ label, rows }) => (
      <div key={label}>
        <strong>{label}</strong>
        {rows.map((row) => (
          <p key={row.label}>
            <span className="order-quiet">{row.label}: </span>
            {row.value}
          </p>
        ))}
      </div>
    ))}
  </div>
);

interface Props {
  shown: ShownOrder;
  onExample(): void;
  onClose(): void;
}

/** The agreed prices in words. */
export function BillingDetailsModal({ shown, onExample, onClose }: Props) {
  const { cycle, strData } = wordsOf(shown);
  return (
    <DialogFrame
      icon={<FileTextOutlined />}
      title="Billing Details"
      className="order-billing-dialog"
      okText="Bill Calculation Example"
      onOk={onExample}
      onClose={onClose}
    >
      <div className="order-billing-details">
        <Facts
          asGrid
          facts={[
            ["Billing Cycle", cycle || "-"],
            ["Billing Structure", strData || "-"],
          ]}
        />
        <PriceGroups shown={shown} />
      </div>
    </DialogFrame>
  );
}
