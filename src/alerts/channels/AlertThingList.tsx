import { useMemo, useState } from "react";
import { without } from "es-toolkit";
import type { Thing } from "@/data/records";
import { matches } from "@/data/searching";
import { classes } from "@/kit/controls/classes";
import { LongList } from "@/kit/lists/LongList";
import { CheckMenu } from "../CheckMenu";
import { Choice } from "../settings/Choice";
import type { AlertThings } from "../settings/things";
import { SearchableTitle } from "./SearchableTitle";

interface Props extends AlertThings {
  chosen?: Thing;
  onChoose(thing_id: number): void;
}

const ROW_HEIGHT = 44;

/** The things that pass the category filter, and that filter. */
function useCategoryFilter({ things, categories }: AlertThings) {
  const [active, setActive] = useState<number[] | "all">("all");
  const kept = useMemo(
    () => (active === "all" ? things : things.filter(({ category }) => active.includes(category))),
    [things, active],
  );
  const ids = active === "all" ? [] : active;
  const boxes = [
    { text: "All", checked: active === "all", onChange: (isOn: boolean) => setActive(isOn ? "all" : []) },
    ...categories.map(({ id, name }) => ({
      text: name,
      checked: ids.includes(id),
      onChange: (isOn: boolean) => setActive(isOn ? [...ids, id] : without(ids, id)),
    })),
  ];
  const filter = categories.length > 1 && (
    <CheckMenu label="Filter by category" boxes={boxes} isNarrowing={active !== "all"} />
  );
  return { kept, filter };
}

/** The things beside the table of channels. A keystroke draws only this list, and of it only what is in sight. */
export function AlertThingList({ chosen, onChoose, ...all }: Props) {
  const [search, setSearch] = useState<string>();
  const { kept, filter } = useCategoryFilter(all);
  const found = kept.filter(({ name }) => matches(name, search ?? ""));
  return (
    <section className="klvr-card rule-card alert-things">
      <header>
        <SearchableTitle
          text={`Total ${kept.length} Things`}
          label="Search the things"
          search={search}
          onSearch={setSearch}
        />
        {filter}
      </header>
      {found.length === 0 ? (
        <p className="rule-card-empty">No things found</p>
      ) : (
        <LongList label="Things" rows={found} rowHeight={ROW_HEIGHT} keyOf={({ id }) => id}>
          {({ id, name }) => (
            <button
              type="button"
              className={classes(id === chosen?.id && "active")}
              aria-current={id === chosen?.id}
              title={name}
              onClick={() => onChoose(id)}
            >
              {name}
            </button>
          )}
        </LongList>
      )}
    </section>
  );
}

/** The same on a phone. */
export function AlertThingSelect({ chosen, onChoose, ...all }: Props) {
  const { kept, filter } = useCategoryFilter(all);
  return (
    <Choice label="Things :" placeholder="Select a Thing" entries={kept} chosen={chosen} onChoose={onChoose}>
      {filter}
    </Choice>
  );
}
