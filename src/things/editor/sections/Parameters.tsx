import { memo, useState } from "react";
import SearchOutlined from "@ant-design/icons/SearchOutlined";
import SettingOutlined from "@ant-design/icons/SettingOutlined";
import { matches } from "@/data/searching";
import { AntButton } from "@/kit/controls/AntButton";
import { AntTag } from "@/kit/controls/AntTag";
import { Checkbox, Input } from "@/kit/controls/plain";
import {
  type Catalogue,
  derivedFrom,
  type Group,
  groups,
  keysOf,
  knownKeys,
  parameterName,
} from "../../shared/catalogue";
import type { DeviceSetup } from "../../shared/configurations";
import { assignedKeys } from "../../shared/systems";
import type { Change } from "../draft/changes";
import { ParameterSettings } from "./ParameterSettings";

interface Props {
  setup: DeviceSetup;
  catalogue: Catalogue;
  edit_mode: boolean;
  change(change: Change): void;
}

const titles = { general: "General Parameters", fault: "Fault Parameters" };
const AT_FIRST = 18;

/** Which of the parameters that the device reads are recorded. */
export const Parameters = memo(function Parameters({ setup, catalogue, edit_mode, change }: Props) {
  const [search, setSearch] = useState("");
  const [showsAll, showAll] = useState<Partial<Record<Group, boolean>>>({});
  const [opened, open] = useState<string>();
  const { systems, selection, settings } = setup;
  // Without systems, the save makes one that reads whatever is ticked.
  const read =
    Object.keys(systems).length > 0
      ? assignedKeys(systems, catalogue)
      : knownKeys(catalogue, (group) => keysOf(catalogue[group]));
  const nameOf = (key: string) => parameterName(catalogue, key);
  const select = (group: Group, keys: string[]) =>
    change((draft) => ({ ...draft, selection: { ...draft.selection, [group]: keys } }));

  function list(group: Group) {
    const ticked = selection[group];
    const found = read[group].filter((key) => matches(nameOf(key), search));
    const isTicked = (key: string) => ticked.includes(key);
    const toggle = (keys: string[]) =>
      select(
        group,
        read[group].filter((one) => isTicked(one) !== keys.includes(one)),
      );
    const isAllTicked = found.length > 0 && found.every(isTicked);
    return (
      <div key={group} className="thing-parameter-group">
        <div className="thing-editor-row">
          <h3>{`${titles[group]} (${ticked.length}/${read[group].length})`}</h3>
          {edit_mode && (
            <Checkbox
              disabled={found.length === 0}
              checked={isAllTicked}
              indeterminate={!isAllTicked && found.some(isTicked)}
              // Under a search it means what is found: nobody sees the others change.
              onChange={() => toggle(isAllTicked ? found : found.filter((key) => !isTicked(key)))}
            >
              Select All
            </Checkbox>
          )}
        </div>
        <ul className="thing-parameters">
          {found.slice(0, showsAll[group] ? undefined : AT_FIRST).map((key) => (
            <li key={key}>
              <Checkbox checked={isTicked(key)} onChange={() => edit_mode && toggle([key])}>
                {nameOf(key)}
              </Checkbox>
              {group === "general" && isTicked(key) && (
                <AntButton
                  type="text"
                  icon={<SettingOutlined />}
                  aria-label={`Settings of ${nameOf(key)}`}
                  onClick={() => open(key)}
                />
              )}
            </li>
          ))}
        </ul>
        {found.length === 0 && <p className="thing-hint">No parameter matches the search.</p>}
        {found.length > AT_FIRST && (
          <AntButton type="link" onClick={() => showAll({ ...showsAll, [group]: !showsAll[group] })}>
            {showsAll[group] ? "View Less" : `View More (${found.length - AT_FIRST})`}
          </AntButton>
        )}
      </div>
    );
  }

  const filled = groups.filter((group) => read[group].length > 0);
  if (filled.length === 0) return <p className="thing-hint">The device's systems read no parameters yet.</p>;
  const derived = keysOf(derivedFrom(catalogue, selection.general));
  return (
    <>
      <Input
        className="thing-parameter-search"
        prefix={<SearchOutlined aria-hidden />}
        placeholder="Search Parameters"
        aria-label="Search Parameters"
        allowClear
        value={search}
        onChange={({ target }) => setSearch(target.value)}
      />
      {filled.map(list)}
      {derived.length > 0 && (
        <>
          <h3>Derived Parameters</h3>
          <div className="thing-editor-tags">
            {derived.map((key) => (
              <AntTag key={key}>{nameOf(key)}</AntTag>
            ))}
          </div>
        </>
      )}
      {opened && (
        <ParameterSettings
          name={nameOf(opened)}
          unit={catalogue.byKey.get(opened)?.default_unit}
          values={settings[opened]}
          edit_mode={edit_mode}
          onChange={(values) =>
            change((draft) => ({ ...draft, settings: { ...draft.settings, [opened]: values } }))
          }
          onClose={() => open(undefined)}
        />
      )}
    </>
  );
});
