import LockOutlined from "@ant-design/icons/LockOutlined";
import LogoutOutlined from "@ant-design/icons/LogoutOutlined";
import SafetyCertificateOutlined from "@ant-design/icons/SafetyCertificateOutlined";
import SettingOutlined from "@ant-design/icons/SettingOutlined";
import UserOutlined from "@ant-design/icons/UserOutlined";
import type { TextLookup } from "@/data/access";
import { settings } from "@/data/settings";
import { AntDropdown } from "@/kit/controls/AntDropdown";
import { OutsideLink } from "@/kit/controls/OutsideLink";

export type UserMenuEntry = "preferences" | "profile" | "logout";

interface Props {
  t: TextLookup;
  name: string;
  change_pass_link: string;
  preference?: boolean;
  onSelect(entry: UserMenuEntry): void;
}

export function UserMenu({ t, name, change_pass_link, preference, onSelect }: Props) {
  const entries = [
    ...(preference ? [{ key: "preferences", icon: <SettingOutlined />, label: t("preferences") }] : []),
    {
      key: "password",
      icon: <LockOutlined />,
      label: <OutsideLink href={change_pass_link}>{t("change_password")}</OutsideLink>,
    },
    { key: "profile", icon: <UserOutlined />, label: t("User Profile") },
    ...(settings.PRIVACY_POLICY_URL
      ? [
          {
            key: "privacy",
            icon: <SafetyCertificateOutlined />,
            label: <OutsideLink href={settings.PRIVACY_POLICY_URL}>Privacy Policy</OutsideLink>,
          },
        ]
      : []),
    { type: "divider" as const },
    { key: "logout", icon: <LogoutOutlined />, label: t("logout") },
  ];
  const select = ({ key }: { key: string }) => {
    if (key === "preferences" || key === "profile" || key === "logout") onSelect(key);
  };
  return (
    <AntDropdown
      trigger={["click"]}
      placement="bottomRight"
      menu={{ items: [{ type: "group", label: name, children: entries }], onClick: select }}
    >
      <button type="button" className="user-menu-button" aria-label={`Account of ${name}`}>
        <span
          className="user-menu-badge notranslate"
          translate="no"
          data-initial={name.charAt(0).toUpperCase()}
        />
        <span className="user-menu-name">{name}</span>
      </button>
    </AntDropdown>
  );
}
