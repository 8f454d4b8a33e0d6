import type { PageProps, UserPreferences } from "@/data/access";
import type { Id } from "@/data/requests/endpoint";
import type { AccessRefusal } from "./access/load";
import type { AccessRequests } from "./access/requests";
import type { AccessState } from "./access/state";
import type { PageRoute } from "./routes";
import type { RouterProps } from "./with-router";

export interface LayoutProps extends RouterProps {
  access: AccessState & AccessRefusal;
  routes: PageRoute[];
  pageProps: Omit<PageProps, "location" | "history" | "match">;
  isRentalStore: boolean;
  store_logout: boolean;
  setStoreLogin(): void;
  setUnauthorisedAccess(message: string): void;
  getUserAccess(client_id?: Id, asked?: AccessRequests): unknown;
  clearAccess(): void;
  setUserName(name: string): void;
  changePreferences(changes: UserPreferences): void;
}
