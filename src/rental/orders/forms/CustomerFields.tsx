import type { RentalOrder } from "@/data/records";
import { InputPhone } from "@/kit/controls/InputPhone";
import { Input } from "@/kit/controls/plain";
import { Field } from "@/kit/forms/Field";
import type { People } from "../people";
import { CustomerSelect } from "./fields";
import { fullNumber, knownNumbersOf, type TestDriveDraft, withMobile } from "./test-drive-draft";

interface Props {
  people: People;
  order?: RentalOrder;
  draft: TestDriveDraft;
  onChange(changes: Partial<TestDriveDraft>): void;
}

/** Who comes for a test drive: a customer, found by number or name, or somebody new. */
export function CustomerFields({ people, order, draft, onChange }: Props) {
  const { newCustomer, customer_id } = draft;
  return (
    <>
      <Field label="Mobile Number *" name="mobile_no" className="half-wide">
        <InputPhone
          country="in"
          placeholder="Enter Mobile Number"
          refusal="Enter valid mobile no"
          disabled={Boolean(order)}
          known={knownNumbersOf(people)}
          value={newCustomer?.mobile_no ?? fullNumber(people.customerMobileMap[customer_id ?? 0])}
          onChange={(number) => onChange(withMobile(draft, number, people))}
        />
      </Field>
      <Field label="Customer Name *" name="customer_id" className="half-wide">
        {newCustomer ? (
          <Input
            autoComplete="off"
            placeholder="Enter Customer Name"
            value={newCustomer.name}
            onChange={({ target }) => onChange({ newCustomer: { ...newCustomer, name: target.value } })}
            // Without a number and a name it is nobody new: the list of customers comes back.
            onBlur={() => {
              if (!newCustomer.mobile_no && !newCustomer.name.trim()) onChange({ newCustomer: undefined });
            }}
          />
        ) : (
          <CustomerSelect
            people={people}
            knownAs={order?.customer_name}
            disabled={Boolean(order)}
            value={customer_id}
            onChange={(chosen) => onChange({ customer_id: chosen })}
          />
        )}
      </Field>
    </>
  );
}
