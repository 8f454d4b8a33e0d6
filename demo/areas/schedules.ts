/*
 * Keeps the customers' scheduled reports in one shared array. scheduleOf finds a schedule only
 * under a customer that the user may act for, and settingsOf checks and copies what the body
 * holds. If a schedule covers the things of another customer, customerFor has to allow that one as
 * well. An update either switches the status or replaces the settings.
 */
import { pick } from "es-toolkit";
import * as paths from "@/data/paths/reports";
import type { ScheduledReportSettings } from "@/data/records";
import { customerFor } from "../access";
import { newScheduleId, schedules } from "../schedules";
import { refused, serve, type Call } from "../serve";

const incomplete = {
  status: "failure",
  message: "A schedule needs a report, a start, a frequency and users.",
};

/** Nothing when something that a schedule needs is missing. */
function settingsOf({ body }: Pick<Call, "body">): ScheduledReportSettings | undefined {
  const sent = body as unknown as ScheduledReportSettings;
  const { name, report_type, frequency, start_date, additional_data } = sent;
  // An empty list of users counts as missing, since its length is 0. A name is not required.
  if (!report_type || !frequency || !start_date || !additional_data?.user_ids?.length) return undefined;
  // Only the named fields are copied, so a body cannot bring its own id, customer_id or status
  // into a schedule.
  return {
    name,
    ...pick(sent, ["report_type", "frequency", "start_date", "things_client_id", "additional_data"]),
  };
}

/**
 * A customer out of reach gives undefined, which matches no schedule, just as a wrong id does.
 */
function scheduleOf({ user, params }: Call<"{customer_id}/{report_id}">) {
  const customer = customerFor(user, params.customer_id);
  return schedules.find(
    ({ id, customer_id }) => id === Number(params.report_id) && customer_id === customer?.id,
  );
}

serve(paths.scheduledReportsList, ({ user, params }) => {
  const customer = customerFor(user, params.customer_id);
  if (!customer) return refused;
  // The reply carries frequency as a number and additional_data as JSON text. The spread makes new
  // objects, so the stored schedules keep their own form.
  const data = schedules
    .filter(({ customer_id }) => customer_id === customer.id)
    .map((schedule) => ({
      ...schedule,
      frequency: Number(schedule.frequency),
      additional_data: JSON.stringify(schedule.additional_data),
    }));
  return { status: "success", data };
});

serve(paths.addScheduledReport, (call) => {
  const settings = settingsOf(call);
  if (!settings) return incomplete;
  const customer = customerFor(call.user, call.params.customer_id);
  if (!customer || !customerFor(call.user, settings.things_client_id ?? customer.id)) return refused;
  schedules.push({ ...settings, id: newScheduleId(), customer_id: customer.id, status: 1 });
  return { status: "success", message: "Report scheduled successfully!" };
});

serve(paths.updateScheduledReport, (call) => {
  const schedule = scheduleOf(call);
  if (!schedule) return refused;
  const { status } = call.body;
  // With status 1 or 2 only the status changes and the rest of the body is ignored. Any other body
  // must hold complete settings.
  if (status === 1 || status === 2) schedule.status = status;
  else {
    const settings = settingsOf(call);
    if (!settings) return incomplete;
    if (!customerFor(call.user, settings.things_client_id ?? schedule.customer_id)) return refused;
    Object.assign(schedule, settings);
  }
  return { status: "success", message: "Scheduled report updated successfully!" };
});

serve(paths.deleteScheduledReport, (call) => {
  const schedule = scheduleOf(call);
  if (!schedule) return refused;
  schedules.splice(schedules.indexOf(schedule), 1);
  return { status: "success", message: "Scheduled report deleted successfully!" };
});
