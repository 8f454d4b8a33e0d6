import { type ReactNode, useState } from "react";
import { AntPagination } from "@/kit/controls/AntPagination";
import { turnedPage } from "@/kit/lists/turned-page";
import { type Catalogue, parameterName } from "../shared/catalogue";

const PAGE = 10;

interface Props {
  keys: string[];
  catalogue: Catalogue;
  actions?(key: string): ReactNode;
  children(key: string): ReactNode;
}

/** A controller has a hundred parameters: a keystroke draws one page of them. */
export function ParameterRows({ keys, catalogue, actions, children }: Props) {
  const [wanted, turn] = useState(1);
  const { rows, page, total } = turnedPage(keys, wanted, PAGE);
  if (total === 0) return <p className="thing-hint">No parameters are added to this system.</p>;
  return (
    <>
      <ul className="system-parameters">
        {rows.map((key) => (
          <li key={key}>
            <div className="system-parameter-head">
              <strong>{parameterName(catalogue, key)}</strong>
              {actions?.(key)}
            </div>
            {children(key)}
          </li>
        ))}
      </ul>
      <AntPagination
        align="end"
        showLessItems
        hideOnSinglePage
        showSizeChanger={false}
        current={page}
        pageSize={PAGE}
        total={total}
        onChange={turn}
      />
    </>
  );
}
