import { Component, createRef, type ReactNode } from "react";
import DollarOutlined from "@ant-design/icons/DollarOutlined";
import { omit } from "es-toolkit";
import type { TextLookup } from "@/data/access";
import {
  addSubscription,
  addSubscriptionTemplate,
  editSubscription,
  editSubscriptionTemplate,
} from "@/data/endpoints/subscriptions";
import type { Named, Subscription } from "@/data/records";
import { outcomeOf } from "@/data/requests/outcome";
import { pickedDay, startOf } from "@/data/time";
import { asOption, searchByLabel } from "@/kit/controls/options";
import { Checkbox, Radio, Select } from "@/kit/controls/plain";
import { InstantPicker } from "@/kit/dates/InstantPicker";
import { AntConfirmModal } from "@/kit/feedback/AntConfirmModal";
import { type Answer, Asking } from "@/kit/feedback/Asking";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { notifyUser } from "@/kit/feedback/notify-user";
import { Field } from "@/kit/forms/Field";
import { FieldGrid } from "@/kit/forms/FieldGrid";
import { FormDrawer } from "@/kit/forms/FormDrawer";
import { RecordDrawer } from "@/kit/forms/RecordDrawer";
import type { Tab } from "./access";
import { type Catalogue, currencyOf, customerNameOf, typesOf, vendorsOf } from "./catalogue";
import {
  changesPrice,
  conversionOf,
  type Draft,
  draftFrom,
  draftOf,
  endCustomersOf,
  type Form,
  freshDraft,
  hasRunningTrial,
  isStartDateDisabled,
  problemsOf,
  recordOf,
  startProblem,
  withBasis,
  withOwner,
  withThingType,
} from "./draft";
import type { Row } from "./fields";
import { getStored, getTemplateList, type Listing } from "./list";
import { optionsOf, TermsFields } from "./TermsFields";
import { basisLabels, currencySymbol } from "./texts";

/** What the drawer opens for: a listed record, a trial that becomes paid, or neither. */
export interface Editing {
  stored?: Row;
  trial?: Row;
}

interface Props extends Editing {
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
  options: list.map(asOption),
  showSearch: searchByLabel,
  placeholder: "Select",
});

type Timing = Subscription["apply_settings"];

const askWhenPriceApplies = (onAnswer: (timing: Timing) => void) =>
  AntConfirmModal({
    className: "subscription-edit-modal",
    title: (
      <>
        <DollarOutlined aria-hidden /> Update Subscription Price
      </>
    ),
    content: "When do you want to apply updated pricing?",
    okText: "Immediate",
    cancelText: "Next Billing Cycle",
    onOk: () => onAnswer("immediate"),
    onCancel: () => onAnswer("next"),
  });

const WIDTH = 620;

const titleOf = ({ tab, stored, trial }: Props) =>
  trial
    ? "Convert to Paid"
    : `${stored ? "Edit" : "Add"} ${tab === "template" ? "Template" : "Subscription"}`;

interface FormProps extends Props {
  templates: Answer<Listing>;
}

class SubscriptionForm extends Component<FormProps, Pick<Form, "entered">> {
  override state = { entered: {} as Draft };
  private readonly drawer = createRef<FormDrawer>();
  /** Of a new price: the answer to the question that the first press leads to. */
  private timing?: Timing;

  private get form(): Form {
    const { stored, trial } = this.props;
    const first = trial ? conversionOf(trial) : freshDraft;
    return { first: stored ? draftOf(stored) : first, ...this.state };
  }

  private get templateRows() {
    return this.props.templates.data?.rows ?? [];
  }

  private get draft() {
    return draftFrom(this.form, this.templateRows);
  }

  private readonly change = (change: Draft) =>
    this.setState(({ entered }) => ({ entered: { ...entered, ...change } }));

  /** A stored record keeps its currency; a new one takes that of whoever is billed. */
  private readonly currency = async () => {
    const { owner_id, vendor_id, currency } = this.draft;
    const billed = owner_id ?? vendor_id;
    return this.props.stored || !billed ? currency : currencyOf(billed);
  };

  private async send(record: Row, apply_settings?: Timing) {
    const { tab, stored } = this.props;
    if (tab === "template") {
      return stored
        ? editSubscriptionTemplate({ vendor_id: stored.vendor_id!, thing_type: stored.thing_type! }, record)
        : addSubscriptionTemplate(record.vendor_id!, record);
    }
    if (!stored) return addSubscription(record.owner_id!, record);
    return editSubscription(
      { owner_id: stored.owner_id!, subscription_id: stored.id },
      { ...omit(record, ["status"]), ...(apply_settings && { apply_settings }) },
    );
  }

  private readonly onTiming = (timing: Timing) => {
    this.timing = timing;
    void this.drawer.current?.send();
  };

  private readonly addNewSubscription = async () => {
    const { draft } = this;
    const { tab, stored } = this.props;
    const problems = problemsOf(draft, tab, this.form.first);
    for (const problem of problems) notifyUser("error", problem);
    if (problems.length > 0) return undefined;
    const { timing } = this;
    this.timing = undefined;
    const isPriceNew = tab === "subscription" && stored && changesPrice(recordOf(draft, tab, stored), stored);
    if (isPriceNew && !timing) return void askWhenPriceApplies(this.onTiming);
    const record = recordOf({ ...draft, currency: await this.currency() }, tab, stored) as Row;
    const outcome = await outcomeOf(this.send(record, timing));
    if (outcome.kind === "done") notifyUser("success", outcome.reply.message || "Saved successfully.");
    return outcome;
  };

  private parties() {
    const { tab, catalogue, stored, trial } = this.props;
    const { draft } = this;
    const { customer_list } = catalogue;
    const labelRender = ({ value }: { value: unknown }) =>
      customerNameOf(catalogue, Number(value)) || `#${Number(value)}`;
    if (tab === "template") {
      return (
        <Field label="Partner *" isWide>
          <Select
            {...choiceOf(vendorsOf(catalogue))}
            disabled={Boolean(stored)}
            value={draft.vendor_id}
            labelRender={labelRender}
            onChange={(vendor_id) => this.change({ vendor_id })}
          />
        </Field>
      );
    }
    return (
      <>
        <Field label="Owner *">
          <Select
            {...choiceOf(customer_list)}
            disabled={Boolean(stored ?? trial)}
            value={draft.owner_id}
            labelRender={labelRender}
            onChange={(id) => this.setState({ entered: withOwner(this.state.entered, id, customer_list) })}
          />
        </Field>
        <Field label="End Customer">
          <Select
            {...choiceOf(endCustomersOf(customer_list, draft.owner_id))}
            disabled={!draft.owner_id}
            value={draft.end_customer_id}
            labelRender={labelRender}
            onChange={(end_customer_id) => this.change({ end_customer_id })}
          />
        </Field>
      </>
    );
  }

  private billedKind() {
    const { tab, catalogue, stored } = this.props;
    const { draft } = this;
    // A template is stored under its type: another type would be another template.
    const disabled = tab === "template" && Boolean(stored);
    return (
      <>
        <Field label="Basis *">
          <Radio.Group
            options={optionsOf(basisLabels)}
            disabled={disabled}
            // An old record that names none counts things.
            value={draft.basis ?? (stored && "thing")}
            onChange={({ target }) =>
              this.setState({ entered: withBasis(this.form, String(target.value), this.templateRows) })
            }
          />
        </Field>
        <Field label="Thing Type *">
          <Select
            {...choiceOf(typesOf(catalogue, draft.basis))}
            disabled={disabled}
            value={draft.thing_type}
            onSelect={(type) => this.setState({ entered: withThingType(this.form, type, this.templateRows) })}
          />
        </Field>
      </>
    );
  }

  private beginning() {
    const { trial, rows } = this.props;
    const { draft } = this;
    return (
      <>
        <Field label="Start Date" isWide error={startProblem(draft, this.form.first)}>
          <InstantPicker
            format="DD MMM YYYY"
            value={pickedDay(draft.start_date ?? 0) || undefined}
            disabledDate={(day) => isStartDateDisabled(draft.billing_freq, day)}
            onChange={(day) => this.change({ start_date: day && startOf("day", day) })}
          />
        </Field>
        {(trial || hasRunningTrial(rows, draft.owner_id)) && (
          <Checkbox
            className="is-wide"
            disabled={Boolean(trial)}
            checked={draft.convert_thing_to_paid}
            onChange={({ target }) => this.change({ convert_thing_to_paid: target.checked })}
          >
            Convert things on free trial to paid
          </Checkbox>
        )}
      </>
    );
  }

  override render() {
    const { tab, templates, notice, t, onDone, onClose } = this.props;
    const { draft } = this;
    const isTemplate = tab === "template";
    return (
      <FormDrawer
        ref={this.drawer}
        title={titleOf(this.props)}
        width={WIDTH}
        okText="Save"
        submit={this.addNewSubscription}
        onDone={onDone}
        onClose={onClose}
      >
        <FieldGrid className="subscription-form">
          {notice}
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
              <TermsFields draft={draft} symbol={currencySymbol(t, data)} onChange={this.change} />
            )}
          </Asking>
          {!isTemplate && this.beginning()}
        </FieldGrid>
      </FormDrawer>
    );
  }
}

export function SubscriptionDrawer(props: Props) {
  const { tab, client_id, stored, trial, mayUseTemplates, onClose } = props;
  const listed = stored ?? trial;
  return (
    <Asking waits={tab === "template" || !mayUseTemplates} ask={() => getTemplateList(client_id)}>
      {(templates) => (
        <RecordDrawer
          title={titleOf(props)}
          width={WIDTH}
          ask={listed && (() => getStored(tab, client_id, listed))}
          draftOf={() => ({})}
          onClose={onClose}
        >
          {({ stored: now }) => (
            <SubscriptionForm {...props} templates={templates} stored={stored && now} trial={trial && now} />
          )}
        </RecordDrawer>
      )}
    </Asking>
  );
}
