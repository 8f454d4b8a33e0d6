import { useState } from "react";
import type { PageProps } from "@/data/access";
import { getPagePath, readQuery } from "@/data/page-paths";
import { type Answer, Asking } from "@/kit/feedback/Asking";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { AddWorkflow } from "./AddWorkflow";
import { emptyCatalogue, getStationList, type StationCatalogue } from "./catalogue";
import { WorkflowDetails } from "./WorkflowDetails";
import { wholeList, WorkflowList } from "./WorkflowList";
import "./compliance.css";

/** Events at stations that the regulator hears of: their list, a new one, or one with its comments. */
export function ComplianceWorkflow(page: PageProps) {
  const { client_id, location, history } = page;
  const listPath = getPagePath(page, "workflow/compliance");
  const open = (place: string) => history.push(listPath + place);
  const [view, onView] = useState(wholeList);
  const openListPage = () => history.returnTo(listPath);

  function getRenderPage({
    data: catalogue = emptyCatalogue,
    failure,
    hasFailed,
    isLoading,
    retry,
  }: Answer<StationCatalogue>) {
    const notice = hasFailed && (
      <FailedNotice isLine message="The stations could not be loaded." failure={failure} onRetry={retry} />
    );
    if (location.pathname.includes("/workflow/compliance/add")) {
      return <AddWorkflow {...{ client_id, catalogue, isLoading, notice, listPath, openListPage }} />;
    }
    if (location.pathname.includes("/workflow/compliance/details")) {
      const { workflow_id = "0" } = readQuery(location.search);
      return <WorkflowDetails key={workflow_id} {...{ client_id, workflow_id, openListPage }} />;
    }
    return (
      <WorkflowList
        {...{ client_id, catalogue, notice, view, onView }}
        openAddPage={() => open("/add")}
        openDetailsView={({ id }) => open(`/details?workflow_id=${id}`)}
      />
    );
  }

  return (
    <div id="workflow_container">
      <Asking ask={() => getStationList(page)}>{getRenderPage}</Asking>
    </div>
  );
}
