import type { CSSProperties, ReactNode } from "react";
import { Link } from "react-router";
import { OutsideLink } from "@/kit/controls/OutsideLink";
import type { TableListColumn, TableRow } from "./columns";

const tones = new Map([
  ["secondary", "var(--textQuiet)"],
  ["success", "var(--running)"],
  ["warning", "var(--warning)"],
  ["danger", "var(--stopped)"],
]);

const styleOf = (tone = "", isStrong = false): CSSProperties => ({
  color: tones.get(tone) ?? tone,
  fontWeight: isStrong ? "var(--weightStrong)" : undefined,
});

interface CellLink {
  title?: ReactNode;
  action?: unknown;
}

/** Rows come from the platform: only pages of the application, web, mail and phone addresses are links. */
function CellLink({ title, action }: CellLink) {
  const address = typeof action === "string" ? action : "";
  if (/^\/(?!\/)/.test(address)) return <Link to={address}>{title}</Link>;
  if (/^https?:\/\//i.test(address)) return <OutsideLink href={address}>{title}</OutsideLink>;
  if (/^(mailto|tel):/i.test(address)) return <a href={address}>{title}</a>;
  return <span>{title}</span>;
}

const listOf = <Item,>(value: unknown) => (Array.isArray(value) ? (value as Item[]) : []);

/** What a column shows of a row, in lines and on cards alike. */
export function renderTableCell(column: TableListColumn, row: TableRow, index?: number): ReactNode {
  const { dataIndex = "", type, render, headerColor, textColor, heroStrong } = column;
  const value = row[dataIndex];
  if (!type && render) return render(value, row, index);
  if (type === "detail") {
    return listOf<ReactNode>(value).map((line, at) => (
      // Lines have no names of their own and never change places.
      // oxlint-disable-next-line react/no-array-index-key
      <div key={at} style={at ? styleOf(textColor) : styleOf(headerColor, heroStrong)}>
        {line}
      </div>
    ));
  }
  if (type === "link") {
    return (
      <span className="table-links">
        {listOf<CellLink>(value).map((link) => (
          <CellLink key={`${String(link.title)} ${String(link.action)}`} {...link} />
        ))}
      </span>
    );
  }
  const text = value as ReactNode;
  return type === "text" ? <span style={styleOf(headerColor, heroStrong)}>{text}</span> : text;
}
