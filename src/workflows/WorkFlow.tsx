import { useLayoutEffect } from "react";
import type { PageProps } from "@/data/access";
import { getPagePath } from "@/data/page-paths";
import { askIfUnsaved } from "@/kit/forms/HoldsEntries";
import { ListTabs } from "@/kit/lists/ListTabs";
import { RemoteCalibration } from "./calibration/RemoteCalibration";
import { ComplianceWorkflow } from "./compliance/ComplianceWorkflow";
import "./WorkFlow.css";

const workflows = [
  { value: "compliance", name: "Compliance workflow", feature: "Workflow:Workflow" },
  { value: "calibration", name: "Calibration", feature: "RemoteCalibration:RemoteCalibration" },
] as const;

/** The two workflows of a customer who monitors pollution. The path says which one is shown. */
export function WorkFlow(page: PageProps) {
  const { enabled_features, location, history } = page;
  const offered = workflows.filter(({ feature }) => enabled_features.includes(feature));
  const asked = location.pathname.includes("compliance") ? "compliance" : "calibration";
  const shown = (offered.find(({ value }) => value === asked) ?? offered[0])?.value;
  const isInPlaceOfList = /\/(add|details)$/.test(location.pathname);
  // The list may have been scrolled.
  useLayoutEffect(() => {
    if (isInPlaceOfList) window.scrollTo(0, 0);
  }, [isInPlaceOfList]);
  return (
    <div id="workflow">
      {shown && (
        <div className="list-page-head">
          <ListTabs
            tabs={offered}
            value={shown}
            onChange={(workflow) =>
              askIfUnsaved(() => history.push(getPagePath(page, `workflow/${workflow}`)))
            }
          />
        </div>
      )}
      {shown === "calibration" && <RemoteCalibration {...page} />}
      {shown === "compliance" && <ComplianceWorkflow {...page} />}
    </div>
  );
}
