import { type PageProps, viewerOf } from "@/data/access";
import { getInvoicesList } from "@/data/endpoints/customers";
import { listOf } from "@/data/lenient";
import type { Invoice } from "@/data/records";
import { replyOf } from "@/data/requests/outcome";
import { LIST_RENEWAL } from "@/data/time";
import { AccessDenied } from "@/kit/feedback/Asked";
import { Asking } from "@/kit/feedback/Asking";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import type { ListColumn } from "@/kit/lists/list-columns";
import { ListPage } from "@/kit/lists/ListPage";
import { PagedRows } from "@/kit/lists/PagedRows";
import { RowCard } from "@/kit/lists/RowCard";
import { StateTag, type Tone } from "@/kit/text/StateTag";
import { seesBilling } from "../subscriptions/access";
import { InvoiceDownload } from "./InvoiceDownload";

type Row = Invoice & { id: number };

const tones: Record<string, Tone | undefined> = {
  green: "good",
  red: "bad",
  orange: "warning",
  yellow: "warning",
  blue: "information",
};

const statusOf = ({ status, status_color = "" }: Row) => (
  <StateTag tone={tones[status_color]} className={`${status_color}-invoice`}>
    {status || "-"}
  </StateTag>
);

const plain = (key: keyof Invoice, title: string) =>
  ({ key, title, align: "center", render: (row) => row[key] ?? "-" }) satisfies ListColumn<Row>;

const dates = [plain("date", "Invoice Generation Date"), plain("due_date", "Invoice Due Date")];
const amounts = [plain("amount", "Invoice Amount"), plain("due", "Amount Due")];

const columns: ListColumn<Row>[] = [
  { ...plain("number", "Invoice Id"), align: "left" },
  ...dates,
  { ...plain("status", "Status"), render: statusOf },
  ...amounts,
  { ...plain("pdf_link", "Download"), render: (row) => <InvoiceDownload {...row} /> },
];

const card = (row: Row) => (
  <RowCard
    title={row.number}
    caption={statusOf(row)}
    corner={row.pdf_link && <InvoiceDownload {...row} />}
    facts={[...dates, ...amounts].map(({ title, render }) => [title, render(row)])}
  />
);

async function fetchInvoices(customer_id?: number): Promise<Row[]> {
  const { invoices } = await replyOf(getInvoicesList(customer_id));
  return listOf(invoices).map((invoice, id) => ({ ...invoice, id }));
}

interface Props {
  application_id: number;
  /** Without it the invoices are the signed-in client's own. */
  customer_id?: number;
}

function Invoices({ application_id, customer_id }: Props) {
  const isFullPage = viewerOf({ application_id }).side !== "owner";
  return (
    <Asking question={customer_id} every={LIST_RENEWAL} ask={() => fetchInvoices(customer_id)}>
      {({ data = [], hasCome, failure, retry }) => (
        <ListPage
          id="invoices_page"
          className={isFullPage ? "full-page-invoice" : undefined}
          title={isFullPage && "Invoices"}
          isLoaded={hasCome}
          failure={failure}
          onRetry={retry}
          empty={data.length === 0 && <NoDataComponent text="No invoices yet." />}
        >
          <PagedRows rows={data} columns={columns} card={card} />
        </ListPage>
      )}
    </Asking>
  );
}

/** A page of the menu's "Billing", and the tab of one customer, which is guarded by itself. */
export function BillingManagement(page: PageProps | Required<Props>) {
  if ("customer_id" in page || seesBilling(page)) return <Invoices {...page} />;
  return (
    <div className="list-page">
      <AccessDenied />
    </div>
  );
}
