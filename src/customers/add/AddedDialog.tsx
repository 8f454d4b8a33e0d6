import CheckOutlined from "@ant-design/icons/CheckOutlined";
import { AntAlert } from "@/kit/controls/AntAlert";
import { CommonModal } from "@/kit/dialogs/CommonModal";

interface Props {
  name: string;
  /** In words, where the list doesn't show this type of account unless it is asked for. */
  account_type?: string;
  userErrorMessage?: string;
  /** Absent for who may not add things. */
  onAddThing?(): void;
  onClose(): void;
}

export const AddedDialog = ({ name, account_type, userErrorMessage, onAddThing, onClose }: Props) => (
  <CommonModal
    isVisible
    icon={<CheckOutlined />}
    modalTitle="Customer added successfully"
    okTitle="Add Thing Now"
    hideOkBtn={!onAddThing}
    onOk={onAddThing}
    onCancel={onClose}
    customBody={
      <div className="customer-added">
        <p>
          <strong>{name}</strong> is now in your list of customers
          {account_type && `, under the account type "${account_type}"`}.
        </p>
        {userErrorMessage && <AntAlert type="error" showIcon title={userErrorMessage} />}
      </div>
    }
  />
);
