import { createElement } from "react";
import type { AntdIconProps } from "@ant-design/icons/es/components/AntdIcon";
import AlertOutlined from "@ant-design/icons/AlertOutlined";
import ApartmentOutlined from "@ant-design/icons/ApartmentOutlined";
import BankOutlined from "@ant-design/icons/BankOutlined";
import BellOutlined from "@ant-design/icons/BellOutlined";
import AppstoreOutlined from "@ant-design/icons/AppstoreOutlined";
import CarOutlined from "@ant-design/icons/CarOutlined";
import CheckOutlined from "@ant-design/icons/CheckOutlined";
import CloseOutlined from "@ant-design/icons/CloseOutlined";
import DashboardOutlined from "@ant-design/icons/DashboardOutlined";
import DeleteOutlined from "@ant-design/icons/DeleteOutlined";
import DesktopOutlined from "@ant-design/icons/DesktopOutlined";
import DollarOutlined from "@ant-design/icons/DollarOutlined";
import DownloadOutlined from "@ant-design/icons/DownloadOutlined";
import EditOutlined from "@ant-design/icons/EditOutlined";
import EnvironmentOutlined from "@ant-design/icons/EnvironmentOutlined";
import EyeOutlined from "@ant-design/icons/EyeOutlined";
import FileDoneOutlined from "@ant-design/icons/FileDoneOutlined";
import FileTextOutlined from "@ant-design/icons/FileTextOutlined";
import FilterOutlined from "@ant-design/icons/FilterOutlined";
import FundOutlined from "@ant-design/icons/FundOutlined";
import HistoryOutlined from "@ant-design/icons/HistoryOutlined";
import InboxOutlined from "@ant-design/icons/InboxOutlined";
import LayoutOutlined from "@ant-design/icons/LayoutOutlined";
import LeftOutlined from "@ant-design/icons/LeftOutlined";
import LogoutOutlined from "@ant-design/icons/LogoutOutlined";
import MenuOutlined from "@ant-design/icons/MenuOutlined";
import MessageOutlined from "@ant-design/icons/MessageOutlined";
import MinusOutlined from "@ant-design/icons/MinusOutlined";
import NodeIndexOutlined from "@ant-design/icons/NodeIndexOutlined";
import PlusOutlined from "@ant-design/icons/PlusOutlined";
import ProjectOutlined from "@ant-design/icons/ProjectOutlined";
import QrcodeOutlined from "@ant-design/icons/QrcodeOutlined";
import ReloadOutlined from "@ant-design/icons/ReloadOutlined";
import RightOutlined from "@ant-design/icons/RightOutlined";
import SearchOutlined from "@ant-design/icons/SearchOutlined";
import SettingOutlined from "@ant-design/icons/SettingOutlined";
import ShoppingCartOutlined from "@ant-design/icons/ShoppingCartOutlined";
import StopOutlined from "@ant-design/icons/StopOutlined";
import TabletOutlined from "@ant-design/icons/TabletOutlined";
import TeamOutlined from "@ant-design/icons/TeamOutlined";
import ToolOutlined from "@ant-design/icons/ToolOutlined";
import UploadOutlined from "@ant-design/icons/UploadOutlined";
import UserOutlined from "@ant-design/icons/UserOutlined";

/**
 * The names that menus, buttons and descriptions of the platform use. Those of the views stand for what a view shows:
 * dials, cards, display boards, trips.
 */
const icons = new Map<string, typeof PlusOutlined>([
  ["alert", AlertOutlined],
  ["apartment", ApartmentOutlined],
  ["bank", BankOutlined],
  ["bell", BellOutlined],
  ["car", CarOutlined],
  ["check", CheckOutlined],
  ["close", CloseOutlined],
  ["delete", DeleteOutlined],
  ["desktop", DashboardOutlined],
  ["dollar", DollarOutlined],
  ["download", DownloadOutlined],
  ["edit", EditOutlined],
  ["environment", EnvironmentOutlined],
  ["eye", EyeOutlined],
  ["file-done", FileDoneOutlined],
  ["file-text", FileTextOutlined],
  ["filter", FilterOutlined],
  ["fund", FundOutlined],
  ["history", HistoryOutlined],
  ["inbox", InboxOutlined],
  ["layout", LayoutOutlined],
  ["left", LeftOutlined],
  ["logout", LogoutOutlined],
  ["menu", MenuOutlined],
  ["message", MessageOutlined],
  ["minus", MinusOutlined],
  ["minus-square", AppstoreOutlined],
  ["pic-center", DesktopOutlined],
  ["plus", PlusOutlined],
  ["profile", NodeIndexOutlined],
  ["project", ProjectOutlined],
  ["qrcode", QrcodeOutlined],
  ["reload", ReloadOutlined],
  ["right", RightOutlined],
  ["search", SearchOutlined],
  ["setting", SettingOutlined],
  ["shopping-cart", ShoppingCartOutlined],
  ["stop", StopOutlined],
  ["tablet", TabletOutlined],
  ["team", TeamOutlined],
  ["tool", ToolOutlined],
  ["upload", UploadOutlined],
  ["user", UserOutlined],
]);

interface Props extends AntdIconProps {
  type?: string;
}

/** An icon by its name in a record; an unknown name draws nothing. */
export function KitIcon({ type = "", ...icon }: Props) {
  const known = icons.get(type);
  return known ? createElement(known, icon) : null;
}
