import { Component, createRef } from "react";
import UploadOutlined from "@ant-design/icons/UploadOutlined";
import { firstApplication, type PageProps } from "@/data/access";
import { getClientCustomersList } from "@/data/endpoints/customers";
import { getFirmwaresList } from "@/data/endpoints/devices";
import { getPagePath } from "@/data/page-paths";
import type { FirmwareDeviceType, FirmwareRelease } from "@/data/records";
import { type Failure, outcomeOf } from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import { isPhone } from "@/data/screen";
import { AntButton } from "@/kit/controls/AntButton";
import { AntSegmented } from "@/kit/controls/AntSegmented";
import { AntSelect } from "@/kit/controls/AntSelect";
import { AntTabs } from "@/kit/controls/AntTabs";
import { SearchInput } from "@/kit/controls/SearchInput";
import { AccessDenied } from "@/kit/feedback/Asked";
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
  type?: FirmwareDeviceType;
  kind: BuildKind;
  /** None where the type has no build of the kind. */
  build?: FirmwareRelease;
}

interface State extends Choice {
  applications: ApplicationOption[];
  application?: number;
  /** Of the chosen application; absent until they have come. */
  types?: FirmwareDeviceType[];
  failure?: Failure;
  search: string;
}

const FEATURE = "FirmwareManagement:FirmwareManagement";

/** The builds of every device type of one application, their release logs, and the way to add one. */
export class FirmwareManagement extends Component<PageProps, State> {
  override state: State = {
    applications: [],
    kind: this.props.location.pathname.includes("/dev-log") ? "dev" : "release",
    search: "",
  };
  private readonly requests = new RequestSlots();
  private readonly log = createRef<HTMLElement>();
  private giveTitleBack?: () => void;

  override componentDidMount() {
    this.giveTitleBack = showTitle("Firmware Management - Kelvra IOT Platform");
    if (hasFeature(this.props, FEATURE)) void this.getApplicationList();
  }

  override componentWillUnmount() {
    this.requests.close();
    this.giveTitleBack?.();
  }

  private async getApplicationList() {
    const isCurrent = this.requests.claim("list");
    this.setState({ failure: undefined });
    const outcome = await outcomeOf(getClientCustomersList(this.props.client_id));
    if (!isCurrent()) return;
    if (outcome.kind !== "done") return this.setState({ failure: outcome });
    const applications = applicationOptions(outcome.reply.applications ?? []);
    const application = firstApplication(applications);
    this.setState({ applications, types: application === undefined ? [] : undefined });
    if (application !== undefined) await this.retrieveData(application, this.state.kind);
  }

  private async retrieveData(application: number, kind: BuildKind) {
    const isCurrent = this.requests.claim("list");
    const isReload = application === this.state.application;
    this.setState({ application, failure: undefined, ...(!isReload && { types: undefined }) });
    const outcome = await outcomeOf(getFirmwaresList(this.props.client_id, { application }));
    if (!isCurrent()) return;
    if (outcome.kind !== "done") return this.setState({ failure: outcome });
    const types = outcome.reply.device_types ?? [];
    this.setState({ types });
    const type = isReload && types.find(({ id }) => id === this.state.type?.id);
    if (!type) this.setTab(types[0], kind);
    // The form that is open keeps its address, and with it what was typed.
    else if (this.isUploading) this.setState({ type, build: buildsOf(type, this.state.kind)[0] });
    else this.setTab(type, this.state.kind);
  }

  private readonly reload = () => {
    const { application, kind } = this.state;
    void (application === undefined ? this.getApplicationList() : this.retrieveData(application, kind));
  };

  private get isUploading() {
    return this.props.location.pathname.includes("/upload");
  }

  private pathOf(...parts: (string | number | undefined)[]) {
    return getPagePath(this.props, ["firmware-management", ...parts].join("/"));
  }

  private addressOf({ type, kind, build }: Choice) {
    const below = build ? [encodeURIComponent(build.version ?? ""), `${kind}-log`] : [""];
    return type ? this.pathOf(type.id, ...below) : this.pathOf();
  }

  /** The address is replaced: Back leaves the page instead of walking through its builds. */
  private choose({ type, kind, build = buildsOf(type, kind)[0] }: Choice) {
    this.setState({ type, kind, build });
    this.props.history.replace(this.addressOf({ type, kind, build }));
  }

  private setTab(type: FirmwareDeviceType | undefined, kind: BuildKind) {
    this.setState({ search: "" });
    this.choose({ type, kind });
  }

  private readonly select = (build: FirmwareRelease) => {
    // Development builds share their versions, so an address can't name one.
    if (this.state.kind === "dev") this.setState({ build });
    else this.choose({ ...this.state, build });
    // A phone has the log below the list.
    if (isPhone()) this.log.current?.scrollIntoView({ behavior: "smooth", block: "center" });
  };

  private builds(type: FirmwareDeviceType) {
    const { kind, build, search } = this.state;
    const groups = groupsOf(buildsOf(type, kind), search);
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
          onSelect={this.select}
        />
        <section ref={this.log} className="klvr-card firmware-log">
          <ReleaseLog client_id={this.props.client_id} type={type} build={build} />
        </section>
      </div>
    );
  }

  private product(application: number, types: FirmwareDeviceType[], type: FirmwareDeviceType) {
    const { client_id, history } = this.props;
    const { applications, kind, search } = this.state;
    const mayUpload = mayUploadFirmware(this.props);
    return (
      <>
        <AntTabs
          items={types.map(({ id, name }) => ({ key: String(id), label: name }))}
          activeKey={String(type.id)}
          onChange={(key) =>
            this.setTab(
              types.find(({ id }) => String(id) === key),
              "release",
            )
          }
        />
        <div className="firmware-tools">
          <SearchInput
            placeholder="Search Version"
            value={search}
            onSearch={(text) => this.setState({ search: text })}
          />
          <AntSegmented
            aria-label="Build Type"
            options={buildKinds}
            value={kind}
            onChange={(chosen) => this.choose({ type, kind: chosen })}
          />
          {mayUpload && (
            <AntButton
              type="primary"
              icon={<UploadOutlined aria-hidden />}
              onClick={() => history.push(this.pathOf(type.id, "upload"))}
            >
              Upload
            </AntButton>
          )}
        </div>
        {this.builds(type)}
        {mayUpload && this.isUploading && (
          <FirmwareUploadDrawer
            {...{ client_id, applications, application, types, kind }}
            type_id={type.id}
            onAdded={this.reload}
            onClose={() => history.returnTo(this.addressOf(this.state))}
          />
        )}
      </>
    );
  }

  override render() {
    const { applications, application, types, type, failure } = this.state;
    const isRefused = !hasFeature(this.props, FEATURE) || failure?.kind === "refused";
    return (
      <ListPage
        id="kelvra_iot_platform_firmware_mgt"
        className="firmware-page"
        head={
          applications.length > 0 && (
            <AntSelect
              aria-label="Application"
              className="firmware-application"
              options={applications}
              value={application}
              onChange={(chosen: number) => this.retrieveData(chosen, "release")}
            />
          )
        }
        isLoaded={isRefused || types !== undefined}
        failure={isRefused ? undefined : failure}
        onRetry={this.reload}
        empty={
          isRefused ? (
            <AccessDenied message={failure?.message} />
          ) : (
            types?.length === 0 && <NoDataComponent text="No device types found." />
          )
        }
      >
        {application !== undefined && types && type && this.product(application, types, type)}
      </ListPage>
    );
  }
}
