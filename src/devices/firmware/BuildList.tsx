import { useState } from "react";
import DownOutlined from "@ant-design/icons/DownOutlined";
import type { FirmwareRelease } from "@/data/records";
import { formatTime } from "@/data/time";
import { StateTag } from "@/kit/text/StateTag";
import { type BuildGroup, getReleaseType, majorOf } from "./builds";

interface Props {
  type_name?: string;
  groups: BuildGroup[];
  selected: FirmwareRelease;
  onSelect(build: FirmwareRelease): void;
}

/** The newest build of each major version; one of them at a time shows the older ones below it. */
export function BuildList({ type_name, groups, selected, onSelect }: Props) {
  const [expanded, setExpanded] = useState<string | undefined>(majorOf(selected));
  const row = (build: FirmwareRelease) => {
    const tag = build.is_release === 1 && getReleaseType(build);
    return (
      <button
        key={build.id}
        type="button"
        className="firmware-build"
        aria-current={build.id === selected.id}
        onClick={() => onSelect(build)}
      >
        <strong>
          {type_name} V{build.version}
        </strong>
        {tag && <StateTag tone="information">{tag}</StateTag>}
        <small>
          Uploaded by {build.released_by || "NA"}
          {build.released_at ? ` on ${formatTime(build.released_at, "DD/MM/YYYY")}` : ""}
        </small>
        {build.is_release === 0 && <small>Build number: {build.build_no || "NA"}</small>}
      </button>
    );
  };
  return (
    <ul className="firmware-groups">
      {groups.map(([head, ...older]) => {
        const major = majorOf(head);
        const isOpen = major === expanded;
        return (
          <li key={major} className="klvr-card">
            <div className="firmware-group-head">
              {row(head)}
              {older.length > 0 && (
                <button
                  type="button"
                  className="klvr-icon-button klvr-icon-button-quiet"
                  aria-label={`Older builds of version ${major}`}
                  aria-expanded={isOpen}
                  onClick={() => setExpanded(isOpen ? undefined : major)}
                >
                  <DownOutlined rotate={isOpen ? 180 : 0} />
                </button>
              )}
            </div>
            {isOpen && older.map(row)}
          </li>
        );
      })}
    </ul>
  );
}
