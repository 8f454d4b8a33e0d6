import { useState } from "react";
import InfoCircleOutlined from "@ant-design/icons/InfoCircleOutlined";
import { getClientCustomersList } from "@/data/endpoints/customers";
import type { Territory } from "@/data/records";
import { replyOf } from "@/data/requests/outcome";
import { AntModal } from "@/kit/controls/AntModal";
import { Asked } from "@/kit/feedback/Asked";

/** How many customers lie in a territory, and on a press which. */
export function TerritoryCustomers({ client_id, territory }: { client_id: number; territory: Territory }) {
  const [isOpen, setOpen] = useState(false);
  const { name, customer_ids = [] } = territory;
  return (
    <div className="territory-customers">
      Customers Associated: {customer_ids.length}
      {customer_ids.length > 0 && (
        <button
          type="button"
          className="klvr-icon-button"
          aria-label="Show the customers"
          onClick={() => setOpen(true)}
        >
          <InfoCircleOutlined aria-hidden />
        </button>
      )}
      {isOpen && (
        <AntModal
          visible
          title={`Customers under ${name} territory:`}
          footer={null}
          maskClosable={false}
          onCancel={() => setOpen(false)}
        >
          <Asked ask={() => replyOf(getClientCustomersList(client_id))}>
            {({ customers = [] }) => (
              <ul className="territory-customer-names">
                {customers
                  .filter(({ id, vendor_id }) => Number(vendor_id) === client_id && customer_ids.includes(id))
                  .map((customer) => (
                    <li key={customer.id}>{customer.name}</li>
                  ))}
              </ul>
            )}
          </Asked>
        </AntModal>
      )}
    </div>
  );
}
