import { Component } from "react";
import { uniq } from "es-toolkit";
import type { RentalOrder } from "@/data/records";
import { InputPhone } from "@/kit/controls/InputPhone";
import { Input, Select } from "@/kit/controls/plain";
import { Field } from "@/kit/forms/Field";
import { StateTag } from "@/kit/text/StateTag";
import type { People } from "../people";
import { CustomerSelect } from "./fields";
import { fullNumber, type TestDriveDraft, withMobile } from "./test-drive-draft";

interface Props {
  people: People;
  order?: RentalOrder;
  draft: TestDriveDraft;
  onChange(draft: TestDriveDraft): void;
}

/** Who comes for a test drive: a customer, found by number or name, or somebody new. */
export class CustomerFields extends Component<Props, { mobileSearchValue: string }> {
  override state = { mobileSearchValue: "" };

  private readonly search = (text: string) => {
    if (/^\+?\d*$/.test(text)) this.setState({ mobileSearchValue: text });
  };

  private readonly choose = (number: string) => {
    const { draft, people, onChange } = this.props;
    this.setState({ mobileSearchValue: "" });
    onChange(withMobile(draft, number, people));
  };

  private mobileOptions() {
    const { customerOptions, customerMobileMap } = this.props.people;
    const typed = this.state.mobileSearchValue;
    const numberOf = ({ value }: { value: number }) => fullNumber(customerMobileMap[value] ?? "");
    const whole = fullNumber(typed);
    const known = uniq(
      customerOptions.filter((customer) => customer.isActive || numberOf(customer) === whole).map(numberOf),
    )
      .filter((number) => number && `+${number}`.includes(typed))
      .map((number) => ({ value: number, label: `+${number}` }));
    if (!whole || known.some(({ value }) => value === whole)) return known;
    const label = (
      <>
        {typed} <StateTag tone="information">New</StateTag>
      </>
    );
    return [{ value: whole, label }, ...known];
  }

  override render() {
    const { people, order, draft, onChange } = this.props;
    const { newCustomer, customer_id } = draft;
    return (
      <>
        <Field label="Mobile Number *" className="half-wide">
          {newCustomer ? (
            <InputPhone
              country="in"
              placeholder="Please enter mobile no"
              value={newCustomer.mobile_no}
              onChange={this.choose}
            />
          ) : (
            <Select<string>
              placeholder="Enter Mobile Number"
              disabled={Boolean(order)}
              showSearch={{
                filterOption: false,
                searchValue: this.state.mobileSearchValue,
                onSearch: this.search,
              }}
              options={this.mobileOptions()}
              labelRender={({ value }) => `+${value}`}
              value={fullNumber(people.customerMobileMap[customer_id ?? 0] ?? "") || undefined}
              onChange={this.choose}
            />
          )}
        </Field>
        <Field label="Customer Name *" className="half-wide">
          {newCustomer ? (
            <Input
              autoComplete="off"
              placeholder="Enter Customer Name"
              value={newCustomer.name}
              onChange={({ target }) =>
                onChange({ ...draft, newCustomer: { ...newCustomer, name: target.value } })
              }
            />
          ) : (
            <CustomerSelect
              people={people}
              knownAs={order?.customer_name}
              disabled={Boolean(order)}
              value={customer_id}
              onChange={(chosen) => onChange({ ...draft, customer_id: chosen })}
            />
          )}
        </Field>
      </>
    );
  }
}
