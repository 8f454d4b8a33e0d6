import { useState } from "react";
import type { AlertRule } from "@/data/records";
import { matches } from "@/data/searching";
import { SearchInput } from "@/kit/controls/SearchInput";
import { FilterSelectWithSearch } from "@/kit/filters/FilterSelectWithSearch";
import { filterBarOf, keptRows } from "@/kit/filters/named";
import { CheckMenu } from "../CheckMenu";
import { displayName, templateName } from "../records/rules";
import { ruleFilters, type RuleFilterValues, WIDE } from "./rows";
import { RuleTable } from "./RuleTable";
import type { RuleScope } from "./scopes";
import "./rules.css";

interface Props {
  scope: RuleScope;
  /** Whenever this is another number, the rules are asked for again. */
  revision?: number;
}

/** The rules of a thing or of a category below their filters, which stay when another thing is chosen. */
export function RuleTemplateList({ scope, revision }: Props) {
  const [search, setSearch] = useState("");
  const [values, setValues] = useState<RuleFilterValues>({});
  const [showActive, setShowActive] = useState(true);
  const [showInactive, setShowInactive] = useState(true);

  const hasSelects = Boolean(scope.thing) && window.innerWidth >= WIDE;
  const nameOf = scope.thing ? displayName : templateName;
  const keeps = (rule: AlertRule) =>
    matches(nameOf(rule), search) &&
    (hasSelects
      ? keptRows([rule], ruleFilters, values).length > 0
      : rule.is_active
        ? showActive
        : showInactive);

  return (
    <>
      <div className="rule-filters">
        {hasSelects && (
          <FilterSelectWithSearch {...filterBarOf(ruleFilters, values, setValues)} noSpaceForFilterTag />
        )}
        <SearchInput
          className="rule-search"
          placeholder="Search Rule Templates"
          value={search}
          onSearch={setSearch}
        />
        {!hasSelects && (
          <CheckMenu
            label="Filter by status"
            isNarrowing={!showActive || !showInactive}
            boxes={[
              { text: "Active Templates", checked: showActive, onChange: setShowActive },
              { text: "Inactive Templates", checked: showInactive, onChange: setShowInactive },
            ]}
          />
        )}
      </div>
      <RuleTable
        key={scope.key}
        scope={scope}
        revision={revision}
        nameOf={nameOf}
        keeps={keeps}
        offersMaintenance={hasSelects && (values.ruleType ?? "Maintenance") === "Maintenance"}
      />
    </>
  );
}
