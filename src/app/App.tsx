import { union } from "es-toolkit";
import { Component, lazy, Suspense } from "react";
import type { MenuData, PageProps, TextLookup, UserPreferences } from "@/data/access";
import {
  hasRemoteAccess,
  hasRemoteLockAccess,
  hasViewAccess,
  supportedViewsPage,
  viewDataAccess,
  viewerOf,
} from "@/data/access";
import type { ThingsListResponse } from "@/data/records";
import type { Id } from "@/data/requests/endpoint";
import { failureOf } from "@/data/requests/outcome";
import { settings } from "@/data/settings";
import { getStorageItem } from "@/data/storage";
import { setCustomerZone, setUserZone } from "@/data/time";
import { onPackageName } from "@/phone";
import { applyAppearance, applyLanguage } from "./access/appearance";
import { pageSetOf } from "./access/customer-facts";
import { isStorePackage, mapThingsList, needsComplianceBanner } from "./access/derive";
import { loadAccess, type AccessRefusal } from "./access/load";
import { askForAccess, type AccessRequests } from "./access/requests";
import { noAccess, type AccessState } from "./access/state";
import { identifyUser } from "@/data/analytics";
import { AppLayout } from "./AppLayout";
import { clientSlugOf } from "./base-name";
import { signOut } from "./header/sign-out";
import { buildMenus } from "./menus";
import { PageLoader } from "./PageLoader";
import { buildRoutes, isServed, type PageRoute } from "./routes";
import { WebAppJump } from "./WebAppJump";
import type { RouterProps } from "./with-router";

const ImpactDashboard = lazy(() =>
  import("@/customers/impact/ImpactDashboard").then((module) => ({ default: module.ImpactDashboard })),
);

interface Props extends RouterProps {
  t: TextLookup;
}

interface State extends AccessState, AccessRefusal {
  isRentalStore: boolean;
  store_logout: boolean;
}

const signedOut = {
  ...noAccess,
  unauthorised_access: undefined,
  unauthorised_access_msg: undefined,
  error_API_msg: undefined,
  head_side_object_data: undefined,
  enabled_features: undefined,
};

const isOnWebHost = () =>
  settings.PLATFORM_WEB_HOST !== "" && globalThis.location.host.includes(settings.PLATFORM_WEB_HOST);

export class App extends Component<Props, State> {
  override state: State = {
    ...noAccess,
    isRentalStore: isStorePackage(getStorageItem("package_name")),
    store_logout: false,
  };

  private client_slug = clientSlugOf(globalThis.location.pathname);
  private accessRequest = 0;
  private stopListening?: () => void;

  override componentDidMount() {
    this.stopListening = onPackageName((name) => this.setState({ isRentalStore: isStorePackage(name) }));
  }

  override componentWillUnmount() {
    this.stopListening?.();
  }

  /** Loads what the signed-in user may see, where it isn't asked for yet; a later sign-in or sign-out makes it void. */
  getUserAccess = async (client_id?: Id, asked?: AccessRequests) => {
    const request = ++this.accessRequest;
    this.client_slug = String(client_id ?? getStorageItem("Client-Id") ?? this.client_slug);
    // Nothing of an earlier user may show while the new one's access is on its way.
    this.setState(signedOut);
    try {
      const loaded = await loadAccess(
        asked ?? askForAccess(this.client_slug, getStorageItem("Application-Id")),
      );
      if (request !== this.accessRequest) return;
      if ("refusal" in loaded) return this.setState({ ...signedOut, ...loaded.refusal });

      const access: AccessState = { ...noAccess, ...loaded.access };
      setUserZone(access.user_preferences?.timezone);
      setCustomerZone(loaded.customer_zone, viewerOf(access).side === "customer");
      applyAppearance(loaded.record, Boolean(access.isPellmora));
      identifyUser(loaded.record);
      this.setState(({ isRentalStore }) => ({ ...access, ...buildMenus(access, isRentalStore) }));
    } catch (error) {
      if (request !== this.accessRequest) return;
      this.setState({ error_API_msg: failureOf(error).message });
    }
  };

  setUserName = (user_name: string) => this.setState({ user_name });

  /** Preferences that have just been saved. The dialog gives all of those that it changes. */
  changePreferences = (changes: UserPreferences) => {
    setUserZone(changes.timezone);
    applyLanguage(changes.language);
    this.setState(({ user_preferences, currentUserPreferences }) => ({
      user_preferences: { ...user_preferences, ...changes },
      currentUserPreferences: { ...currentUserPreferences, ...changes },
    }));
  };

  setUnauthorisedAccess = (message: string) =>
    this.setState({ unauthorised_access: true, unauthorised_access_msg: message });

  clearAccess = () => {
    this.accessRequest += 1;
    applyAppearance({}, false);
    this.setState(signedOut);
  };

  setStoreLogout = () => {
    this.clearAccess();
    this.setState({ store_logout: true });
    this.props.history.push("/");
  };
  setStoreLogin = () => this.setState({ store_logout: false });

  getViewAccess: PageProps["getViewAccess"] = (keys) => hasViewAccess(this.state.customer_access, keys);
  getRemoteAccess = () => hasRemoteAccess(this.state.plan_description, this.state.enabled_features);
  getRemoteLockAccess = () => hasRemoteLockAccess(this.state.plan_description, this.state.enabled_features);

  updateCurrentUserPreference = (currentUserPreferences: UserPreferences) =>
    this.setState({ currentUserPreferences });

  /** A partner's first machine brings its views along: the list of things leads there at once. */
  noteThings = (list: ThingsListResponse) =>
    this.setState((state) => {
      const found = mapThingsList(list);
      const availableThingCats = union(state.availableThingCats, found.availableThingCats);
      const isKnown = availableThingCats.length === state.availableThingCats.length;
      if (isKnown || viewerOf(state).side !== "partner") return null;
      const is_iot_enabled = state.is_iot_enabled || found.is_iot_enabled;
      const access = { ...state, availableThingCats, is_iot_enabled };
      return { ...access, ...buildMenus(access, state.isRentalStore) };
    });

  /** What every page receives, whatever its route set. */
  getPageProps(routes: PageRoute[]): Omit<PageProps, "location" | "history" | "match"> {
    const { state } = this;
    return {
      t: this.props.t,
      client_id: state.client_id,
      client_name: state.client_name,
      application_id: Number(state.application_id),
      application_name: state.application_name,
      app_name: state.app_name,
      vendor_id: state.vendor_id,
      vendor_name: state.vendor_name,
      vendor_logo: state.vendor_logo,
      template_id: state.template_id,
      customer_type: state.customer_type,
      is_white_label: state.is_white_label,
      user_id: state.user_id,
      user_name: state.user_name,
      logged_in_user_role_type: state.logged_in_user_role_type,
      logged_in_user_client_id: state.logged_in_user_client_id,
      enabled_features: state.enabled_features ?? [],
      // Plans are for customers: the platform's own pages know none.
      plan_description:
        pageSetOf(state, state.isRentalStore) === "platform" ? undefined : state.plan_description,
      head_side_object_data: state.head_side_object_data as MenuData,
      user_preferences: state.user_preferences ?? {},
      currentUserPreferences: state.currentUserPreferences,
      updateCurrentUserPreference: this.updateCurrentUserPreference,
      getViewAccess: this.getViewAccess,
      getRemoteAccess: this.getRemoteAccess,
      getRemoteLockAccess: this.getRemoteLockAccess,
      viewDataAccess: () => viewDataAccess(state),
      supportedViewsPage: (view, categories) => supportedViewsPage(state, view, categories),
      noteThings: this.noteThings,
      is_iot_enabled: state.is_iot_enabled,
      thing_list: state.things_list,
      get_app: state.get_app,
      checkCustomerTankora: viewerOf(state).isAtHome,
      bannerToBeShown: needsComplianceBanner(state),
      loading_logo: isOnWebHost(),
      isServed: (url) => isServed(routes, url),
      signOut,
      setStoreLogout: this.setStoreLogout,
    };
  }

  override render() {
    const { store_logout, isRentalStore } = this.state;
    const { isStaff, isAtHome } = viewerOf(this.state);
    if (isStaff && isAtHome && globalThis.location.href.includes("/iot-platform")) return <WebAppJump />;
    if (globalThis.location.href.includes("impact-dashboard")) {
      return (
        <Suspense fallback={<PageLoader show_logo={isOnWebHost()} />}>
          <ImpactDashboard />
        </Suspense>
      );
    }
    const routes = buildRoutes(this.state, { isRentalStore });
    return (
      <AppLayout
        access={this.state}
        routes={routes}
        isRentalStore={isRentalStore}
        store_logout={store_logout}
        setStoreLogin={this.setStoreLogin}
        setUnauthorisedAccess={this.setUnauthorisedAccess}
        getUserAccess={this.getUserAccess}
        clearAccess={this.clearAccess}
        setUserName={this.setUserName}
        changePreferences={this.changePreferences}
        pageProps={this.getPageProps(routes)}
        location={this.props.location}
        history={this.props.history}
      />
    );
  }
}
