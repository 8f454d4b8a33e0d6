import { Component, createRef, type ReactNode } from "react";
import DollarOutlined from "@ant-design/icons/DollarOutlined";
import type { TextLookup } from "@/data/access";
import { addSubscription, addSubscriptionTemplate } from "@/data/endpoints/subscriptions";
import { billingCycleLabels, type Named, type Subscription } from "@/data/records";
import { pickedDay, startOf } from "@/data/time";
import { namedApart, searchByLabel } from "@/kit/controls/options";
import { Checkbox, Radio, Select } from "@/kit/controls/plain";
import { InstantPicker } from "@/kit/dates/InstantPicker";
import { AntAlert } from "@/kit/controls/AntAlert";
import { askFirst } from "@/kit/feedback/ask-first";
import { type Answer, Asking } from "@/kit/feedback/Asking";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { notifyUser } from "@/kit/feedback/notify-user";
import type { Job } from "@/kit/feedback/Sending";
import type { Edited } from "@/kit/forms/Editing";
import { Field } from "@/kit/forms/Field";
import { FieldGrid } from "@/kit/forms/FieldGrid";
import { FormDrawer } from "@/kit/forms/FormDrawer";
import { firstProblem } from "@/kit/forms/problems";
import { RecordDrawer } from "@/kit/forms/RecordDrawer";
import type { Tab } from "./access";
import { type Catalogue, currencyOf, partyOf, typeNameOf, typesOf, vendorsOf } from "./catalogue";
import {
  changesPrice,
  conversionOf,
  type Draft,
  draftOf,
  endCustomersOf,
  freshDraft,
  hasRunningTrial,
  isIncomplete,
  isStartDateDisabled,
  problemsOf,
  recordOf,
  startProblem,
  withBasis,
  withLateTemplate,
  withOwner,
  withType,
} from "./draft";
import type { Row } from "./fields";
import { getPaid, getStored, getTemplateList, type Listing, replaceStored } from "./list";
import { optionsOf, TermsFields } from "./TermsFields";
import { basisLabels, currencySymbol, termDayText } from "./texts";

/** What the drawer opens for: a listed record, a trial that becomes paid, or neither. */
export interface Opened {
  stored?: Row;
  trial?: Row;
}

interface Props extends Opened {
  tab: Tab;
  client_id: number;
  catalogue: Catalogue;
  /** The listed subscriptions. */
  rows: readonly Row[];
  mayUseTemplates: boolean;
  t: TextLookup;
  /** Some names are missing. */
  notice?: ReactNode;
  onDone(): void;
  onClose(): void;
}

const choiceOf = (list: readonly Named[]) => ({
  options: namedApart(list),
  showSearch: searchByLabel,
  placeholder: "Select",
});

type Timing = Subscription["apply_settings"];

const paidText = ({ start_date }: Row) => `Paid since ${termDayText(start_date)}`;

const WIDTH = 620;

const titleOf = ({ tab, stored, trial }: Props) =>
  trial
    ? "Convert to Paid"
    : `${stored ? "Edit" : "Add"} ${tab === "template" ? "Template" : "Subscription"}`;

interface FormProps extends Props {
  templates: Answer<Listing>;
  /** With the trial itself, where that becomes paid. */
  edited: Edited<Row, Draft>;
}

class SubscriptionForm extends Component<FormProps> {
  private readonly drawer = createRef<FormDrawer>();
  /** A type was picked before the templates were there. */
  private awaitsTemplate = false;
  /** The answers to the questions that a press leads to. */
  private timing?: Timing;
  private isPaidTwice = false;
  /** An attempt to bill it got no answer. */
  private mayBePaid = false;

  override componentDidUpdate() {
    const { edited, templates } = this.props;
    const { data } = templates;
    if (!this.awaitsTemplate || !data) return;
    this.awaitsTemplate = false;
    edited.change((draft) => withLateTemplate(draft, edited.first, data.rows));
  }

  private readonly pickType = (thing_type: number) => {
    const { edited, templates } = this.props;
    this.awaitsTemplate = !templates.hasCome;
    edited.change((draft) => withType(draft, thing_type, edited.first, templates.data?.rows ?? []));
  };

  /** For a new record whose terms name none: that of whoever is billed. */
  private readonly currency = async () => {
    const { owner_id, vendor_id } = this.props.edited.draft;
    const billed = owner_id ?? vendor_id;
    return this.props.stored || !billed ? undefined : currencyOf(billed);
  };

  private readonly paid = () => getPaid(this.props.client_id, this.props.edited.draft);

  private get subject() {
    const { catalogue, edited } = this.props;
    const { vendor_id, owner_id, end_customer_id } = edited.draft;
    const billed = owner_id ?? vendor_id;
    const parties = new Set([billed, end_customer_id ?? billed].map((id) => partyOf(catalogue, id)));
    return [...parties, typeNameOf(catalogue, edited.draft)].join(", ");
  }

  private askWhenPriceApplies() {
    const answer = (timing: Timing) => () => {
      this.timing = timing;
      void this.drawer.current?.send();
    };
    askFirst({
      className: "subscription-edit-modal",
      title: (
        <>
          <DollarOutlined aria-hidden /> Update Subscription Price
        </>
      ),
      about: this.subject,
      content: "When do you want to apply updated pricing?",
      okText: "Immediate",
      cancelText: "Next Billing Cycle",
      onOk: answer("immediate"),
      onOther: answer("next"),
    });
  }

  private askToBillTwice(paid: Row) {
    askFirst({
      title: "Do you want to bill this a second time ?",
      about: this.subject,
      content: paidText(paid),
      okText: "Yes",
      isDangerous: true,
      onOk: () => {
        this.isPaidTwice = true;
        void this.drawer.current?.send();
      },
    });
  }

  private readonly request = (record: Row, stored?: Row) => {
    const { tab } = this.props;
    if (stored) return replaceStored(tab, stored, record);
    return tab === "template"
      ? addSubscriptionTemplate(record.vendor_id!, record)
      : addSubscription(record.owner_id!, record);
  };

  /** They hold for one press, also for one that is stopped. */
  private takeAnswers() {
    const { timing: apply_settings, isPaidTwice } = this;
    this.timing = undefined;
    this.isPaidTwice = false;
    return { apply_settings, isPaidTwice };
  }

  /** Each wrong day is told. What is missing is only said at its field. */
  private readonly tellProblems = () => {
    this.takeAnswers();
    const { tab, edited } = this.props;
    const { draft, first } = edited;
    if (isIncomplete(draft, tab)) return;
    for (const problem of Object.values(problemsOf(draft, tab, first)))
      if (problem) notifyUser("error", problem);
  };

  private readonly addNewSubscription: Job = async (endIfLeft) => {
    const { tab, stored, trial, edited } = this.props;
    const { draft, first } = edited;
    const { apply_settings, isPaidTwice } = this.takeAnswers();
    const problem = firstProblem(problemsOf(draft, tab, first));
    if (problem) return { kind: "failed", message: problem };
    const isPriceNew = tab === "subscription" && stored && changesPrice(recordOf(draft, tab, stored), stored);
    if (isPriceNew && !apply_settings) return void this.askWhenPriceApplies();
    const paid = (trial || this.mayBePaid) && !isPaidTwice && (await this.paid());
    endIfLeft();
    if (paid) return void this.askToBillTwice(paid);
    const currency = draft.currency || (await this.currency());
    // What was changed meanwhile is checked, too, and may be billed in another currency.
    if (this.props.edited.draft !== draft) return this.addNewSubscription(endIfLeft);
    const outcome = await edited.save((whole, now) => {
      const replaced = trial ? undefined : now;
      const record = recordOf({ ...whole, ...(!replaced && { currency }) }, tab, replaced) as Row;
      return this.request({ ...record, ...(apply_settings && { apply_settings }) }, replaced);
    }, endIfLeft);
    const isBilled = tab === "subscription" && !stored && draft.plan_type === "paid";
    if (isBilled && outcome.kind !== "done" && outcome.mayBeDone) this.mayBePaid = true;
    if (outcome.kind === "done")
      notifyUser("success", `${this.subject}: ${outcome.reply.message || "Saved successfully."}`);
    return outcome;
  };

  private parties() {
    const { tab, catalogue, stored, trial, edited } = this.props;
    const { draft, change } = edited;
    const customers = catalogue.customer_list;
    const labelRender = ({ value }: { value: unknown }) => partyOf(catalogue, Number(value));
    if (tab === "template") {
      return (
        <Field label="Partner *" name="vendor_id" isWide>
          <Select
            {...choiceOf(vendorsOf(customers))}
            disabled={Boolean(stored)}
            value={draft.vendor_id}
            labelRender={labelRender}
            onChange={(vendor_id) => change({ vendor_id })}
          />
        </Field>
      );
    }
    return (
      <>
        <Field label="Owner *" name="owner_id">
          <Select
            {...choiceOf(customers)}
            disabled={Boolean(stored ?? trial)}
            value={draft.owner_id}
            labelRender={labelRender}
            onChange={(id) => change((before) => withOwner(before, id, customers))}
          />
        </Field>
        <Field label="End Customer">
          <Select
            {...choiceOf(endCustomersOf(customers, draft.owner_id))}
            disabled={!draft.owner_id}
            value={draft.end_customer_id}
            labelRender={labelRender}
            onChange={(end_customer_id) => change({ end_customer_id })}
          />
        </Field>
      </>
    );
  }

  private billedKind() {
    const { tab, catalogue, stored, edited } = this.props;
    const { draft, first, change } = edited;
    // A template is stored under its type: another type would be another template.
    const disabled = tab === "template" && Boolean(stored);
    return (
      <>
        <Field label="Basis *" name="basis">
          <Radio.Group
            options={optionsOf(basisLabels)}
            disabled={disabled}
            // An old record that names none counts things.
            value={draft.basis ?? (stored && "thing")}
            onChange={({ target }) => change((before) => withBasis(before, String(target.value), first))}
          />
        </Field>
        <Field label="Thing Type *" name="thing_type">
          <Select
            {...choiceOf(typesOf(catalogue, draft.basis))}
            disabled={disabled}
            value={draft.thing_type}
            onSelect={this.pickType}
          />
        </Field>
      </>
    );
  }

  private beginning() {
    const { trial, rows, edited } = this.props;
    const { draft, first, change } = edited;
    return (
      <>
        <Field label="Start Date" isWide error={startProblem(draft, first)}>
          <InstantPicker
            format="DD MMM YYYY"
            value={pickedDay(draft.start_date ?? 0) || undefined}
            disabledDate={(day) => isStartDateDisabled(draft.billing_freq, day)}
            onChange={(day) => change({ start_date: day && startOf("day", day) })}
          />
        </Field>
        {(trial || hasRunningTrial(rows, draft.owner_id)) && (
          <Checkbox
            className="is-wide"
            disabled={Boolean(trial)}
            checked={draft.convert_thing_to_paid}
            onChange={({ target }) => change({ convert_thing_to_paid: target.checked })}
          >
            Convert things on free trial to paid
          </Checkbox>
        )}
      </>
    );
  }

  override render() {
    const { tab, templates, notice, trial, edited, t, onDone, onClose } = this.props;
    const { draft, change } = edited;
    const isTemplate = tab === "template";
    return (
      <FormDrawer
        ref={this.drawer}
        title={titleOf(this.props)}
        width={WIDTH}
        okText="Save"
        problems={problemsOf(draft, tab, edited.first)}
        onStopped={this.tellProblems}
        submit={this.addNewSubscription}
        onDone={onDone}
        onClose={onClose}
      >
        <FieldGrid className="subscription-form">
          {notice}
          {trial && (
            <Asking question={[draft.end_customer_id, draft.basis, draft.thing_type]} ask={this.paid}>
              {({ data }) => data && <AntAlert className="is-wide" type="warning" title={paidText(data)} />}
            </Asking>
          )}
          {this.parties()}
          {templates.hasFailed && (
            <FailedNotice
              isLine
              message="The templates could not be loaded."
              failure={templates.failure}
              onRetry={templates.retry}
            />
          )}
          {this.billedKind()}
          <Asking question={draft.owner_id ?? draft.vendor_id} ask={this.currency}>
            {({ data }) => (
              <TermsFields
                draft={draft}
                symbol={currencySymbol(t, draft.currency || data)}
                onChange={change}
              />
            )}
          </Asking>
          {!isTemplate && this.beginning()}
        </FieldGrid>
      </FormDrawer>
    );
  }
}

export function SubscriptionDrawer(props: Props) {
  const { tab, client_id, catalogue, stored, trial, mayUseTemplates, onClose } = props;
  const listed = stored ?? trial;
  return (
    <Asking waits={tab === "template" || !mayUseTemplates} ask={() => getTemplateList(client_id)}>
      {(templates) => (
        <RecordDrawer<Row, Draft>
          title={titleOf(props)}
          width={WIDTH}
          ask={listed && (() => getStored(tab, client_id, listed))}
          draftOf={(row) => (row ? (trial ? conversionOf : draftOf)(row) : freshDraft)}
          together={(draft) => ({
            "Thing Type": typeNameOf(catalogue, draft),
            "Billing Frequency": billingCycleLabels[draft.billing_freq ?? ""] ?? "-",
            "Price Per Thing": String(draft.price_per_thing ?? "-"),
            "Fixed Price": String(draft.fixed_price ?? "-"),
          })}
          onClose={onClose}
        >
          {(edited) => (
            <SubscriptionForm
              {...props}
              templates={templates}
              edited={edited}
              stored={stored && edited.stored}
              trial={trial && edited.stored}
            />
          )}
        </RecordDrawer>
      )}
    </Asking>
  );
}
