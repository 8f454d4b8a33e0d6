import * as paths from "@/data/paths/users";
import { customerFor } from "../access";
import { refused, serve } from "../serve";
import { territoriesOf } from "../territories";
import { usersOf } from "../users";

serve(paths.clientUsersList, ({ user, params: { client_id, application_id } }) => {
  const customer = customerFor(user, client_id);
  if (!customer) return refused;
  const user_details = usersOf(customer.id).filter(
    ({ applications }) => application_id === "all" || applications?.includes(Number(application_id)),
  );
  return { status: "success", user_details };
});

serve(paths.territoriesList, ({ user, params }) => {
  const customer = customerFor(user, params.client_id);
  return customer ? { status: "success", data: territoriesOf(customer.id) } : refused;
});
