import { Component, type ComponentType, type ReactNode } from "react";
import { getPagePath } from "@/data/page-paths";
import type { Thing } from "@/data/records";
import type { ClientApplication } from "@/data/requests/endpoint";
import { type Failure, failureIn, newerOf, type Outcome, replyIn, settled } from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import { thingsByIds } from "@/data/things";
import { type ChosenPeriod, growsUntil, rangeNow, type TimeRange } from "@/data/time";
import { AntSwitch } from "@/kit/controls/AntSwitch";
import { NewDay } from "@/kit/dates/NewDay";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { OutdatedNotice } from "@/kit/feedback/OutdatedNotice";
import { PartGuard } from "@/kit/feedback/PartGuard";
import { type DownloadRequest, getInputDataSet, hasDownloadFlagInUrl } from "@/kit/report/headless";
import { showTitle } from "@/kit/text/page-title";
import { ownersOf } from "../schedule/draft";
import { ReportScheduleDrawer } from "../schedule/ReportScheduleDrawer";
import { isToldInAddress, shownIn, shownPartOf, withShown } from "./address";
import type { Section } from "./builder";
import { contextOf, timeFormatOf } from "./context";
import type { ReportDefinition, ReportProps, Selection } from "./definition";
import { periodOf } from "./period";
import { formatsOf, hostFormatOf } from "./report-file";
import { ReportColumns } from "./ReportColumns";
import { ReportDownload } from "./ReportDownload";
import { ReportFilterDrawer } from "./ReportFilterDrawer";
import { ReportHeader } from "./ReportHeader";
import { ReportTabs } from "./ReportTabs";
import { type Loaded, ReportWork } from "./ReportWork";
import { LoadingCard, SectionBody } from "./SectionBody";
import { firstSelection, hostSelection, inOrder, isWholeList, selectedOf } from "./selection";
import { loadThings, namedThingOf } from "./things";
import { UnattendedFile } from "./UnattendedFile";
import "./report-page.css";

interface Props {
  definition: ReportDefinition;
  page: ReportProps;
}

interface State {
  /** Missing while they load, like `content`. */
  things?: Outcome<Thing[]>;
  /** What a host program asked for: then nobody looks at the page. */
  inputDataSet?: DownloadRequest;
  selection: Selection;
  onlyRunDays: boolean;
  /** The place of the open tab. */
  tab: number;
  content?: Outcome<{ loaded: Loaded; sections: Section[] }>;
  /** Of the last attempt: beside content it says that this could not be renewed. */
  failure?: Failure;
  isChoosing: boolean;
  isChoosingColumns?: boolean;
  isScheduling?: boolean;
}

/** The screen and the download of every report; what differs stands in its definition. */
export class ReportPage extends Component<Props, State> {
  private readonly period = periodOf(this.props.page.plan_description, {
    ...(this.props.definition.file?.look === "printed" && { control: "text" }),
    ...this.props.definition.period,
  });
  /** Until somebody chooses another one, it goes on with the days also where it has no name. */
  private firstRange = this.period.start();
  /** The period that was chosen while the list of things was on its way. */
  private earlyRange?: ChosenPeriod;
  override state: State = {
    selection: {
      // What is written at once stands for its own days.
      range:
        this.props.definition.shows === "nothing"
          ? rangeNow(this.firstRange, this.period.presets)!
          : this.firstRange,
      ids: [],
      choice: undefined,
    },
    onlyRunDays: false,
    tab: 0,
    isChoosing: false,
  };
  private readonly requests = new RequestSlots();
  private readonly work = new ReportWork(this.props.definition, () => this.props.page);
  private giveTitleBack?: () => void;
  /** What the address says of this page, as last read or written. */
  private told = shownPartOf(this.props.page.location.search);
  /** No report has used the list of things yet. */
  private isListNew = false;

  override componentDidMount() {
    const { documentTitle } = this.props.definition.texts;
    if (documentTitle) this.giveTitleBack = showTitle(documentTitle);
    void this.getListData();
  }

  override componentDidUpdate({ page: { location } }: Props) {
    if (location.search !== this.props.page.location.search) this.followAddress();
  }

  override componentWillUnmount() {
    this.requests.close();
    this.work.close();
    this.giveTitleBack?.();
  }

  private idsOf(input = this.state.inputDataSet): ClientApplication {
    const { host } = this.props.definition;
    const { client_id, application_id } = this.props.page;
    const named = input && host ? host.client?.(input) : undefined;
    return {
      client_id: named?.client_id ?? client_id,
      application_id: named?.application_id ?? application_id,
    };
  }

  private async getInputForDownload() {
    const { definition, page } = this.props;
    const isAsked = hasDownloadFlagInUrl(page) || definition.shows === "nothing";
    return isAsked && definition.host !== false ? getInputDataSet() : undefined;
  }

  private readonly getListData = async () => {
    const { definition, page } = this.props;
    const isCurrent = this.requests.claim("things");
    this.setState({ things: undefined });
    const input = await settled(this.getInputForDownload());
    const inputDataSet = replyIn(input);
    const things =
      input.kind === "done" ? await settled(loadThings(definition, this.idsOf(inputDataSet), page)) : input;
    if (!isCurrent()) return;
    if (things.kind !== "done") return this.setState({ things });
    this.isListNew = true;
    const shown = this.firstShown(things.reply, inputDataSet);
    const { earlyRange: range } = this;
    if (!range) return this.setState({ things, inputDataSet, ...shown }, this.showContent);
    // It is newer than the one in the address.
    const selection = { ...shown.selection, range };
    this.setState({ things, inputDataSet, ...shown, selection }, this.showChoice);
  };

  /** What a host asks for, else what the address tells, else what the report begins with. */
  private firstShown(things: Thing[], input?: DownloadRequest) {
    const { definition, page } = this.props;
    const named = namedThingOf(page);
    const selection = firstSelection(definition, things, this.state.selection.range, named);
    const start = { selection, tab: 0, isChoosing: false };
    if (input)
      return { ...start, selection: hostSelection(definition, things, selection, this.range, input) };
    const told = isToldInAddress(definition) ? shownIn(page.location.search, things, this.period) : undefined;
    const { tab = 0, ...shown } = told ?? {};
    const chosen = { ...selection, ...shown };
    // A long list begins with nothing selected, and of what the address names nothing may be left.
    const isChoosing = chosen.ids.length === 0 && things.length > 0 && definition.shows !== "nothing";
    return { selection: chosen, tab, isChoosing };
  }

  /** What the chosen period means now. */
  private get range(): TimeRange {
    return rangeNow(this.state.selection.range, this.period.presets)!;
  }

  private things(): Thing[] {
    const { things } = this.state;
    return things?.kind === "done" ? things.reply : [];
  }

  private hasNothing() {
    return this.state.selection.ids.length === 0 && !this.props.definition.isCensus;
  }

  private loadsEachTab() {
    return (this.props.definition.shows ?? "one") === "one";
  }

  /** A report of all things also tells how they are themselves: each time they are asked for again. */
  private async chosenThings(ids: number[], choose: typeof thingsByIds): Promise<Thing[]> {
    const { definition, page } = this.props;
    const listed = this.things();
    const isNew = this.isListNew;
    this.isListNew = false;
    if (isNew || definition.shows !== "all") return choose(listed, ids);
    const things = await loadThings(definition, this.idsOf(), page);
    // Who has chosen all of them means those that have been added since, too.
    return isWholeList(ids, listed) ? things : choose(things, ids);
  }

  private async load(ids: number[], choose = thingsByIds) {
    const { definition, page } = this.props;
    const context = contextOf(definition, page, this.state.selection, this.range, this.state.onlyRunDays);
    return this.work.load(this.idsOf(), await this.chosenThings(ids, choose), context);
  }

  private readonly showContent = () => {
    this.setState({ content: undefined });
    return this.loadContent();
  };

  private readonly loadContent = async () => {
    const { selection, tab, inputDataSet } = this.state;
    if (inputDataSet || this.props.definition.shows === "nothing" || this.hasNothing()) return;
    const isCurrent = this.requests.claim("content");
    const build = async () => {
      const loaded = await this.load(this.loadsEachTab() ? [selection.ids[tab]!] : selection.ids);
      return { loaded, sections: isCurrent() ? await this.work.sections(loaded) : [] };
    };
    const content = await settled(build());
    if (!isCurrent()) return;
    this.setState((known) => ({ content: newerOf(known.content, content), failure: failureIn(content) }));
  };

  /** On a new day: figures that still grew when they were asked for. They stand until the new ones are there. */
  private readonly renew = () => {
    const { content } = this.state;
    const askedAt = replyIn(content)?.loaded.context.askedAt ?? 0;
    if (content && growsUntil(this.range) >= askedAt) void this.loadContent();
  };

  private readonly beginDay = () => {
    const { selection } = this.state;
    if (selection.range === this.firstRange) {
      this.firstRange = this.period.start();
      this.setState(
        { selection: { ...selection, range: this.firstRange }, content: undefined },
        this.showContent,
      );
    } else if (typeof selection.range === "string") void this.showContent();
    else this.renew();
  };

  private readonly prepareFile = async () => {
    const { selection, inputDataSet, content } = this.state;
    const { shows, order, isFileOfScreen, texts } = this.props.definition;
    const shown = isFileOfScreen && replyIn(content);
    if (shown) return this.work.file(shown.loaded);
    // A report that is only a file has its own name, as it has its own things and period.
    const host = shows === "nothing" ? undefined : inputDataSet;
    const name = host && (host.name || texts.hostFileName);
    return this.work.file(await this.load(selection.ids, order ? thingsByIds : selectedOf), name);
  };

  private readonly tellInAddress = () => {
    const { definition, page } = this.props;
    const { selection, tab } = this.state;
    if (!isToldInAddress(definition) || selection.ids.length === 0) return;
    const { pathname, search } = page.location;
    const next = withShown(search, { ...selection, tab }, this.things());
    this.told = shownPartOf(next);
    page.history.replace(pathname + next);
  };

  /** Somebody may have opened another address of this report in the same window. */
  private followAddress() {
    // As it stands now: a later change of the page's own may be heard of only next.
    const part = shownPartOf(this.props.page.history.location.search);
    if (part === this.told) return;
    this.told = part;
    const things = replyIn(this.state.things);
    if (!part || !things) return;
    const shown = this.firstShown(things, this.state.inputDataSet);
    this.setState({ ...shown, content: undefined }, this.showContent);
  }

  private readonly showChoice = () => {
    this.tellInAddress();
    void this.showContent();
  };

  private readonly openTab = (tab: number) =>
    this.loadsEachTab()
      ? this.setState({ tab, content: undefined }, this.showChoice)
      : this.setState({ tab }, this.tellInAddress);

  private readonly onRangeChange = (range: ChosenPeriod) => {
    const { definition } = this.props;
    if (!replyIn(this.state.things)) this.earlyRange = range;
    const selection =
      definition.selects === "all"
        ? firstSelection(definition, this.things(), range)
        : { ...this.state.selection, range };
    // At once: a file that is being prepared is prepared anew, and not from what is shown for the former period.
    this.setState(
      ({ tab }) => ({ selection, tab: definition.beginsWithSummary ? 0 : tab, content: undefined }),
      this.showChoice,
    );
  };

  private readonly applyChoice = (selection: Selection) =>
    this.setState(
      {
        selection: inOrder(this.props.definition, selection),
        tab: 0,
        content: undefined,
        isChoosing: false,
      },
      this.showChoice,
    );

  private readonly cancelChoice = () => {
    this.setState({ isChoosing: false });
    if (this.hasNothing()) this.goBackPage();
  };

  private readonly goBackPage = () => {
    const { definition, page } = this.props;
    page.history.returnTo(getPagePath(page, definition.landing?.(page) ?? "reports"));
  };

  private renderHeader() {
    const { definition, page } = this.props;
    const { texts, chooser, shows, file, configName } = definition;
    const { selection, onlyRunDays } = this.state;
    const isShown = shows !== "nothing";
    const canDownload = isShown && !this.hasNothing();
    const canSchedule = canDownload && page.isScheduledReport && texts.scheduleType;
    return (
      <ReportDownload
        name={texts.dialog}
        formats={formatsOf(definition)}
        subject={[selection, onlyRunDays]}
        prepare={this.prepareFile}
      >
        {(download, isDownloading) => (
          <ReportHeader
            title={typeof texts.header === "string" ? texts.header : texts.header(window.innerWidth)}
            onBack={this.goBackPage}
            period={this.period}
            range={selection.range}
            time_format={timeFormatOf(definition, page)}
            onRangeChange={isShown ? this.onRangeChange : undefined}
            onCustomize={
              isShown && chooser !== false && this.things().length > 0
                ? () => this.setState({ isChoosing: true })
                : undefined
            }
            onColumns={
              canDownload && configName ? () => this.setState({ isChoosingColumns: true }) : undefined
            }
            onSchedule={canSchedule ? () => this.setState({ isScheduling: true }) : undefined}
            onDownload={canDownload ? download : undefined}
            downloadText={file?.look === "printed" ? "PDF" : undefined}
            isDownloading={isDownloading}
          />
        )}
      </ReportDownload>
    );
  }

  private renderChooser() {
    const { definition } = this.props;
    const { chooser: Chooser = ReportFilterDrawer } = definition;
    if (!Chooser) return null;
    return (
      <Chooser
        isOpen={this.state.isChoosing}
        things={this.things()}
        selection={this.state.selection}
        period={this.period}
        onApply={this.applyChoice}
        onCancel={this.cancelChoice}
      />
    );
  }

  private renderSchedule(report_type: string) {
    const { ids } = this.state.selection;
    return (
      <ReportScheduleDrawer
        {...ownersOf(this.props.page)}
        report_type={report_type}
        period={this.range}
        selected_things={ids}
        all_things_list={this.things()}
        scheduleDrawerClosed={() => this.setState({ isScheduling: false })}
      />
    );
  }

  private renderSection(): ReactNode {
    const { definition, page } = this.props;
    const { Body = SectionBody, texts } = definition;
    const { content, failure, tab } = this.state;
    if (!content) return <LoadingCard />;
    if (content.kind !== "done") return <FailedNotice failure={content} onRetry={this.showContent} />;
    const { loaded, sections } = content.reply;
    const section = sections[this.loadsEachTab() ? 0 : tab];
    if (!section) return <NoDataComponent text="No Data Found" />;
    return (
      <>
        <OutdatedNotice failure={failure} onRetry={this.loadContent} />
        <PartGuard key={tab} name="The report">
          <Body section={section} sections={sections} context={loaded.context} texts={texts} page={page} />
        </PartGuard>
      </>
    );
  }

  private tabLabels(): string[] {
    const { selection, content } = this.state;
    if (this.loadsEachTab()) {
      const names = new Map(this.things().map(({ id, name }) => [id, name]));
      return selection.ids.map((id) => names.get(id) ?? "");
    }
    const hasTabs = this.props.definition.shows === "each" && content?.kind === "done";
    return hasTabs ? content.reply.sections.map(({ title, thing }) => title ?? thing?.name ?? "") : [];
  }

  private renderContent() {
    const { definition } = this.props;
    const { things, inputDataSet, isChoosing, onlyRunDays, tab } = this.state;
    if (!things) return <LoadingCard />;
    if (things.kind !== "done") return <FailedNotice failure={things} onRetry={this.getListData} />;
    const isOnlyFile = definition.shows === "nothing";
    // A host program waits for its file, also where none of its things is there any more.
    if (this.hasNothing() && (isOnlyFile || !inputDataSet))
      return !isChoosing && <NoDataComponent text="No Thing Found" />;
    if (isOnlyFile || inputDataSet) {
      const format = hostFormatOf(definition, inputDataSet);
      return format && <UnattendedFile prepare={this.prepareFile} format={format} />;
    }
    const labels = this.tabLabels();
    return (
      <>
        {definition.hasRunSwitch && (
          <label className="trip-switch" htmlFor="report-run-switch">
            Only Show Dates With Run hour / Trip:
            <AntSwitch
              id="report-run-switch"
              checked={onlyRunDays}
              onChange={(onlyRunDays) =>
                this.setState({ onlyRunDays, tab: 0, content: undefined }, this.showChoice)
              }
            />
          </label>
        )}
        {labels.length > 0 ? (
          <ReportTabs labels={labels} open={tab} onChange={this.openTab}>
            {this.renderSection()}
          </ReportTabs>
        ) : (
          this.renderSection()
        )}
      </>
    );
  }

  override render() {
    const { definition, page } = this.props;
    const { configName } = definition;
    const { scheduleType } = definition.texts;
    return (
      <div id={definition.id} className="report-page">
        {!definition.isCensus && <NewDay onBegin={this.beginDay} />}
        {!this.state.inputDataSet && this.renderHeader()}
        {this.renderContent()}
        {this.renderChooser()}
        {configName && this.state.isChoosingColumns && (
          <ReportColumns
            report_name={configName}
            page={page}
            onClose={() => this.setState({ isChoosingColumns: false })}
          />
        )}
        {this.state.isScheduling && scheduleType && this.renderSchedule(scheduleType)}
      </div>
    );
  }
}

/** The page of a report. It starts anew for another customer, or another thing in the address. */
export function reportPage<Data, Choice, Part extends Section>(
  typed: ReportDefinition<Data, Choice, Part>,
): ComponentType<ReportProps> {
  // The page only hands on what the definition's own functions gave it.
  const definition = typed as unknown as ReportDefinition;
  return function Report(page: ReportProps) {
    const { client_id, application_id, filter_client_id, is_rental_selected } = page;
    const key = [client_id, application_id, filter_client_id, is_rental_selected, namedThingOf(page)].join();
    return <ReportPage key={key} definition={definition} page={page} />;
  };
}
