import { Component, createRef } from "react";
import UploadOutlined from "@ant-design/icons/UploadOutlined";
import { firstApplication, type PageProps } from "@/data/access";
import { getClientCustomersList } from "@/data/endpoints/customers";
import { getFirmwaresList } from "@/data/endpoints/devices";
import { getPagePath } from "@/data/page-paths";
import type { FirmwareDeviceType, FirmwareRelease } from "@/data/records";
import { replyOf } from "@/data/requests/outcome";
import { isPhone } from "@/data/screen";
import { AntButton } from "@/kit/controls/AntButton";
import { AntSegmented } from "@/kit/controls/AntSegmented";
import { AntSelect } from "@/kit/controls/AntSelect";
import { AntTabs } from "@/kit/controls/AntTabs";
import { SearchInput } from "@/kit/controls/SearchInput";
import { AccessDenied } from "@/kit/feedback/Asked";
import { type Answer, Asking } from "@/kit/feedback/Asking";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { ListPage } from "@/kit/lists/ListPage";
import { showTitle } from "@/kit/text/page-title";
import { hasFeature, mayUploadFirmware } from "../shared/rights";
import { BuildList } from "./BuildList";
import {
  type ApplicationOption,
  applicationOptions,
  type BuildKind,
  buildKinds,
  buildsOf,
  groupsOf,
} from "./builds";
import { FirmwareUploadDrawer } from "./FirmwareUploadDrawer";
import { ReleaseLog } from "./ReleaseLog";
import "./firmware.css";

interface Choice {
  type: FirmwareDeviceType;
  kind: BuildKind;
  /** None where the type has no build of the kind. */
  build?: FirmwareRelease;
}

interface State {
  /** What isn't chosen is the first that there is. */
  application?: number;
  type_id?: number;
  kind: BuildKind;
  build_id?: number;
  search: string;
}

const FEATURE = "FirmwareManagement:FirmwareManagement";

/** The builds of every device type of one application, their release logs, and the way to add one. */
export class FirmwareManagement extends Component<PageProps, State> {
  override state: State = {
    kind: this.props.location.pathname.includes("/dev-log") ? "dev" : "release",
    search: "",
  };
  private readonly log = createRef<HTMLElement>();
  private giveTitleBack?: () => void;

  override componentDidMount() {
    this.giveTitleBack = showTitle("Firmware Management - Kelvra IOT Platform");
    // A form that was loaded anew has lost what was typed.
    if (this.isUploading) this.props.history.replace(this.pathOf());
  }

  override componentWillUnmount() {
    this.giveTitleBack?.();
  }

  private readonly getApplicationList = async () => {
    const { applications = [] } = await replyOf(getClientCustomersList(this.props.client_id));
    return applicationOptions(applications);
  };

  private async retrieveData(application: number) {
    const { device_types = [] } = await replyOf(getFirmwaresList(this.props.client_id, { application }));
    return device_types;
  }

  private get isUploading() {
    return this.props.location.pathname.includes("/upload");
  }

  private pathOf(...parts: (string | number | undefined)[]) {
    return getPagePath(this.props, ["firmware-management", ...parts].join("/"));
  }

  private addressOf(choice?: Choice) {
    if (!choice) return this.pathOf();
    const { type, kind, build } = choice;
    // Development builds share their versions, so an address can't name one: it has the newest.
    const named = kind === "dev" ? buildsOf(type, kind)[0] : build;
    const below = named ? [encodeURIComponent(named.version ?? ""), `${kind}-log`] : [""];
    return this.pathOf(type.id, ...below);
  }

  private choiceIn(types: FirmwareDeviceType[]): Choice | undefined {
    const { type_id, kind, build_id } = this.state;
    const type = types.find(({ id }) => id === type_id) ?? types[0];
    if (!type) return undefined;
    const builds = buildsOf(type, kind);
    return { type, kind, build: builds.find(({ id }) => id === build_id) ?? builds[0] };
  }

  /** The address is replaced: Back leaves the page instead of walking through its builds. */
  private showAddress(types: FirmwareDeviceType[], replace: (path: string) => void) {
    // The form that is open keeps its own, and with it what was typed.
    if (!this.isUploading) replace(this.addressOf(this.choiceIn(types)));
  }

  private choose(types: FirmwareDeviceType[], choice: Partial<State>) {
    this.setState(
      (state) => ({ ...state, build_id: undefined, ...choice }),
      () => this.showAddress(types, this.props.history.replace),
    );
  }

  private select(types: FirmwareDeviceType[], { id: build_id }: FirmwareRelease) {
    this.choose(types, { build_id });
    // A phone has the log below the list.
    if (isPhone()) this.log.current?.scrollIntoView({ behavior: "smooth", block: "center" });
  }

  private builds(types: FirmwareDeviceType[], { type, kind, build }: Choice) {
    const groups = groupsOf(buildsOf(type, kind), this.state.search);
    if (!build || groups.length === 0) {
      return (
        <div className="klvr-card">
          <NoDataComponent text="No firmwares found." />
        </div>
      );
    }
    return (
      <div className="firmware-columns">
        <BuildList
          key={`${type.id} ${kind}`}
          type_name={type.name}
          groups={groups}
          selected={build}
          onSelect={(chosen) => this.select(types, chosen)}
        />
        <section ref={this.log} className="klvr-card firmware-log">
          <ReleaseLog client_id={this.props.client_id} type={type} build={build} />
        </section>
      </div>
    );
  }

  private product(types: FirmwareDeviceType[], choice: Choice) {
    const { history } = this.props;
    const { type, kind } = choice;
    return (
      <>
        <AntTabs
          items={types.map(({ id, name }) => ({ key: String(id), label: name }))}
          activeKey={String(type.id)}
          onChange={(key) => this.choose(types, { type_id: Number(key), kind: "release", search: "" })}
        />
        <div className="firmware-tools">
          <SearchInput
            placeholder="Search Version"
            value={this.state.search}
            onSearch={(text) => this.setState({ search: text })}
          />
          <AntSegmented
            aria-label="Build Type"
            options={buildKinds}
            value={kind}
            onChange={(chosen) => this.choose(types, { kind: chosen })}
          />
          {mayUploadFirmware(this.props) && (
            <AntButton
              type="primary"
              icon={<UploadOutlined aria-hidden />}
              onClick={() => history.push(this.pathOf(type.id, "upload"))}
            >
              Upload
            </AntButton>
          )}
        </div>
        {this.builds(types, choice)}
      </>
    );
  }

  private screen(
    applications: ApplicationOption[],
    application: number | undefined,
    types: FirmwareDeviceType[],
    { hasCome, failure, retry }: Answer<unknown>,
  ) {
    const { client_id, history } = this.props;
    const choice = this.choiceIn(types);
    const isRefused = !hasFeature(this.props, FEATURE) || failure?.kind === "refused";
    // What was added is the newest.
    const reload = () => {
      this.setState({ build_id: undefined, search: "" });
      void retry();
    };
    return (
      <ListPage
        id="kelvra_iot_platform_firmware_mgt"
        className="firmware-page"
        title={!isPhone() && "Firmwares"}
        head={
          (application !== undefined || !(isRefused || hasCome || failure)) && (
            <AntSelect
              aria-label="Application"
              className="firmware-application"
              disabled={application === undefined}
              options={applications}
              value={application}
              onChange={(chosen: number) =>
                this.setState({
                  application: chosen,
                  type_id: undefined,
                  build_id: undefined,
                  kind: "release",
                  search: "",
                })
              }
            />
          )
        }
        isLoaded={isRefused || hasCome}
        failure={isRefused ? undefined : failure}
        onRetry={reload}
        empty={
          isRefused ? (
            <AccessDenied message={failure?.message} />
          ) : (
            !choice && <NoDataComponent text="No device types found." />
          )
        }
      >
        {choice && this.product(types, choice)}
        {choice && application !== undefined && mayUploadFirmware(this.props) && this.isUploading && (
          <FirmwareUploadDrawer
            {...{ client_id, applications, application, types }}
            type_id={choice.type.id}
            kind={choice.kind}
            onAdded={reload}
            onClose={() => history.returnTo(this.addressOf(choice))}
          />
        )}
      </ListPage>
    );
  }

  override render() {
    return (
      <Asking waits={!hasFeature(this.props, FEATURE)} ask={this.getApplicationList}>
        {(applications) => {
          const { data: choices = [] } = applications;
          const application = this.state.application ?? firstApplication(choices);
          return (
            <Asking
              question={application}
              waits={application === undefined}
              ask={() => this.retrieveData(application!)}
              onAnswer={(types) => this.showAddress(types, this.props.history.name)}
            >
              {(products) =>
                this.screen(
                  choices,
                  application,
                  products.data ?? [],
                  application === undefined ? applications : products,
                )
              }
            </Asking>
          );
        }}
      </Asking>
    );
  }
}
