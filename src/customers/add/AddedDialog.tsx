import CheckOutlined from "@ant-design/icons/CheckOutlined";
import { AntAlert } from "@/kit/controls/AntAlert";
import { DialogFrame } from "@/kit/dialogs/DialogFrame";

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
  <DialogFrame
    icon={<CheckOutlined />}
    title="Customer added successfully"
    okText="Add Thing Now"
    onOk={onAddThing}
    onClose={onClose}
  >
    <div className="customer-added">
      <p>
        <strong>{name}</strong> is now in your list of customers
        {account_type && `, under the account type "${account_type}"`}.
      </p>
      {userErrorMessage && <AntAlert type="error" showIcon title={userErrorMessage} />}
    </div>
  </DialogFrame>
);
