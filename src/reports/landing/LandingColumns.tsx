import { type ReactNode, useState } from "react";
import { compact, kebabCase } from "es-toolkit";
import { isPhone } from "@/data/screen";
import { AntTabs } from "@/kit/controls/AntTabs";
import "./landing.css";

interface Column {
  label: string;
  children: ReactNode;
}

/** Side by side under their headings; on a phone each has a tab. */
export function LandingColumns({ columns: given }: { columns: (Column | false | undefined)[] }) {
  const columns = compact(given).map((column) => ({ ...column, key: kebabCase(column.label) }));
  const [chosen, choose] = useState<string>();
  const hasTabs = isPhone() && columns.length > 1;
  // A column may go once it is known to be empty.
  const open = columns.find(({ key }) => key === chosen) ?? columns[0];
  return (
    <>
      {hasTabs && (
        <AntTabs
          className="report-landing-tabs"
          type="card"
          items={columns.map(({ key, label }) => ({ key, label }))}
          activeKey={open?.key}
          onChange={choose}
        />
      )}
      <div className="report-landing-columns">
        {columns.map(({ key, label, children }) => (
          // Only hidden: a phone that is turned must not throw away a schedule that is being edited there.
          <section key={key} hidden={hasTabs && key !== open?.key}>
            {!hasTabs && <h2>{label}</h2>}
            {children}
          </section>
        ))}
      </div>
    </>
  );
}
