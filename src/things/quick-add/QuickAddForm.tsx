import { Component, createRef } from "react";
import PlusOutlined from "@ant-design/icons/PlusOutlined";
import { sortBy } from "es-toolkit";
import { CustomerType, type PageProps } from "@/data/access";
import { addThings } from "@/data/endpoints/things";
import { getPagePath } from "@/data/page-paths";
import type { Customer } from "@/data/records";
import { remember } from "@/data/remember";
import { type Failure, outcomeOf, settled } from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import { isDesk } from "@/data/screen";
import { AntButton } from "@/kit/controls/AntButton";
import { namedApart, searchByLabel } from "@/kit/controls/options";
import { Select } from "@/kit/controls/plain";
import { BusyCover } from "@/kit/dialogs/BusyCover";
import { notifyUser } from "@/kit/feedback/notify-user";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { MayBeAdded } from "@/kit/feedback/MayBeAdded";
import { type Sender, Sending } from "@/kit/feedback/Sending";
import { Field } from "@/kit/forms/Field";
import { CardGrid } from "@/kit/lists/CardGrid";
import type { SpreadsheetRecord } from "@/kit/files/read-spreadsheet";
import {
  getMakeOptions,
  getTemplates,
  type Offer,
  type ThingType,
  thingTypesOf,
  type TypeOptions,
} from "./offer";
import { RowFields } from "./RowFields";
import { type FormRow, INCOMPLETE, isComplete, recordOf, rowFor } from "./rows";
import { fillExcelData } from "./sheet-rows";
import { ThingSpreadsheetUpload } from "./ThingSpreadsheetUpload";

interface State {
  customer?: Customer;
  rows: FormRow[];
  /** By `optionsKey`. */
  options: Partial<Record<string, TypeOptions>>;
  optionsFailure?: Failure;
  isImporting: boolean;
  marksEmpty: boolean;
}

/** Templates are a partner's, for all of its customers. */
const optionsKey = (type?: number, customer?: Customer) => `${customer?.vendor_id} ${type}`;

export class QuickAddForm extends Component<{ page: PageProps; offer: Offer }, State> {
  override state: State = { rows: [{ name: "" }], options: {}, isImporting: false, marksEmpty: false };
  private readonly requests = new RequestSlots();
  private readonly list = createRef<HTMLDivElement>();
  private readonly typesOf = remember((offer: Offer, customer?: Customer) => {
    const types = thingTypesOf(offer, customer);
    return offer.is_rental ? sortBy(types, [({ label }) => label.toLowerCase()]) : types;
  });

  override componentWillUnmount() {
    this.requests.close();
  }

  private get types() {
    return this.typesOf(this.props.offer, this.state.customer);
  }

  private readonly optionsOf = async (type: ThingType, customer?: Customer) => {
    const { page, offer } = this.props;
    const key = optionsKey(type.value, customer);
    const found =
      this.state.options[key] ??
      (await (offer.is_rental
        ? getMakeOptions(page.client_id, type)
        : getTemplates(customer?.vendor_id ?? 0, type.value)));
    this.setState(({ options }) => ({ options: { ...options, [key]: found } }));
    return found;
  };

  private readonly loadOptions = async () => {
    const isCurrent = this.requests.claim("options");
    const { rows, customer } = this.state;
    const chosen = this.types.filter(({ value }) => rows.some(({ type }) => type === value));
    this.setState({ optionsFailure: undefined });
    const outcome = await settled(Promise.all(chosen.map((type) => this.optionsOf(type, customer))));
    if (isCurrent() && outcome.kind !== "done") this.setState({ optionsFailure: outcome });
  };

  private chooseCustomer(customer?: Customer, imported?: FormRow[]) {
    const types = thingTypesOf(this.props.offer, customer);
    this.setState(
      (before) => ({
        customer,
        rows:
          imported ??
          before.rows.map((row) => rowFor(row, types, before.customer?.vendor_id === customer?.vendor_id)),
      }),
      this.loadOptions,
    );
  }

  private readonly changeRow = (index: number, row?: FormRow) =>
    this.setState(
      ({ rows }) => ({ rows: rows.flatMap((one, place) => (place === index ? (row ?? []) : one)) }),
      row && row.type !== this.state.rows[index]?.type ? this.loadOptions : undefined,
    );

  private readonly onUpload = async (records: SpreadsheetRecord[]) => {
    const isCurrent = this.requests.claim("import");
    this.setState({ isImporting: true });
    const sheet = records.map(({ cells }) => cells);
    const filling = fillExcelData(sheet, this.props.offer, this.optionsOf, this.state.customer);
    const outcome = await settled(filling);
    if (!isCurrent()) return;
    this.setState({ isImporting: false });
    if (outcome.kind !== "done") return notifyUser("error", outcome.message, "toast");
    const { customer = this.state.customer, rows, problem } = outcome.reply;
    this.chooseCustomer(customer, rows);
    if (problem) notifyUser("error", problem, "toast");
  };

  private handleAddThings(send: Sender["send"]) {
    const { page, offer } = this.props;
    const { customer, rows } = this.state;
    const first = this.types.find(({ value }) => value === rows[0]?.type);
    const incomplete = rows.findIndex((row) => !isComplete(row));
    if (!first || incomplete >= 0) {
      this.setState({ marksEmpty: true });
      // A row that is far from the screen is drawn, and framed, only once it is in sight.
      this.list.current?.querySelectorAll("li")[incomplete]?.scrollIntoView({ block: "center" });
      return notifyUser("error", INCOMPLETE, "toast");
    }
    const rents = Boolean(page.customer_type?.includes(CustomerType.rentalPartner));
    const things = rows.map((row) =>
      recordOf(row, { is_rental: offer.is_rental, vendor_id: customer?.vendor_id, rents }),
    );
    const ids = { client_id: customer?.id ?? page.client_id, application_id: first.application_id };
    const add = async () => {
      const outcome = await outcomeOf(addThings(ids, { things }));
      if (outcome.kind === "done") notifyUser("success", "Thing added successfully", "toast");
      return outcome;
    };
    return send(add, { onDone: () => page.history.returnTo(getPagePath(page, "things")) });
  }

  private readonly form = ({ isBusy, isHeld, doubt, send }: Sender) => {
    const { is_rental, customers } = this.props.offer;
    const { customer, rows, options, optionsFailure, isImporting, marksEmpty } = this.state;
    const isWorking = isImporting || isBusy;
    return (
      <>
        <div className="quick-add-source">
          {!is_rental && rows.length > 0 && (
            <Field label="Customer Name*">
              <Select<number>
                placeholder="Select Customer"
                showSearch={searchByLabel}
                status={marksEmpty && !customer ? "error" : undefined}
                options={namedApart(customers)}
                value={customer?.id}
                onChange={(chosen) => this.chooseCustomer(customers.find(({ id }) => id === chosen))}
              />
            </Field>
          )}
          <ThingSpreadsheetUpload is_rental={is_rental} disabled={isWorking} onUpload={this.onUpload} />
        </div>
        {optionsFailure && (
          <FailedNotice
            isLine
            message={`The ${is_rental ? "makes" : "templates"} could not be loaded.`}
            failure={optionsFailure}
            onRetry={this.loadOptions}
            onReturn={this.loadOptions}
          />
        )}
        <div ref={this.list} className="quick-add-rows">
          <CardGrid
            label="Things"
            items={[...rows.entries()]}
            keyOf={([place]) => place}
            cardHeight={isDesk() ? 40 : 360}
          >
            {([place, row]) => (
              <RowFields
                row={row}
                index={place}
                is_rental={is_rental}
                types={this.types}
                options={options[optionsKey(row.type, customer)]}
                marksEmpty={marksEmpty}
                onChange={this.changeRow}
              />
            )}
          </CardGrid>
        </div>
        <MayBeAdded doubt={doubt} listPath={getPagePath(this.props.page, "things")} />
        <footer>
          <button
            type="button"
            className="klvr-button-link"
            onClick={() => this.setState({ rows: [...rows, { name: "" }], marksEmpty: false })}
          >
            <PlusOutlined aria-hidden /> Add more things{!is_rental && " to same customer"}
          </button>
          <AntButton type="primary" loading={isWorking} onClick={() => void this.handleAddThings(send)}>
            Add Things
          </AntButton>
        </footer>
        {isHeld && <BusyCover visible />}
      </>
    );
  };

  override render() {
    return <Sending showsDoubt>{this.form}</Sending>;
  }
}
