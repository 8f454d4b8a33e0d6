import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { columns, type Transaction } from "./rows";

const fields = columns.fuel_dispenser.filter(({ key }) => key !== "trnn" && key !== "thing_name");

export const TransactionMobileDetails = ({ data }: { data?: Transaction }) =>
  data ? (
    <dl className="klvr-card delivery-details">
      {fields.map(({ key, title }) => (
        <div key={key}>
          <dt>{title}:</dt>
          <dd>{data[key]}</dd>
        </div>
      ))}
    </dl>
  ) : (
    <NoDataComponent text="No Data Found" />
  );
