import { type ReactNode, useState } from "react";
import EnvironmentOutlined from "@ant-design/icons/EnvironmentOutlined";
import UserOutlined from "@ant-design/icons/UserOutlined";
import { classes } from "@/kit/controls/classes";
import { TwinTabs } from "@/kit/controls/TwinTabs";

interface Props {
  personal: ReactNode;
  address: ReactNode;
  /** A rider's address has no tab or entry of its own. */
  isRentalStore: boolean;
}

const PERSONAL = 1;
const ADDRESS = 2;
const phoneTabs = [
  { value: PERSONAL, name: "Important Details" },
  { value: ADDRESS, name: "Address (Optional)" },
];

/** Two tabs on a phone, two sections on a tablet, two entries at the side of a wide screen: the style sheet chooses. */
export function CustomerDetailsForm({ personal, address, isRentalStore }: Props) {
  const [details_type, changeDetailsTab] = useState(PERSONAL);
  const blocks = [
    { type: PERSONAL, icon: <UserOutlined aria-hidden />, title: "Personal Details", body: personal },
    {
      type: ADDRESS,
      icon: <EnvironmentOutlined aria-hidden />,
      title: (
        <span>
          Address Details <small>(Optional)</small>
        </span>
      ),
      body: address,
    },
  ];
  return (
    <div className="customer-form new-customer">
      <p>Create your new customer account in few easy steps:</p>
      {!isRentalStore && <TwinTabs tab_array={phoneTabs} value={details_type} onChange={changeDetailsTab} />}
      <nav aria-label="Customer Details">
        <h3>Customer Details</h3>
        {blocks.slice(0, isRentalStore ? 1 : 2).map(({ type, icon, title }) => (
          <button
            key={type}
            type="button"
            aria-current={type === details_type}
            onClick={() => changeDetailsTab(type)}
          >
            {icon} {title}
          </button>
        ))}
      </nav>
      {blocks.map(({ type, icon, title, body }) => (
        <div key={type} className={classes("new-customer-block", type !== details_type && "is-aside")}>
          <h3>
            {icon} {title}
          </h3>
          {body}
        </div>
      ))}
    </div>
  );
}
