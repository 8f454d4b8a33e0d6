import { platform, type Reply, type ReplyState } from "../requests/endpoint";
import type { ServiceDetails, ServiceTicket } from "../records";

export const servicesList = platform
  .get("/customers/{customer_id}/services/list")
  .replies<Reply<{ data: ServiceTicket[] }>>();
export const createService = platform.post("/customers/{customer_id}/services/add").replies<ReplyState>();
export const serviceDetails = platform
  .get("/customers/{customer_id}/services/{service_id}/details")
  .replies<Reply<ServiceDetails>>();
export const updateService = platform
  .post("/customers/{customer_id}/services/{service_id}/edit")
  .replies<ReplyState>();
