import { Component, type ReactNode } from "react";
import type { PageProps } from "@/data/access";
import { figureText } from "@/data/generator-figures";
import { checkOfflineOnlineStatus, findByThing } from "@/data/live";
import { RunStatus, type Thing } from "@/data/records";
import { keepEqual, remember } from "@/data/remember";
import { awaitedAnew, type Failure, failureIn, newerOf, settled, shareOf } from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import { together } from "@/data/socket";
import { RENEWAL, renewEvery, today, type TimeRange } from "@/data/time";
import { NewDay } from "@/kit/dates/NewDay";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { OutdatedNotice } from "@/kit/feedback/OutdatedNotice";
import {
  askHistory,
  GeneratorPanelCard,
  LiveThings,
  MachineCard,
  OnSight,
  type Answers,
  type LiveList,
  type LiveThingsOptions,
  type MachineHistory,
} from "@/monitoring";
import { SiteEnergyMeterCard } from "./cards/SiteEnergyMeterCard";
import { TemperatureHumidityCard } from "./cards/TemperatureHumidityCard";
import { energyOf, type Meter } from "./meters";
import type { Site, SiteOptions } from "./options";
import { PanelDetailsPopup } from "./pop-up/PanelDetailsPopup";
import {
  loadEnergy,
  loadMeterTrends,
  loadTemperatureTrends,
  TEMPERATURE,
  withReadings,
  type Today,
} from "./today";
import "./sites.css";

interface Props {
  page: PageProps;
  options: SiteOptions;
  children(site: Site): ReactNode;
}

interface State extends Today {
  /** Of the last attempts. */
  failures: Partial<Record<keyof Today, Failure>>;
  histories: Answers<MachineHistory>;
  /** Counts the connections that came back. */
  gaps: number;
  /** By the meter's id: the tile that was chosen. It stays while a search hides the card. */
  chosenKpis: Partial<Record<number, string>>;
  /** The thing whose pop-up is open. */
  openId?: number;
  /** Stays from one pop-up to the next, so that things can be compared. Until it is chosen it is today. */
  popUpWindow?: TimeRange;
}

const thingsOptions: LiveThingsOptions = { events: true, flushEvery: 60_000 };
const NO_TRENDS = {};
const NO_POINTS = [] as const;

/** The page as generator cards see it: on the 24-hour clock of the cards beside them. */
const cardPageOf = (page: PageProps, { hasRemoteControl }: SiteOptions): PageProps => ({
  ...page,
  user_preferences: { ...page.user_preferences, time_format: undefined },
  getRemoteAccess: () => hasRemoteControl && page.getRemoteAccess(),
});

class SiteCards extends Component<Props & { live: LiveList }, State> {
  private readonly requests = new RequestSlots();
  private readonly cardsOf = remember(this.props.options.cardsOf);
  private readonly cardPageOf = remember(cardPageOf);
  private readonly sameDay = keepEqual<TimeRange>();
  private readonly generatorOptions = { panel: this.props.options.generatorPanel, Card: GeneratorPanelCard };
  private readonly sight = new OnSight<MachineHistory>(
    (thing_id, known) => askHistory(this.ids, thing_id, known, true),
    (histories) => this.setState({ histories }),
  );
  private stopListening?: () => void;
  private endRenewal?: () => void;

  override state: State = { failures: {}, histories: {}, gaps: 0, chosenKpis: {} };

  override componentDidMount() {
    void this.load();
    this.endRenewal = renewEvery(RENEWAL, this.loadEnergy);
    this.stopListening = this.props.live.listen({
      onCatchUp: this.catchUp,
      onFlush: ({ raw_data }) => {
        const [midnight] = today();
        // After an outage machines send what they have stored, and silent ones say again what was last.
        const ofToday = raw_data.filter(({ time }) => time >= midnight);
        this.setState(({ meterTrends, temperatureTrends }) => ({
          meterTrends: withReadings(meterTrends, ofToday),
          temperatureTrends: withReadings(temperatureTrends, ofToday),
        }));
      },
    });
  }

  override componentWillUnmount() {
    this.endRenewal?.();
    this.stopListening?.();
    this.requests.close();
  }

  private get ids() {
    const { client_id, application_id } = this.props.page;
    return { client_id, application_id };
  }

  /** What the cards are asked for: the day is that of the moment. */
  private get question() {
    return [this.ids, this.cardsOf(this.props.live.things), today()] as const;
  }

  private readonly loadEnergy = () => this.take("energy", loadEnergy(...this.question));

  private readonly load = () =>
    together([
      this.loadEnergy(),
      this.take("meterTrends", loadMeterTrends(...this.question)),
      this.take("temperatureTrends", loadTemperatureTrends(...this.question)),
    ]);

  /** Yesterday's figures are none of today's, also where these can't be had. */
  private readonly beginDay = () =>
    this.setState({ energy: undefined, meterTrends: undefined, temperatureTrends: undefined }, this.load);

  private readonly catchUp = () => {
    this.setState(({ gaps }) => ({ gaps: gaps + 1 }));
    return this.load();
  };

  private async take(part: keyof Today, request: Promise<unknown>) {
    const isCurrent = this.requests.claim(part);
    this.setState((state) => ({ ...state, [part]: awaitedAnew<unknown>(state[part]) }));
    const outcome = await settled(request);
    if (!isCurrent()) return outcome;
    this.setState((state) => ({
      ...state,
      [part]: newerOf<unknown>(state[part], outcome),
      failures: { ...state.failures, [part]: failureIn(outcome) },
    }));
    return outcome;
  }

  /** What never came is told by the cards themselves. */
  private notice() {
    const { failures, ...state } = this.state;
    const parts = ["energy", "meterTrends", "temperatureTrends"] as const;
    const failure = failureIn(...parts.map((part) => awaitedAnew<unknown>(state[part]) && failures[part]));
    return <OutdatedNotice failure={failure} onRetry={this.load} />;
  }

  private readonly panelOnClick = (openId: number) => this.setState({ openId });
  private readonly selectKpi = (thing_id: number, key: string) =>
    this.setState(({ chosenKpis }) => ({ chosenKpis: { ...chosenKpis, [thing_id]: key } }));
  private readonly closePopUp = () => this.setState({ openId: undefined });
  private readonly onRangeChange = (popUpWindow: TimeRange) => this.setState({ popUpWindow });

  /** Meters and thermometers don't run: they are connected as long as the platform says so. */
  private cardPropsOf({ id }: Thing) {
    const { rows, offlineArray } = this.props.live;
    const { time = 0, data = {} } = findByThing(rows, id) ?? {};
    const status = checkOfflineOnlineStatus(offlineArray, RunStatus.running, id, RunStatus.notConnected);
    return { time, values: data, status, panelOnClick: this.panelOnClick, onRetry: this.load };
  }

  private readonly meterCard = (meter: Meter) => {
    const { id } = meter.thing;
    const { hidesZeroEnergy, marksFirstKpi } = this.props.options;
    return (
      <SiteEnergyMeterCard
        key={id}
        {...this.cardPropsOf(meter.thing)}
        meter={meter}
        selected={this.state.chosenKpis[id] ?? (marksFirstKpi ? meter.keys.power : undefined)}
        onSelect={this.selectKpi}
        trends={shareOf(this.state.meterTrends, (series) => series[id] ?? NO_TRENDS)}
        today_enrg_consumption={shareOf(this.state.energy, (rows) => {
          const energy = energyOf(meter, rows);
          return figureText(hidesZeroEnergy && energy === 0 ? undefined : energy);
        })}
      />
    );
  };

  private readonly temperatureCard = (thing: Thing) => (
    <TemperatureHumidityCard
      key={thing.id}
      {...this.cardPropsOf(thing)}
      thing={thing}
      temp_data={shareOf(
        this.state.temperatureTrends,
        (series) => series[thing.id]?.[TEMPERATURE] ?? NO_POINTS,
      )}
    />
  );

  private readonly generatorCard = (thing: Thing, isFound = false) => {
    const { page, options, live } = this.props;
    const row = findByThing(live.rows, thing.id);
    return (
      row && (
        <MachineCard
          key={thing.id}
          page={this.cardPageOf(page, options)}
          options={this.generatorOptions}
          thing={thing}
          row={row}
          values={row.data}
          time={row.time}
          status={live.statusOf(row)}
          digest={live.digest}
          history={this.state.histories[thing.id]}
          socket={live.socket}
          isFound={isFound}
          gaps={this.state.gaps}
          onSight={this.sight.ask}
          onRetry={this.sight.askAgain}
          onExpand={this.panelOnClick}
        />
      )
    );
  };

  override render() {
    const { live, options, children } = this.props;
    const { openId, popUpWindow = this.sameDay(today()) } = this.state;
    if (live.things.length === 0) return <NoDataComponent page_name="thing" text="No Thing Found" />;
    const { meterCard, temperatureCard, generatorCard } = this;
    const opened = live.things.find(({ id }) => id === openId);
    return (
      <>
        <NewDay onBegin={this.beginDay} />
        {children({
          live,
          cards: this.cardsOf(live.things),
          notice: this.notice(),
          meterCard,
          temperatureCard,
          generatorCard,
        })}
        {opened && (
          <PanelDetailsPopup
            key={opened.id}
            ids={this.ids}
            thing={opened}
            candidates={options.parametersArray(opened)}
            window={popUpWindow}
            onRangeChange={this.onRangeChange}
            closePopUp={this.closePopUp}
          />
        )}
      </>
    );
  }
}

/** Keeps the things of a site live, makes their cards and opens their pop-up. The page says where the cards stand. */
export const SiteThings = (props: Props) => (
  <LiveThings page={props.page} options={thingsOptions}>
    {(live) => <SiteCards {...props} live={live} />}
  </LiveThings>
);
