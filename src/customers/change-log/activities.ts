import AppstoreOutlined from "@ant-design/icons/AppstoreOutlined";
import AppstoreAddOutlined from "@ant-design/icons/AppstoreAddOutlined";
import BankOutlined from "@ant-design/icons/BankOutlined";
import BugOutlined from "@ant-design/icons/BugOutlined";
import CloseCircleOutlined from "@ant-design/icons/CloseCircleOutlined";
import CloseSquareOutlined from "@ant-design/icons/CloseSquareOutlined";
import CloudUploadOutlined from "@ant-design/icons/CloudUploadOutlined";
import ClusterOutlined from "@ant-design/icons/ClusterOutlined";
import ContactsOutlined from "@ant-design/icons/ContactsOutlined";
import ControlOutlined from "@ant-design/icons/ControlOutlined";
import DeleteOutlined from "@ant-design/icons/DeleteOutlined";
import DisconnectOutlined from "@ant-design/icons/DisconnectOutlined";
import DollarOutlined from "@ant-design/icons/DollarOutlined";
import EnvironmentOutlined from "@ant-design/icons/EnvironmentOutlined";
import FileAddOutlined from "@ant-design/icons/FileAddOutlined";
import FileImageOutlined from "@ant-design/icons/FileImageOutlined";
import FileTextOutlined from "@ant-design/icons/FileTextOutlined";
import FontSizeOutlined from "@ant-design/icons/FontSizeOutlined";
import FormOutlined from "@ant-design/icons/FormOutlined";
import IdcardOutlined from "@ant-design/icons/IdcardOutlined";
import KeyOutlined from "@ant-design/icons/KeyOutlined";
import LayoutOutlined from "@ant-design/icons/LayoutOutlined";
import LinkOutlined from "@ant-design/icons/LinkOutlined";
import LockOutlined from "@ant-design/icons/LockOutlined";
import LoginOutlined from "@ant-design/icons/LoginOutlined";
import LogoutOutlined from "@ant-design/icons/LogoutOutlined";
import MailOutlined from "@ant-design/icons/MailOutlined";
import MinusCircleOutlined from "@ant-design/icons/MinusCircleOutlined";
import PhoneOutlined from "@ant-design/icons/PhoneOutlined";
import PictureOutlined from "@ant-design/icons/PictureOutlined";
import PoweroffOutlined from "@ant-design/icons/PoweroffOutlined";
import SafetyOutlined from "@ant-design/icons/SafetyOutlined";
import SettingOutlined from "@ant-design/icons/SettingOutlined";
import SolutionOutlined from "@ant-design/icons/SolutionOutlined";
import StopOutlined from "@ant-design/icons/StopOutlined";
import TeamOutlined from "@ant-design/icons/TeamOutlined";
import ThunderboltOutlined from "@ant-design/icons/ThunderboltOutlined";
import TruckOutlined from "@ant-design/icons/TruckOutlined";
import UnlockOutlined from "@ant-design/icons/UnlockOutlined";
import UserAddOutlined from "@ant-design/icons/UserAddOutlined";
import UserDeleteOutlined from "@ant-design/icons/UserDeleteOutlined";
import UserSwitchOutlined from "@ant-design/icons/UserSwitchOutlined";
import UsergroupAddOutlined from "@ant-design/icons/UsergroupAddOutlined";
import UsergroupDeleteOutlined from "@ant-design/icons/UsergroupDeleteOutlined";

export const groupColours = {
  customer: "#D6EAFF",
  application: "#E4DCF1",
  customerUser: "#FCE8DA",
  device: "#CBF0E2",
  thing: "#F4E7E7",
  user: "#F9E1A0",
  firmware: "#E2E0DE",
};

type Icon = typeof BugOutlined;

const icons: Record<keyof typeof groupColours, Record<string, Icon>> = {
  customer: {
    addCustomer: BankOutlined,
    deleteCustomer: DeleteOutlined,
    modifyCustomerName: FontSizeOutlined,
    addLogo: PictureOutlined,
    modifyLogo: FileImageOutlined,
    addBillingAddress: FileAddOutlined,
    modifyBillingAddress: FileTextOutlined,
    addShippingAddress: EnvironmentOutlined,
    modifyShippingAddress: TruckOutlined,
    addPrimaryContact: PhoneOutlined,
    modifyPrimaryContact: MailOutlined,
  },
  application: {
    addApplication: AppstoreAddOutlined,
    modifyApplication: AppstoreOutlined,
    modifyApplicationFeatures: ControlOutlined,
    modifyTemplate: LayoutOutlined,
    modifySubscription: DollarOutlined,
  },
  customerUser: {
    addContacts: ContactsOutlined,
    modifyContacts: FormOutlined,
    deleteContacts: MinusCircleOutlined,
    addCustomerUsers: UsergroupAddOutlined,
    deleteCustomerUsers: UsergroupDeleteOutlined,
    activateCustomerUser: LoginOutlined,
    deactivateCustomerUser: LogoutOutlined,
    addCustomerUserRole: IdcardOutlined,
    modifyCustomerUserRole: SolutionOutlined,
    deleteCustomerUserRole: CloseSquareOutlined,
    modifyCustomerUserRoleAllotment: TeamOutlined,
    modifyThingResources: ClusterOutlined,
  },
  device: {
    assignDevice: LinkOutlined,
    unassignDevice: DisconnectOutlined,
    activateDevice: PoweroffOutlined,
    deactivateDevice: StopOutlined,
  },
  thing: {
    createThing: ThunderboltOutlined,
    changeThingConfig: SettingOutlined,
  },
  user: {
    addUser: UserAddOutlined,
    deleteUser: UserDeleteOutlined,
    activateUser: UnlockOutlined,
    deactivateUser: LockOutlined,
    addUserRole: KeyOutlined,
    modifyUserRole: SafetyOutlined,
    deleteUserRole: CloseCircleOutlined,
    modifyUserRoleAllotment: UserSwitchOutlined,
  },
  firmware: {
    addFirmware: CloudUploadOutlined,
    addBug: BugOutlined,
  },
};

const looks = new Map(
  Object.entries(groupColours).flatMap(([group, colour]) =>
    Object.entries(icons[group as keyof typeof icons]).map(([activity, Icon]) => [
      activity,
      { colour, Icon },
    ]),
  ),
);

/** Each activity has an icon of its own, on the colour of its group. */
export const lookOf = (activity: string): { colour: string; Icon?: Icon } =>
  looks.get(activity) ?? { colour: "#F7F7F7" };
