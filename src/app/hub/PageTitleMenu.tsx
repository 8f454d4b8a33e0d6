import DownOutlined from "@ant-design/icons/DownOutlined";
import { AntDropdown } from "@/kit/controls/AntDropdown";
import { KitIcon } from "@/kit/icons/KitIcon";
import type { PageTitle } from "./titles";
import "./page-title-menu.css";

interface Props {
  pages: PageTitle[];
  page_name?: string;
  openPage(key: string): void;
}

/** The title of the page. Where there are several pages, a press on it offers the others. */
export function PageTitleMenu({ pages, page_name, openPage }: Props) {
  const title = pages.find(({ key }) => key === page_name)?.title;
  if (pages.length <= 1) return <h1 className="page-title">{title}</h1>;
  const items = pages.map(({ key, title: label, icon_type }) => ({
    key,
    label,
    icon: icon_type && <KitIcon type={icon_type} />,
  }));
  return (
    <h1 className="page-title">
      <AntDropdown
        trigger={["click"]}
        placement="bottomLeft"
        menu={{
          items,
          selectable: true,
          selectedKeys: page_name ? [page_name] : [],
          onClick: ({ key }) => openPage(key),
        }}
      >
        <button type="button" className="page-title-button">
          {title ?? "Pages"}
          <DownOutlined />
        </button>
      </AntDropdown>
    </h1>
  );
}
