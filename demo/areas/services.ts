import * as paths from "@/data/paths/services";
import { customerFor } from "../access";
import { refused, serve } from "../serve";
import { changeTicket, ticketsOf } from "../tickets";
import { DAY } from "../world/calendar";
import { now } from "../world/clock";
import { visibleAssets } from "./visible";

serve(paths.servicesList, ({ user, params, query }) => {
  const assets = visibleAssets(user, params.customer_id);
  if (!assets) return refused;
  const type = query.get("type");
  const upto = Number(query.get("end_time")) || now();
  const from = Number(query.get("start_time")) || (type === "issue" ? 0 : upto - 30 * DAY);
  const tickets = ticketsOf(assets, type, from, upto);
  const onlyOpen = query.get("status") === "open";
  return { status: "success", data: onlyOpen ? tickets.filter(({ status }) => status === 0) : tickets };
});

serve(paths.updateService, ({ user, params, body }) => {
  if (!customerFor(user, params.customer_id)) return refused;
  changeTicket(Number(params.service_id), body);
  return { status: "success" };
});
