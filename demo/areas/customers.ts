import * as paths from "@/data/paths/customers";
import { customerFor, saveReportConfigurations } from "../access";
import { refused, serve } from "../serve";

serve(paths.updateReportsConfiguration, ({ user, params, body }) => {
  const customer = customerFor(user, params.client_id);
  if (!customer) return refused;
  saveReportConfigurations(customer.id, body.reports as Record<string, unknown>);
  return { status: "success" };
});
