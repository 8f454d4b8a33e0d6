import { Component, lazy, type ReactNode, Suspense } from "react";
import { omit } from "es-toolkit";
import type { PageProps } from "@/data/access";
import { getServicesList } from "@/data/endpoints/services";
import { getClientThingsList } from "@/data/endpoints/things";
import { listOf, wholeOf } from "@/data/lenient";
import { filterDgInIotThingsByProps, getPagePath, readQuery } from "@/data/page-paths";
import type { ServiceTicket, Thing, ThingCategory } from "@/data/records";
import { type Failure, failureOf, replyOf } from "@/data/requests/outcome";
import { type ChosenPeriod, rangeNow, rangePickerDefaults, tripRangePresets } from "@/data/time";
import { NewDay } from "@/kit/dates/NewDay";
import { PeriodSelect } from "@/kit/dates/PeriodSelect";
import { planLimit } from "@/kit/dates/plan-limit";
import { type Answer, Asking } from "@/kit/feedback/Asking";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { filterTextOf } from "@/kit/filters/address";
import { GenericFilter } from "@/kit/filters/GenericFilter";
import { ListPage } from "@/kit/lists/ListPage";
import { CalibrationTable } from "./CalibrationTable";
import { CalibrationWorkflowDrawer } from "./CalibrationWorkflowDrawer";
import { filterIn, filterOption, tableData } from "./rows";
import "./calibration.css";

/** It brings the charts. */
const CalibrationDetailsView = lazy(async () => ({
  default: (await import("./CalibrationDetailsView")).CalibrationDetailsView,
}));

interface Things {
  things: Thing[];
  categories: ThingCategory[];
  /** Why there are none: what is shown without them stays while they are asked for again. */
  failure?: Failure;
}

type Lists = Things & { calibrations: ServiceTicket[] };

interface State {
  period: ChosenPeriod;
  pageSize: number;
  isRaising: boolean;
  /** How often the user has come back from a calibration's details. */
  returns: number;
}

const showsDetails = ({ location }: PageProps) => location.pathname.includes("workflow/calibration/details");

const timeRanges = () => omit(tripRangePresets.trips.ranges(), ["Last Week"]);

/** Zero and span calibrations of the client's gas analysers: their list, or one of them. */
export class RemoteCalibration extends Component<PageProps, State> {
  override state: State = {
    period: "Last 30 Days",
    pageSize: 10,
    isRaising: false,
    returns: 0,
  };

  override componentDidMount() {
    this.tellPage();
  }

  override componentDidUpdate(before: PageProps) {
    this.tellPage();
    // A run that was followed in its details is not pending any more.
    if (showsDetails(before) && !showsDetails(this.props)) {
      this.setState(({ returns }) => ({ returns: returns + 1 }));
    }
  }

  /** The list's address always names its page. That of the menu doesn't, which can also be pressed while the list is open. */
  private tellPage() {
    if (!showsDetails(this.props) && !readQuery(this.props.location.search).page) {
      this.go("?page=1", "name");
    }
  }

  private readonly fetchThings = async (): Promise<Things> => {
    const { client_id, application_id } = this.props;
    const all = await replyOf(getClientThingsList({ client_id, application_id }));
    const { things, things_categories } = filterDgInIotThingsByProps(all, this.props);
    return { things: listOf(things), categories: listOf(things_categories) };
  };

  private readonly thingsOrNone = () =>
    this.fetchThings().catch((error): Things => ({ things: [], categories: [], failure: failureOf(error) }));

  private readonly serviceData = async () =>
    listOf((await replyOf(getServicesList(this.props.client_id, { type: "calibration" }))).data);

  private get current() {
    return wholeOf(readQuery(this.props.location.search).page) || 1;
  }

  /** The filter goes along, from page to page and into the details. */
  private go(place: string, how: "push" | "name" | "returnTo" = "push") {
    const filter = filterTextOf(this.props.location.search);
    this.props.history[how](
      getPagePath(this.props, `workflow/calibration${place}`) + (filter && `?filter=${filter}`),
    );
  }

  private details({ things, categories, calibrations, failure }: Lists, notice: ReactNode) {
    const { client_id, vendor_name, is_white_label, location } = this.props;
    const { id = "" } = readQuery(location.search);
    const entity_id = calibrations.find((calibration) => String(calibration.id) === id)?.entity_id;
    const thing = things.find((one) => one.id === Number(entity_id));
    return (
      <Suspense fallback={<SkeletonRows count={3} />}>
        <CalibrationDetailsView
          key={id}
          {...{ client_id, vendor_name, is_white_label, thing, notice }}
          calibrationId={id}
          lacksThings={Boolean(failure)}
          categoryName={categories.find((category) => category.id === thing?.category)?.name}
          onClose={() => this.go(`?page=${this.current}`, "returnTo")}
        />
      </Suspense>
    );
  }

  private list({ things, categories, calibrations }: Lists, reload: () => void) {
    const { client_id, location, history } = this.props;
    const { period, pageSize, isRaising } = this.state;
    const filter = filterIn(location.search);
    return (
      <>
        <GenericFilter
          isFlexWrap
          backgroundWhite
          filterData={(search) => filterOption(things, categories, filterIn(search))}
          url={getPagePath(this.props, "workflow/calibration?page=1")}
          {...{ location, history }}
        >
          <PeriodSelect
            period={period}
            ranges={timeRanges}
            config={{ ...rangePickerDefaults, disabledDate: planLimit(6) }}
            onChange={(chosen) => {
              if (chosen) this.setState({ period: chosen });
              if (this.current > 1) this.go("?page=1");
            }}
          />
        </GenericFilter>
        <NewDay onBegin={() => this.forceUpdate()} />
        <CalibrationTable
          rows={tableData(calibrations, things, filter, rangeNow(period, timeRanges)!)}
          current={this.current}
          size={pageSize}
          onTurn={(page, size) => {
            this.setState({ pageSize: size });
            this.go(`?page=${page}`);
          }}
          openDetailsView={({ id }) => this.go(`/details?page=${this.current}&id=${id}`)}
        />
        {isRaising && (
          <CalibrationWorkflowDrawer
            client_id={client_id}
            things={things}
            onDone={reload}
            onClose={() => this.setState({ isRaising: false })}
          />
        )}
      </>
    );
  }

  /** Without the things the calibrations are still listed, only without names. */
  private draw(named: Answer<Things>, { data: calibrations, failure, retry }: Answer<ServiceTicket[]>) {
    const lists = calibrations && named.data && { ...named.data, calibrations };
    const notice = named.data?.failure && !named.isLoading && (
      <FailedNotice
        isLine
        message="The things could not be loaded."
        failure={named.data.failure}
        onRetry={named.retry}
        onReturn={named.renew}
      />
    );
    if (lists && showsDetails(this.props)) return this.details(lists, notice);
    const add = { label: "Add Calibration", run: () => this.setState({ isRaising: true }) };
    return (
      <ListPage
        id="remote_calibration"
        title="Calibration Workflow"
        add={named.data && !named.data.failure ? [add] : []}
        isLoaded={Boolean(lists)}
        failure={failure}
        onRetry={retry}
        above={notice}
      >
        {lists && this.list(lists, retry)}
      </ListPage>
    );
  }

  override render() {
    return (
      <Asking ask={this.thingsOrNone}>
        {(things) => (
          <Asking keepsAnswer question={this.state.returns} ask={this.serviceData}>
            {(calibrations) => this.draw(things, calibrations)}
          </Asking>
        )}
      </Asking>
    );
  }
}
