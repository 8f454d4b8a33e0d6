import { createElement } from "react";
import DashboardOutlined from "@ant-design/icons/DashboardOutlined";
import HddOutlined from "@ant-design/icons/HddOutlined";
import InboxOutlined from "@ant-design/icons/InboxOutlined";
import TeamOutlined from "@ant-design/icons/TeamOutlined";
import ThunderboltOutlined from "@ant-design/icons/ThunderboltOutlined";
import { Link } from "react-router";
import { EmptyPicture } from "./EmptyPicture";
import "./NoDataComponent.css";

interface Props {
  height?: string | number;
  /** Address of a picture. */
  image?: string;
  /** "customer", "thing", "device" or "dashboard"; any other shows the general picture and text. */
  page_name?: string;
  text?: string;
  /** The text leads there. */
  link?: string;
}

const general = { icon: InboxOutlined, text: "No data !" };
const pages = new Map([
  ["customer", { icon: TeamOutlined, text: "No Customers! Please add your customers here." }],
  ["thing", { icon: ThunderboltOutlined, text: "No Things! Please add your things here." }],
  ["device", { icon: HddOutlined, text: "No Devices! Please add your devices here." }],
  ["dashboard", { icon: DashboardOutlined, text: "No data!" }],
]);

/** In place of a list, a table or a page that has nothing to show. */
export function NoDataComponent({ height, image, page_name = "", text, link }: Props) {
  const page = pages.get(page_name) ?? general;
  const shownText = text || page.text;
  return (
    <section className="kelvra-all-pages-no-data" style={{ height }}>
      {image ? (
        <img className="kelvra-no-data-image" src={image} alt="no-data" />
      ) : (
        <EmptyPicture>{createElement(page.icon)}</EmptyPicture>
      )}
      {link ? (
        <Link className="kelvra-no-data-text" to={link}>
          {shownText}
        </Link>
      ) : (
        <em className="kelvra-no-data-text">{shownText}</em>
      )}
    </section>
  );
}
