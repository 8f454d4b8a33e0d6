import { pick } from "es-toolkit";
import type { AccessKey } from "@/data/access";
import * as paths from "@/data/paths/services";
import type { WorkflowReport } from "@/data/records";
import { customerFor } from "../access";
import type { Account } from "../accounts";
import { failure } from "../replies";
import { refused, serve } from "../serve";
import { calibrationOf, calibrations, runOf } from "../workflows/calibrations";
import { workflowReports } from "../workflows/reports";
import { now } from "../world/clock";
import { seenBy } from "./visible";

const hasFeature = (user: Account, client_id: string, feature: AccessKey) =>
  customerFor(user, client_id)?.features.includes(feature);

serve(paths.createService, ({ user, params, body }) => {
  const asset = seenBy(user, body.entity_id);
  if (!asset || !hasFeature(user, params.customer_id, "RemoteCalibration:RemoteCalibration")) return refused;
  const { type, gas } = (body.data ?? {}) as { type?: string; gas?: string };
  if (body.type !== "calibration" || !type || !gas) return failure("A calibration needs a type and a gas.");
  calibrations().push({
    id: calibrations().length + 1,
    asset,
    type,
    gas,
    raised_at: now(),
    ending: "success",
  });
  return { status: "success" };
});

serve(paths.serviceDetails, ({ user, params }) => {
  const calibration = calibrationOf(params.service_id);
  if (!calibration) return failure("There is no such calibration.");
  return seenBy(user, calibration.asset.id)
    ? { status: "success", id: calibration.id, data: runOf(calibration) }
    : refused;
});

const reportsOf = (user: Account, client_id: string) =>
  hasFeature(user, client_id, "Workflow:Workflow")
    ? workflowReports().filter((report) => report.client_id === Number(client_id))
    : undefined;

const reportOf = (user: Account, { client_id, id }: { client_id: string; id: string }) =>
  reportsOf(user, client_id)?.find((report) => report.id === Number(id));

serve(paths.workflowReportsList, ({ user, params }) => {
  const workflows = reportsOf(user, params.client_id);
  return workflows ? { status: "success", workflows } : refused;
});

serve(paths.addWorkflowReport, ({ user, params, body }) => {
  if (!reportsOf(user, params.client_id)) return refused;
  if (!body.event || !body.category) return failure("A workflow needs an event and a category.");
  const station_name = body.station_id === "All" ? "All" : seenBy(user, body.station_id)?.name;
  const id = workflowReports().length + 1;
  workflowReports().unshift({
    ...body,
    id,
    client_id: Number(params.client_id),
    station_name,
    status: 0,
    comment: [],
  });
  return { status: "success" };
});

serve(paths.workflowReport, ({ user, params }) => {
  const data = reportOf(user, params);
  return data ? { status: "success", data } : failure("There is no such workflow.");
});

serve(paths.updateWorkflowReport, ({ user, params, body }) => {
  const report = reportOf(user, params);
  if (!report) return refused;
  if (typeof body.comment === "string") report.comment?.unshift({ time: now(), comment: body.comment });
  else Object.assign(report, pick(body as Partial<WorkflowReport>, ["status", "start_time", "end_time"]));
  return { status: "success" };
});
