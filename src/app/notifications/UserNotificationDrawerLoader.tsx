import { lazy, Suspense } from "react";
import { AntSpin } from "@/kit/controls/AntSpin";
import type { Id } from "@/data/requests/endpoint";
import type { AccessState } from "../access/state";
import type { PageRoute } from "../routes";

export const loadNotificationDrawer = () => import("./UserNotificationDrawer");
const UserNotificationDrawer = lazy(loadNotificationDrawer);

interface Props {
  client_id: Id;
  access: AccessState;
  routes: PageRoute[];
  handleUserNotificationAppDrawerClose(): void;
}

/** The drawer's code comes when somebody opens it for the first time. */
export const UserNotificationDrawerLoader = ({
  client_id,
  access,
  routes,
  handleUserNotificationAppDrawerClose,
}: Props) => (
  <Suspense fallback={<AntSpin fullscreen />}>
    <UserNotificationDrawer
      clientId={client_id}
      access={access}
      routes={routes}
      handleAppNotificationClose={handleUserNotificationAppDrawerClose}
    />
  </Suspense>
);
