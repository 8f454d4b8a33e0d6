import CheckOutlined from "@ant-design/icons/CheckOutlined";
import { AntAlert } from "@/kit/controls/AntAlert";
import { CommonModal } from "@/kit/dialogs/CommonModal";

interface Props {
  name: string;
  userErrorMessage?: string;
  /** Absent for who may not add things. */
  onAddThing?(): void;
  onClose(): void;
}

export const AddedDialog = ({ name, userErrorMessage, onAddThing, onClose }: Props) => (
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
          <strong>{name}</strong> is now in your list of customers.
        </p>
        {userErrorMessage && <AntAlert type="error" showIcon title={userErrorMessage} />}
      </div>
    }
  />
);
