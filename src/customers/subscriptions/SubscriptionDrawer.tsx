import { Component } from "react";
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
import { startOf } from "@/data/time";
import { asOption, searchByLabel } from "@/kit/controls/options";
import { Checkbox, Radio, Select } from "@/kit/controls/plain";
import { InstantPicker } from "@/kit/dates/InstantPicker";
import { AntConfirmModal } from "@/kit/feedback/AntConfirmModal";
import { Asking } from "@/kit/feedback/Asking";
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
  draftOf,
  endCustomersOf,
  freshDraft,
  hasRunningTrial,
  isStartDateDisabled,
  problemsOf,
  recordOf,
  withBasis,
  withOwner,
  withThingType,
} from "./draft";
import type { Row } from "./fields";
import { getStored, getTemplateList } from "./list";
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
  onDone(): void;
  onClose(): void;
}

const choiceOf = (list: readonly Named[]) => ({
  options: list.map(asOption),
  showSearch: searchByLabel,
  placeholder: "Select",
});

const askWhenPriceApplies = () =>
  new Promise<Subscription["apply_settings"]>((resolve) =>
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
      onOk: () => resolve("immediate"),
      onCancel: () => resolve("next"),
    }),
  );

const WIDTH = 620;

const titleOf = ({ tab, stored, trial }: Props) =>
  trial
    ? "Convert to Paid"
    : `${stored ? "Edit" : "Add"} ${tab === "template" ? "Template" : "Subscription"}`;

class SubscriptionForm extends Component<Props, { draft: Draft }> {
  override state = { draft: this.firstDraft() };

  private firstDraft(): Draft {
    const { stored, trial } = this.props;
    if (stored) return draftOf(stored);
    return trial ? conversionOf(trial) : freshDraft;
  }

  private readonly change = (change: Draft) =>
    this.setState(({ draft }) => ({ draft: { ...draft, ...change } }));

  /** A stored record keeps its currency; a new one takes that of whoever is billed. */
  private readonly currency = async () => {
    const { owner_id, vendor_id, currency } = this.state.draft;
    const billed = owner_id ?? vendor_id;
    return this.props.stored || !billed ? currency : currencyOf(billed);
  };

  private async send(record: Row) {
    const { tab, stored } = this.props;
    if (tab === "template") {
      return stored
        ? editSubscriptionTemplate({ vendor_id: stored.vendor_id!, thing_type: stored.thing_type! }, record)
        : addSubscriptionTemplate(record.vendor_id!, record);
    }
    if (!stored) return addSubscription(record.owner_id!, record);
    const timing = changesPrice(record, stored) && { apply_settings: await askWhenPriceApplies() };
    return editSubscription(
      { owner_id: stored.owner_id!, subscription_id: stored.id },
      { ...omit(record, ["status"]), ...timing },
    );
  }

  private readonly addNewSubscription = async () => {
    const { draft } = this.state;
    const { tab, stored } = this.props;
    const problems = problemsOf(draft, tab);
    for (const problem of problems) notifyUser("error", problem);
    if (problems.length > 0) return undefined;
    const outcome = await outcomeOf(
      this.send(recordOf({ ...draft, currency: await this.currency() }, tab, stored) as Row),
    );
    if (outcome.kind === "done") notifyUser("success", outcome.reply.message || "Saved successfully.");
    return outcome;
  };

  private parties() {
    const { tab, catalogue, stored, trial } = this.props;
    const { draft } = this.state;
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
            onChange={(id) => this.change(withOwner(draft, id, customer_list))}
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

  private billedKind(templates: readonly Row[]) {
    const { tab, catalogue, stored } = this.props;
    const { draft } = this.state;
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
              this.setState({ draft: withBasis(draft, String(target.value), stored) })
            }
          />
        </Field>
        <Field label="Thing Type *">
          <Select
            {...choiceOf(typesOf(catalogue, draft.basis))}
            disabled={disabled}
            value={draft.thing_type}
            onSelect={(type) => this.setState({ draft: withThingType(draft, type, templates, stored) })}
          />
        </Field>
      </>
    );
  }

  private beginning() {
    const { trial, rows } = this.props;
    const { draft } = this.state;
    return (
      <>
        <Field label="Start Date" isWide>
          <InstantPicker
            format="DD MMM YYYY"
            value={draft.start_date || undefined}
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
    const { tab, client_id, mayUseTemplates, t, onDone, onClose } = this.props;
    const { draft } = this.state;
    const isTemplate = tab === "template";
    return (
      <FormDrawer
        title={titleOf(this.props)}
        width={WIDTH}
        okText="Save"
        submit={this.addNewSubscription}
        onDone={onDone}
        onClose={onClose}
      >
        <FieldGrid className="subscription-form">
          {this.parties()}
          <Asking waits={isTemplate || !mayUseTemplates} ask={() => getTemplateList(client_id)}>
            {({ data, failure, hasFailed, retry }) => (
              <>
                {hasFailed && (
                  <FailedNotice
                    isLine
                    message="The templates could not be loaded."
                    failure={failure}
                    onRetry={retry}
                  />
                )}
                {this.billedKind(data?.rows ?? [])}
              </>
            )}
          </Asking>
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
  const { tab, client_id, stored, trial, onClose } = props;
  const listed = stored ?? trial;
  return (
    <RecordDrawer
      title={titleOf(props)}
      width={WIDTH}
      ask={listed && (() => getStored(tab, client_id, listed))}
      onClose={onClose}
    >
      {(now) => <SubscriptionForm {...props} stored={stored && now} trial={trial && now} />}
    </RecordDrawer>
  );
}
