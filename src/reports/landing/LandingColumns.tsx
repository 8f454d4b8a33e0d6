import type { ReactNode } from "react";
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
  const columns = compact(given);
  if (isPhone() && columns.length > 1) {
    const items = columns.map((column) => ({ ...column, key: kebabCase(column.label) }));
    return <AntTabs className="report-landing-tabs" type="card" items={items} />;
  }
  return (
    <div className="report-landing-columns">
      {columns.map(({ label, children }) => (
        <section key={label}>
          <h2>{label}</h2>
          {children}
        </section>
      ))}
    </div>
  );
}
