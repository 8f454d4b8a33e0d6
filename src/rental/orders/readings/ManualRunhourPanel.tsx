import { Component } from "react";
import type { RentalOrder } from "@/data/records";
import { isPhone } from "@/data/screen";
import { AntButton } from "@/kit/controls/AntButton";
import { BackModal } from "@/kit/controls/BackModal";
import { AfterLostAnswer } from "@/kit/feedback/AfterLostAnswer";
import { AnsweredOrRefused } from "@/kit/feedback/Asked";
import { Asking } from "@/kit/feedback/Asking";
import { Facts } from "@/kit/text/Facts";
import { FigureTiles } from "../details/OrderFigures";
import type { OrderThing } from "../details/things";
import { accessAvailable, type Vendor } from "../rules";
import { CycleRunhourList } from "./CycleRunhourList";
import {
  fetchManualRnhr,
  getCycleText,
  isBeforeStart,
  START_ROW,
  summaryWith,
  type ManualRunhours,
} from "./readings";
import { RunhourEntryForm, StartReading, type FormProps } from "./RunhourEntryForm";
import { RunhourReadingsTable } from "./RunhourReadingsTable";
import "./readings.css";

interface Props {
  vendor: Vendor;
  order: RentalOrder;
  thing: OrderThing;
  onSaved(): void;
}

interface State {
  visible: boolean;
  cycle_index: number;
}

/** A thing whose run hours are read off its meter: what is known, and the ways to enter more. */
export class ManualRunhourPanel extends Component<Props, State> {
  override state: State = { visible: false, cycle_index: 0 };
  /** Chosen once: a phone that is turned must not throw away a typed reading. */
  private readonly isOnPhone = isPhone();

  private get meter() {
    const { vendor, order, thing } = this.props;
    return { config_data: { client_id: vendor.vendor_id, thing_id: thing.id }, order };
  }

  private readonly toggleModal = () => this.setState(({ visible }) => ({ visible: !visible }));

  private cycleBrowser({ meter, runhours: { cycles }, onSaved }: FormProps) {
    const cycle = cycles[this.state.cycle_index];
    if (!cycle) return null;
    return (
      <section className="runhour-browser">
        <h3>Billing Cycle</h3>
        <div className="runhour-browser-cycles">
          {cycles.map((one, cycle_index) => (
            <button
              key={one.cycle_start}
              type="button"
              aria-pressed={one === cycle}
              onClick={() => this.setState({ cycle_index })}
            >
              {getCycleText(one)}
            </button>
          ))}
        </div>
        <div>
          <p>For the billing cycle:</p>
          <Facts
            asGrid
            facts={[
              ["Total Run Hour", cycle.total_runhour ?? "-"],
              ["Runhour at start", cycle.start_reading ?? "-"],
              ["End Runhour", cycle.end_reading ?? "-"],
            ]}
          />
          {Boolean(cycle.runhour_readings?.length) && (
            <RunhourReadingsTable
              key={cycle.cycle_start}
              meter={meter}
              readings={cycle.runhour_readings!}
              onSaved={onSaved}
            />
          )}
        </div>
      </section>
    );
  }

  private addButton() {
    return (
      <AntButton type="primary" disabled={isBeforeStart(this.props.order)} onClick={this.toggleModal}>
        Add Data
      </AntButton>
    );
  }

  private onPhone(form: FormProps) {
    const { start_runhour, readings } = form.runhours;
    return (
      <>
        <StartReading {...form} />
        {/* Readings only rise, so a slip in the latest one bars all further ones. */}
        {readings.length > 0 && (
          <RunhourReadingsTable meter={form.meter} readings={readings.slice(-1)} onSaved={form.onSaved} />
        )}
        {start_runhour !== undefined && this.addButton()}
        {this.state.visible && <RunhourEntryForm {...form} onClose={this.toggleModal} />}
      </>
    );
  }

  private onDesk(form: FormProps) {
    const hasStart = form.runhours.start_runhour !== undefined;
    return (
      <>
        {this.addButton()}
        {this.state.visible && (
          <BackModal
            open
            centered
            footer={null}
            width={760}
            className="klvr-common-modal runhour-dialog"
            title={this.props.thing.name}
            onCancel={this.toggleModal}
          >
            <StartReading {...form} />
            {hasStart && <RunhourEntryForm {...form} />}
            {hasStart && this.cycleBrowser(form)}
          </BackModal>
        )}
      </>
    );
  }

  private body(runhours: ManualRunhours, reload: () => void) {
    const { vendor, order, thing } = this.props;
    const onSaved = () => {
      reload();
      this.props.onSaved();
    };
    const form = { meter: this.meter, runhours, onSaved };
    const mayEnter = accessAvailable(vendor, "edit") && order.rent_status !== "cancelled";
    // A phone has the start reading in the line where it is corrected.
    const figures = summaryWith(runhours, thing.summary).filter(
      ({ name }) => !(name === START_ROW && mayEnter && this.isOnPhone),
    );
    return (
      <div className="runhour-panel">
        {figures.length > 0 && <FigureTiles figures={figures} />}
        {mayEnter && (this.isOnPhone ? this.onPhone(form) : this.onDesk(form))}
        {runhours.start_runhour !== undefined && <CycleRunhourList cycles={runhours.cycles} />}
      </div>
    );
  }

  override render() {
    return (
      <Asking ask={() => fetchManualRnhr(this.meter)}>
        {(answer) => (
          <>
            <AfterLostAnswer load={answer.retry} />
            <AnsweredOrRefused answer={answer}>
              {(runhours) => this.body(runhours, answer.retry)}
            </AnsweredOrRefused>
          </>
        )}
      </Asking>
    );
  }
}
